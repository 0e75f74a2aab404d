// A general who has just come to the player: his figure before a painted ground, his name, and his attributes.
#pragma once

#include "basic/component/button/QmBtnList.h"
#include "basic/component/general/GenShow.h"
#include "sections/rwdBox/RwdWindow.h"

namespace game {

class GeneralComposeMovieWindow final : public RwdWindow
{
public:
    static constexpr auto NAME = "GeneralComposeMovieWindow";

    // The window itself belongs above the view, and puts its ground into the layer below it.
    GeneralComposeMovieWindow(const rt::Ref<rt::scene::View>& view, rt::Sprite& bottomLayer,
                              const rt::Ref<General>& general, const Confirmed& onFlyComplete);
    void dispose() override;

private:
    void addButtons();
    double addBands(rt::Sprite& ground); // gives the top of the upper one
    void addAttributes(double top);
    void addName();
    rt::Ref<rt::Sprite> makeNameColumn(bool showsName) const;
    void showModel();
    void onButton(ButtonBase& button);

    const rt::Ref<General> general_;
    const Confirmed onFlyComplete_;
    const rt::Ref<GenShow> genShow_ = rt::make<GenShow>();
    rt::Ref<QmBtnList> buttons_;
    DelayCall::Key showGenFrameKey_ = 0;
};

} // namespace game
