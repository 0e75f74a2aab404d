#include "sections/worldmap/deitianxia/TopDeiTianXia.h"

#include "basic/component/text/QmTFStyle.h"
#include "basic/language/Say.h"
#include "basic/usrdtsystem/UCityList.h"
#include "basic/usrdtsystem/UPvpNewPeriodBase.h"
#include "basic/usrdtsystem/UVip.h"
#include "basic/usrdtsystem/gcondt/ConBasicPubBase.h"
#include "component/Placing.h"
#include "core/Sections.h"
#include "sections/worldmap/slg/SLGMain.h"

namespace game {

namespace {

using Ui = UiBaseConfig;

struct Tally
{
    int own = 0, all = 0;
    rt::Ref<General> strongest;
};

Tally tallyOf(const rt::Key& area)
{
    Tally tally;
    std::map<std::string, int> levels; // of each lord's cities
    int most = 0;
    for (const auto& city : UCityList::instance().getCityVecMatchTerm(CitySltTerm::getTermAreaKingdom(area))) {
        if (city->type() != rules::CITY_ORDINARY || !city->cityCfg()["pathTo"].size()) continue;
        ++tally.all;
        tally.own += city->isUsrMaster();
        const auto lord = city->isPveCity() ? city->masterGen() : nullptr;
        if (const int sum = levels[city->masterId()] += city->lv() + 1; lord && sum > most)
            most = sum, tally.strongest = lord;
    }
    return tally;
}

std::string tipOf(int ownCities)
{
    return SLGMain::getInstance().showsCampaign() ? ConBasicPubBase::instance().getPveCityNumTip(ownCities)
                                                  : UPvpNewPeriodBase::instance().getPvpPeriodTip();
}

} // namespace

void TopDeiTianXia::setTopBarShow(rt::Sprite& layer)
{
    layer.addChild(frame_);
    refresh();
}

void TopDeiTianXia::unsetTopBarShow()
{
    frame_->removeFromParent();
    lord_.reset();
    bar_->removeAll();
}

void TopDeiTianXia::refresh()
{
    if (!frame_->parent()) return;
    lord_.reset();
    bar_->removeAll();

    const Tally tally = tallyOf(SLGMain::getInstance().nowArea);
    const double high = Ui::px(46), gap = Ui::px(20), headSide = Ui::px(54); // the marquee runs beneath this bar
    double wide = gap;
    const auto add = [&](const std::string& text, int variant) {
        if (text.empty()) return;
        const auto field = makeText(QmTFStyle::iconNameTF, text, variant);
        field->moveTo(wide, (high - field->height()) / 2);
        wide += field->width() + gap;
        bar_->addChild(field);
    };
    add(say("map_cityNum", rt::record({{"num", tally.own}, {"all", tally.all}})), 1);
    add(tip_ = tipOf(tally.own), 0);
    add(say("map_vip", rt::record({{"lv", UVip::instance().getUsrVipLv()}})), 3);

    double overhang = 0;
    if (tally.strongest) {
        lord_ = GenCIconBtn::borrow();
        lord_->resetCirIconBtn(tally.strongest, CirIconBase::SIZE_TYPE1);
        lord_->setMouseEvtFun(rt::handler(this, &TopDeiTianXia::showLord));
        const auto small = rt::make<rt::Sprite>();
        small->addChild(lord_.ref());
        setScale(*small, headSide / lord_->width());
        small->moveTo(wide - gap / 2, (high - headSide) / 2);
        bar_->addChild(small);
        overhang = headSide / 2;
        wide += overhang;
    }
    bar_->insertChild(makeImage("map_bar", NAME, {0, 0, wide, high}), 0);

    // A long phone is narrow for the size of its letters: there the player's head takes a part of the row.
    const double headEnd = Ui::verSpace0() + Ui::px(115), whole = wide + overhang;
    const double scale = std::min(1.0, (Ui::stageW() - headEnd) / whole);
    setScale(*bar_, scale);
    bar_->moveTo(std::round(std::max(headEnd, Ui::centerX() - scale * whole / 2)),
                 std::round(Ui::topY1() + Ui::verSpace0()));
}

void TopDeiTianXia::followDay()
{
    if (!SLGMain::getInstance().showsCampaign() && tipOf(0) != tip_) refresh();
}

void TopDeiTianXia::showLord() const
{
    const General& lord = *lord_->general();
    Sections::show("OneGenShow", NAME, rt::record({{"masterId", lord.masterId()}, {"genKey", lord.genKey()}}));
}

} // namespace game
