// The line that parts a screen on the right side from the map beside it.
#include "tests/play/windows/Hall.h"

using namespace game;

TEST(Section, HasABorderOnTheRightSide)
{
    struct Shop final : Section
    {
        Shop() : Section(SectionRow{"Side", SectionType::MDIFORM, ScreenType::FULL, true}) { Sections::regist(*this); }
    };
    const auto hall = rt::make<Hall>(1280, 720);
    const auto screen = rt::make<Shop>();
    Hall::open(*screen);
    const auto& border = dynamic_cast<rt::Sprite&>(*screen->bottomSprite()->childAt(0));
    const auto part = [&](int index) { return border.childAt(index)->boundsIn(*screen->bottomSprite()); };
    const rt::Rect line = part(0), upper = part(1), lower = part(2);
    EXPECT_GT(upper.height, 0);
    for (const auto& [above, below] : {std::pair{UiBaseConfig::topY1(), upper.y},
                                       {upper.bottom(), line.y},
                                       {line.bottom(), lower.y},
                                       {lower.bottom(), UiBaseConfig::bottomY1()}})
        EXPECT_NEAR(above, below, 0.01);
    Sections::backSection();
    EXPECT_EQ(screen->bottomSprite()->childCount(), 0);
}
