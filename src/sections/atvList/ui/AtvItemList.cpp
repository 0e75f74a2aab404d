#include "sections/atvList/ui/AtvItemList.h"

#include "basic/component/base/BaseSprite.h"
#include "basic/component/otherclass/NullSign.h"
#include "basic/component/sani/AnimHalfIcon.h"
#include "basic/language/Say.h"
#include "basic/usrdtsystem/gcondt/ConAtvPubBase.h"
#include "basic/usrdtsystem/gcondt/ConGenBase.h"
#include "basic/usrdtsystem/gcondt/ConMissionBase.h"
#include "component/Placing.h"
#include "core/AtvEntry.h"
#include "runtime/value/Text.h"
#include "utils/events/TouchObjects.h"

namespace game {

using rt::Value;
using Ui = UiBaseConfig;

namespace {

constexpr auto NAME = AtvItemList::NAME;
constexpr double bannerShape = 200.0 / 720; // of its height to its width
constexpr double figureShare = 0.36;        // of the width, at the right end

const AtvEntry* windowOf(const Mission& mission)
{
    if (mission.actionType() != ConMissionBase::ACTION_TYPE_RUN_MODULE) return nullptr;
    return dynamic_cast<const AtvEntry*>(Sections::getSection(mission.actionData()).get());
}

class Banner final : public BaseSprite
{
public:
    Banner(const rt::Key& missId, const rt::Rect& box) : mission_(Mission::ofId(missId)), box_(box)
    {
        const int ground = rt::toInt(mission_->missionCfg()["banner"]);
        addChild(makeImage(rt::textOf("atv_banner", ground), NAME, box));
        addFigure();
        addChild(makeImage("atv_banner_frame", NAME, box));
        addTexts();
        showRedPoint(
            rt::handler(this, [this] { return AtvItemList::getMissionState(*mission_) == AtvItemList::HAS_REWARD; }));
    }
    double width() const override { return box_.width; }
    double height() const override { return box_.height; }

private:
    // Head and shoulders: the rest is cut off by the banner's edge.
    void addFigure()
    {
        figure_->resetAnimId(ConGenBase::instance().getGenIconId(mission_->genIcon()));
        figure_->stop();
        const double wide = figureShare * box_.width, edge = Ui::verSpace0();
        figure_->resetWH(wide, wide / figure_->ratio());
        figure_->moveTo(box_.width - wide - edge, -0.02 * wide);
        const auto window = rt::make<rt::Sprite>();
        window->addChild(figure_.ref());
        window->setClipRect(rt::Rect{0, edge, box_.width, box_.height - 2 * edge});
        addChild(window);
    }

    void addTexts()
    {
        const AtvEntry* window = windowOf(*mission_);
        const Value config = mission_->missionCfg();
        const std::string tip = window ? window->getTimeOpenStr(mission_->genIcon(), mission_->id()) : "";
        const std::string about = tip.empty() ? textOrEmpty(config["intro"]) : tip;
        addLine(makeText(QmTFStyle::Atv_Title, mission_->name(), 3), 0.25);
        addLine(makeText(QmTFStyle::Atv_Mainbody, about), 0.53);
        addLine(makeText(QmTFStyle::Atv_ListTime, textOrEmpty(config["durIntro"]), 2), about.empty() ? 0.6 : 0.77);
    }

    void addLine(const rt::Ref<QmTextfield>& line, double share)
    {
        const double room = (1 - figureShare) * box_.width - Ui::leftGap2();
        constexpr double mostShrinking = 1.2;
        for (auto signs = rt::toCodePoints(line->text()); line->width() > mostShrinking * room;) {
            signs.pop_back();
            line->setText(rt::fromCodePoints(signs) + "…");
        }
        shrinkTo(*line, room);
        line->moveTo(Ui::leftGap2(), share * box_.height - line->height() / 2);
        addChild(line);
    }

