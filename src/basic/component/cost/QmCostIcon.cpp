/*
 * Draws a square sign that can be partly bright. resetIcon chooses the picture and shows it whole;
 * setIconPercent then redraws that picture for a given share.
 */
#include "basic/component/cost/QmCostIcon.h"

#include "basic/usrdtsystem/GRwdCost.h"
#include "component/Placing.h"
#include "component/UiBaseConfig.h"

namespace game {

namespace {

const std::map<std::string_view, const char*> properties{
    {QmCostIcon::ZHANLI, "icon_ZL"}, {QmCostIcon::XINGDONGLI, "icon_XD"}, {QmCostIcon::SHIQI, "icon_SQ"}};

} // namespace

void QmCostIcon::resetIcon(const std::string& id, int type)
{
    picture_ = type == PROPERTYPE && properties.contains(id) ? properties.at(id) : GRwdCost::getIconImgUrl(type, id);
    setIconPercent(1);
}

void QmCostIcon::setIconPercent(double share)
{
    const rt::Rect box{0, 0, width(), height()};
    const auto bright = makeImage(picture_, NAME, box);
    removeAll();
    if (share < 1) {
        const auto spent = makeImage(picture_, NAME, box);
        spent->setColor(UiBaseConfig::GRAY2());
        addChild(spent);
        const double filled = box.height * std::max(share, 0.0);
        // At a height of 40 a share of 0.4 leaves 16 bright, clipped from y 24 down. The grey copy
        // is added first, so the bright part covers it.
        bright->setClipRect(rt::Rect{0, box.height - filled, box.width, filled});
    }
    addChild(bright);
}

double QmCostIcon::width() const { return UiBaseConfig::px(40); }

} // namespace game
