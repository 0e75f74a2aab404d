/*
 * Builds the pictures that stand behind screens, lists and cards. gilt() and wash() load a drawing
 * by name and ending and pass it to standing(), which fits it to the foot of an area. card() lays
 * a wash on a paper, and behindListOf() looks up a screen's gilt picture in a fixed table.
 * surroundings() covers the stage instead.
 */
#include "basic/component/back/Scenery.h"

#include "component/CoverStage.h"
#include "component/Placing.h"
#include "runtime/value/Text.h"

namespace game::Scenery {

namespace {

using Ui = UiBaseConfig;

constexpr auto module = "Scenery";

struct Lists
{
    std::string_view screens;
    Name scenery;
    double strength = 0.9; // less where it shows between many small cards
    bool hasButtons = false;
};
// Screens in one row are parted by single spaces. The first row that holds a screen decides, so a
// second entry further down has no effect.
constexpr Lists lists[]{
    {"ManualMainTypeList BioMainTypeList BiographyWindow UGenPieceStore", camp},
    {"DianJiangTai", camp, 0.45},
    {"GenSltWindow GenReadyFightWindow", camp, 0.45, true},
    {"GenPieceSltWindow", camp, 0.9, true},
    {"GangListWindow PvpSituation", walls},
    {"GangDetailWindow", walls, 0.5}, // where buttons may lie over it
    {"MailListWindow ShowMissList", postRoad},
    {"GenMsgListMod", friends, 0.9, true},
    {"Shop UPropStore", wares, 0.65},
    {"PropSltWindow", arms, 0.9, true},
};

rt::Ref<QmImage> pictureOf(Name name, std::string_view ending)
{
    return QmImage::getQmImage(rt::textOf("textures/scenery/", name, ending), module);
}

rt::Ref<rt::Sprite> standing(const rt::Ref<QmImage>& picture, const rt::Rect& area, double strength)
{
    picture->setAlpha(strength);
    // The height is set while width() is still that of the loaded picture: 300 by 100 in an area
    // 600 wide becomes 200 high. With the width set first it would stay 100.
    picture->setHeight(area.width * picture->height() / picture->width());
    picture->setWidth(area.width);
    picture->moveTo(area.x, area.bottom() - picture->height());
    // Only the top is cut: 200 high in an area of 150 loses its upper 50, and the foot stays on
    // the lower edge.
    if (const double over = picture->height() - area.height; over > 0)
        picture->setClipRect(rt::Rect{0, over, area.width, area.height});
    return picture;
}

} // namespace

Name acrossStage() { return Ui::isHorVersionClient() ? "panorama" : river; }

rt::Ref<rt::Sprite> gilt(Name name, const rt::Rect& area, double strength)
{
    return standing(pictureOf(name, "_gilt.png"), area, strength);
}

rt::Ref<rt::Sprite> wash(Name name, const rt::Rect& area, double strength)
{
    return standing(pictureOf(name, "_wash.png"), area, strength);
}

rt::Ref<rt::Sprite> card(Name name, const rt::Rect& box)
{
    constexpr double strength = 0.55; // black letters are read on it
    const double rim = Ui::px(9);
    const auto paper = makeImage("fk_card0_1", module, box);
    paper->addChild(wash(name, {rim, rim, box.width - 2 * rim, box.height - 2 * rim}, strength));
    return paper;
}

rt::Ref<rt::Sprite> behindListOf(const rt::Key& screen, double width)
{
    for (const auto& [screens, scenery, strength, hasButtons] : lists) {
        const double foot = hasButtons ? Ui::stageH() - Ui::confirmBoxH() - Ui::verSpace4() : Ui::bottomY1();
        // Whole names are compared, so a mere part of a listed name finds nothing.
        if (std::ranges::count(rt::split(screens, " "), screen.text()))
            return gilt(scenery, {0, 0, width, foot}, strength);
    }
    return {};
}

rt::Ref<rt::Sprite> surroundings(Name name)
{
    const auto painting = pictureOf(name, ".jpg");
    coverStage(*painting, painting->width(), painting->height());
    return painting;
}

} // namespace game::Scenery