    const rt::Borrowed<Mission> mission_;
    const rt::Rect box_;
    rt::Borrowed<AnimHalfIcon> figure_ = AnimHalfIcon::borrow();
};

struct Cell
{
    explicit Cell(rt::Sprite& cell) { cell.addChild(holder); }
    rt::Ref<rt::Sprite> holder = rt::make<rt::Sprite>();
};

rt::Rect pageOf(double width)
{
    const double top = Ui::topH1() + TabTFOptions::optionsHeight();
    return {0, top, width, Ui::bottomY1() - top};
}

} // namespace

// --- One mission

bool AtvItemList::isInTab(const Mission& mission, int tab)
{
    const Value usual = tab == WELFARE ? rt::array({7}) : rt::array({8, 9});
    const Value types = ConAtvPubBase::instance().getAtvAllConfigByKey(rt::textOf("huodongTabTypeArr", tab));
    return (types.isArray() ? types : usual).indexOf(mission.missionCfg()["type"]) >= 0;
}

// A story that stands here pays as soon as it is heard.
int AtvItemList::getMissionState(const Mission& mission)
{
    if (const AtvEntry* window = windowOf(mission)) return window->getHuodongState(mission.genIcon(), mission.id());
    return !mission.storyId().empty() && !mission.rewardId().empty() ? HAS_REWARD : 0;
}

// --- The list

AtvItemList::AtvItemList(double width, const Picked& callbackFun) : callbackFun_(callbackFun), page_(pageOf(width))
{
    tabs_->setY(Ui::topH1());
    addChild(tabs_.ref());
}

void AtvItemList::resetMissionList(Missions missions, const Value& param)
{
    missions_ = std::move(missions);
    param_ = param;
    tabs_->setTabSltChgCallBack(rt::handler(this, &AtvItemList::onTab));
    tabs_->resetTabItems({say("atvList_tab0"), say("atvList_tab1")}, param["type"] == int(WELFARE), NAME);
    showTab();
}

void AtvItemList::saveScroll() const
{
    if (list_) param_.set("scroll", list_->itemY());
}

void AtvItemList::setTabRedPoints(const rt::Handler<bool()>& events, const rt::Handler<bool()>& welfare) const
{
    tabs_->setTabRedPoint(EVENTS, events);
    tabs_->setTabRedPoint(WELFARE, welfare);
}

void AtvItemList::onTab(int tab)
{
    param_.set("type", tab);
    param_.set("index", -1);
    param_.erase("scroll");
    showTab();
}

void AtvItemList::showTab()
{
    const Value claimable = rt::array(), others = rt::array();
    for (const auto& mission : missions_) {
        if (!isInTab(*mission, tabs_->selectedIndex())) continue;
        const int state = rt::guarded(NAME, [&] { return getMissionState(*mission); }, 0);
        (state == HAS_REWARD ? claimable : others).push(mission->id());
    }
    for (const Value id : others.items())
        claimable.push(id);

    const double width = std::min(page_.width, Ui::bottomBarWid()) - 2 * Ui::leftGap3();
    list_ = ScrollItemList::borrow({.view = {page_.width, page_.height},
                                    .cell = {width, width * bannerShape},
                                    .gap = {0, Ui::verSpace1()},
                                    .margin = {(page_.width - width) / 2, Ui::leftGap3()}},
                                   claimable, rt::handler(this, &AtvItemList::fill),
                                   rt::handler(this, &AtvItemList::onCell));
    list_->setY(page_.y);
    insertChild(list_.ref(), 0);
    if (param_.has("scroll"))
        list_->setItemY(rt::toNumber(param_["scroll"]));
    else if (const int index = rt::toInt(param_["index"]); index > 0 && index < claimable.size())
        list_->moveToDtIndex(index, true);

    if (nullSign_) std::exchange(nullSign_, nullptr)->removeFromParent();
    if (claimable.size()) return;
    const auto sign = NullSign::getObject();
    sign->resetNullSign(0, page_.width, page_.height);
    sign->moveTo(page_.width / 2, page_.y + page_.height / 2);
    addChild(nullSign_ = sign);
}

void AtvItemList::fill(KivChildItem& cell) const
{
    rt::Sprite& holder = *cell.extraUiObj<Cell>().holder;
    holder.removeAll();
    holder.addChild(rt::make<Banner>(rules::keyOf(cell.itemDt()), rt::Rect{0, 0, cell.itemWidth(), cell.itemHeight()}));
}

void AtvItemList::onCell(const rt::Key&, const rt::Key& type, int, int, KivChildItem& cell) const
{
    if (type == TouchType::CLICK) callbackFun_(rules::keyOf(cell.itemDt()));
}

} // namespace game
