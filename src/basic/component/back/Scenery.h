// Pictures that keep a ground from being bare.
//
//     addChild(Scenery::gilt(Scenery::camp, box));        at the foot of lacquer
//     addChild(Scenery::card(Scenery::wares, box));       a card to write on, with a wash at its foot
#pragma once

#include "runtime/display/Sprite.h"

namespace game::Scenery {

using Name = std::string_view;
constexpr Name river = "river", camp = "camp", walls = "walls", postRoad = "postRoad", friends = "friends",
               wares = "wares", arms = "arms";

constexpr Name hills = "hills"; // low and faint, for the foot of a frame

Name acrossStage(); // the river, in a length that suits the stage

// As wide as the area, and standing on its lower edge. What would reach above the area is cut off.
rt::Ref<rt::Sprite> gilt(Name name, const rt::Rect& area, double strength = 1);
rt::Ref<rt::Sprite> wash(Name name, const rt::Rect& area, double strength = 1);
rt::Ref<rt::Sprite> card(Name name, const rt::Rect& box);

rt::Ref<rt::Sprite> behindListOf(const rt::Key& screen, double width); // none for a screen that its content fills

// Paintings that cover the stage, around a column in its middle.
constexpr Name study = "study", court = "court", huntingGround = "huntingGround_"; // and the general who is hunted
rt::Ref<rt::Sprite> surroundings(Name name);

} // namespace game::Scenery
