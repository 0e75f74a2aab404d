#include "sections/mainWindow/SmallRwdFly.h"

#include "basic/shells/RewardShell.h"
#include "basic/usrdtsystem/GRwdCost.h"
#include "basic/usrdtsystem/rules/records/ThingRecord.h"
#include "component/UiBaseConfig.h"
#include "core/Sections.h"
#include "runtime/app/App.h"
#include "sections/mainWindow/TopBar.h"
#include "sections/worldmap/slg/SLGDraw.h"
#include "utils/user/UserData.h"
#include "utils/view/View.h"

namespace game {

namespace {

using rt::Point;
using rt::Value;
using Ui = UiBaseConfig;

constexpr std::size_t mostIcons = 12;
constexpr int mostOfAKind = 4;
constexpr double springMs = 200, hangMs = 160, flyMs = 400, apartMs = 15;
constexpr double side = 64, nearest = 70, farthest = 130; // pixels of the design

// Wealth comes as a handful, one for each figure of its amount.
int countOf(const rules::ThingRecord& reward)
{
    return reward.type() == GRwdCost::TYPE_WEALTH ? int(std::to_string(reward.num()).size()) : 1;
}

Point between(Point from, Point to, double share)
{
    return {std::lerp(from.x, to.x, share), std::lerp(from.y, to.y, share)};
}

} // namespace

void SmallRwdFly::playSmallRwd(const Value& rewards, int mode)
{
    if (Sections::silent) return;
    const Point middle{Ui::stageW() / 2.0, Ui::stageH() / 2.0};
    for (int round = 0; round < mostOfAKind; ++round) // so that each kind has its first before there is no more room
        for (const Value reward : rewards.items()) {
            if (round >= countOf(reward) || icons_.size() >= mostIcons) continue;
            const bool isOfCity = mode == RewardShell::FROM_CITY;
            launch(reward, isOfCity ? SLGDraw::getInstance().getCitySprXY(rt::toText(reward["cityId"])).value_or(middle)
                                    : middle);
        }
    if (!frames_) frames_ = DelayCall::addFrameEvtFun(NAME, rt::function(this, &SmallRwdFly::onFrame));
}

void SmallRwdFly::launch(const Value& reward, Point from)
{
    constexpr double goldenTurn = 2.39996; // however many follow each other, they spread evenly
    const rules::ThingRecord thing = reward;
    const std::string picture = GRwdCost::getIconImgUrl(thing.type(), thing.id());
    if (picture.empty()) return;
    const double angle = ++launched_ * goldenTurn, reach = Ui::px(std::lerp(nearest, farthest, launched_ % 3 / 2.0));
    const Point hanging{from.x + reach * std::cos(angle), from.y + reach * (0.6 * std::sin(angle) - 0.4)};
    const Point to = TopBar::instance().getXYByType(rt::toText(reward["id"]), {Ui::centerX(), Ui::stageH()},
                                                    rt::toInt(reward["type"]));
    const auto begins = rt::App::instance().now() + std::int64_t(apartMs * double(icons_.size()));
    icons_.push_back({QmImage::borrow(picture, NAME), from, hanging, to, begins});
}

void SmallRwdFly::onFrame()
{
    const auto ageOf = [](const Icon& icon) { return double(rt::App::instance().now() - icon.begins); };
    const bool hasLeft = UserData::state() == UserDataState::LOGOUT;
    std::erase_if(icons_, [&](const Icon& icon) { return hasLeft || ageOf(icon) > springMs + hangMs + flyMs; });
    for (const Icon& icon : icons_)
        if (ageOf(icon) > 0) place(icon, ageOf(icon));
    if (icons_.empty()) DelayCall::dlt(std::exchange(frames_, 0));
}

// A reward springs out and slows down, hangs, and then flies to its place, ever faster: sideways first, then up or
// down.
void SmallRwdFly::place(const Icon& icon, double ms)
{
    const double sprung = 1 - std::pow(1 - std::min(ms / springMs, 1.0), 3);
    const double flown = std::pow(std::max(ms - springMs - hangMs, 0.0) / flyMs, 1.6);
    const Point start = between(icon.from, icon.hanging, sprung), bend{icon.to.x, icon.hanging.y};
    const Point at = between(between(start, bend, flown), between(bend, icon.to, flown), flown);
    const double size = Ui::px(side) * (0.3 + 0.7 * sprung) * (1 - 0.35 * flown);
    View::getContainByKey("topSprite")->addChild(icon.image.ref()); // anew, to stay above the message that tells of it
    icon.image->setWidth(size);
    icon.image->setHeight(size);
    icon.image->moveTo(at.x - size / 2, at.y - size / 2);
}

} // namespace game
