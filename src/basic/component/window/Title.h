// A heading that is as wide as its words need.
//
//     const auto title = keep(Title::borrow());
//     title->resetTitle(Title::RIBBON, Languages::getLanguage("shop_title"));
#pragma once

#include "component/base/PooledDisplay.h"

namespace game {

class Title final : public PooledDisplay<Title>
{
public:
    static constexpr auto NAME = "Title";

    enum Type
    {
        WINGED, // between two ornaments
        RIBBON
    };
    static rt::Ref<Title> getTitle(int type = WINGED);
    static void disTitle(const rt::Ref<Title>& title) { disObject(title); }

    void resetTitle(int type, std::string_view text);

private:
    void addRibbon(const rt::Ref<rt::Node2D>& words);
};

} // namespace game
