#include "sections/gang/ui/mod/BuildWindows.h"

#include "basic/component/splitComponent/SplitComponent.h"
#include "basic/language/Say.h"
#include "basic/net/command/DoGangAction.h"
#include "basic/usrdtsystem/GRwdCost.h"
#include "basic/usrdtsystem/UAny.h"
#include "basic/usrdtsystem/UGang.h"
#include "basic/usrdtsystem/UVip.h"
#include "basic/usrdtsystem/gcondt/ConDtBase.h"
#include "basic/usrdtsystem/gcondt/ConPropBase.h"
#include "basic/usrdtsystem/rules/Guilds.h"
#include "component/Placing.h"
#include "core/Sections.h"
#include "sections/message/FlyBox.h"
#include "utils/sound/SoundManager.h"

namespace game {

namespace {

constexpr GangPopupRow donating{
    .name = DonateWindow::NAME, .title = "Title_Donate", .confirmText = "btn_Donate", .line = SplitStyle::LINE_H1},
    rising{GangLvUpWindow::NAME, "Title_GangLvUp", "btn_lvUp", SplitStyle::LINE_H1, false};

rt::Ref<QmTextfield> word(const char* key, int variant = 0) { return makeText(QmTFStyle::Intro_TF, say(key), variant); }
rt::Ref<QmTextfield> figure(const rt::Value& value) { return makeText(QmTFStyle::Intro_TF, rt::toText(value), 1); }

void addHeading(AutoTypeSet& rows)
{
    const auto heading = SplitComponent::getSplitComponent(SplitStyle::TITLE1_STYLE);
    heading->setText(say("GangBaseTitle"));
    rows.add(heading);
}

} // namespace

// --- Donating

DonateWindow::DonateWindow() : GangPopup(donating) {}

TopBarType::Word DonateWindow::getTopBarValue() const
{
    return GangPopup::getTopBarValue() | TopBarType::SOUL_MONEY | TopBarType::GANG_MONEY;
}

// His stock and his count of the day change after the guild has.
void DonateWindow::initEvtFun()
{
    GangPopup::initEvtFun();
    const Work refresh = rt::handler(this, &DonateWindow::refreshUi);
    followGuilds(refresh);
    watchUserData(rt::handler(this, [this, refresh] { refreshSoon(refresh); }));
}

void DonateWindow::addContent(AutoTypeSet& rows)
{
    const rt::Value settings = GGangList::gangCfg();
    contributed_ = UGang::instance().myScore();
    bar_ = keep(QmGangExpBar::borrow());
    counter_ = makeText(QmTFStyle::Intro_TF, "0/0");
    addHeading(rows);
    rows.botY += UiBaseConfig::verSpace1(); // the bar's numbers stand above it
    addLine(rows, {word("Gang_Build"), bar_});
    addLine(rows, {word("Gang_Donate_GetGangMoney"), figure(settings["donateGain"].orElse(0))});
    addLine(rows, {word("Gang_Donate_GetBuild"), figure(settings["donateScore"].orElse(0))});
    addLine(rows, {counter_});
}

rt::Value DonateWindow::cost() const
{
    return rt::array({rt::record({{"type", GRwdCost::TYPE_PROP},
                                  {"id", ConPropBase::SOUL_MONEY_PROP_ID},
                                  {"num", GGangList::gangCfg()["donatePrice"]}})});
}

void DonateWindow::runCurModFun()
{
    GangPopup::runCurModFun();
    showFigures();
}

void DonateWindow::refreshUi()
{
    const auto own = gang::own();
    if (!own) return void(close());
    const int contributed = UGang::instance().myScore();
    if (std::exchange(contributed_, contributed) < contributed) SoundManager::instance().PlaySound(gang::clap);
    if (own->isReadyToRise() && GGangList::instance().judgePow(GGangList::LVUPPOW, own->gangId()) && close())
        return void(Sections::show(GangLvUpWindow::NAME, NAME, createParam()));
    showFigures();
}

void DonateWindow::showFigures()
{
    bar_->setMax(gang::own()->nextLvScore());
    bar_->setCur(gang::own()->score());
    refreshCost(true);
    const rt::Value counts =
        rt::record({{"num", UAny::instance().getDayAny(rules::guilds::donationCounter)},
                    {"num1", rules::guilds::donationsADay(clientTables(), UVip::instance().getUsrVipLv())}});
    counter_->setText(say("Gang_Donate_ProcessTF", counts));
}

void DonateWindow::confirm()
{
    if (const auto own = gang::own(); own && own->isReadyToRise())
        return FlyBox::addFlyMsg(say("Fly_Donate_Tip"), NAME);
    DoGangAction::donate();
    refreshUi();
}

// --- Rising

GangLvUpWindow::GangLvUpWindow() : GangPopup(rising) {}

// Its figures are those of its last start. It may have been covered when the answer came.
bool GangLvUpWindow::reset(const rt::Value& actPar)
{
    if (isDone()) return false;
    if (!running()) openedAt_ = rt::App::instance().now();
    hide();
    disposeUi();
    return GangPopup::reset(actPar);
}

void GangLvUpWindow::disposeFun()
{
    curLevel_.reset();
    GangPopup::disposeFun();
}

void GangLvUpWindow::initEvtFun()
{
    GangPopup::initEvtFun();
    followGuilds(rt::handler(this, &GangLvUpWindow::checkCom));
}

void GangLvUpWindow::addContent(AutoTypeSet& rows)
{
    const rt::Value settings = GGangList::gangCfg();
    const int level = level_ = gang::own()->level();
    const auto ifHigher = [&](const rt::Value& value) {
        return figure(settings["lvIndexCfg"].size() > level + 1 ? value : rt::Value(say("cfgErrorTip")));
    };
    addLine(rows, {word("GangLvUp_LvUp", 1), figure(rt::textOf("Lv", level + 1)), figure("→"),
                   ifHigher(rt::textOf("Lv", level + 2))});
    addHeading(rows);
    for (const auto& [when, at] : {std::pair{"GangLvUp_Cur", level}, {"GangLvUp_After", level + 1}}) {
        const auto members = word("GangLvUp_MemLmt"), deputies = word("Gang_DeputyMaster");
        const auto memberLimit = ifHigher(rules::guilds::memberLimit(settings, at)),
                   deputyLimit = ifHigher(settings["deputyLimit"]);
        addLine(rows, {word(when, 3), members, memberLimit});
        addLine(rows, {deputies, deputyLimit});
        deputies->setX(members->x());
        deputyLimit->setX(memberLimit->x());
    }
}

rt::Value GangLvUpWindow::cost() const { return gold(rules::guilds::risingPrice(GGangList::gangCfg())); }

// Where it has taken the place of the other window by itself, he may still mean to donate.
void GangLvUpWindow::confirm()
{
    constexpr int unseenMs = 2500;
    const auto own = gang::own();
    if (!own) return;
    if (own->level() != level_) return void(close()); // another officer was faster
    if (actParentName().text() == DonateWindow::NAME && rt::App::instance().now() - openedAt_ < unseenMs)
        return FlyBox::addFlyMsg(say("Fly_GangLvUp_Tip"), NAME);
    curLevel_ = level_;
    DoGangAction::upGangLevel();
}

bool GangLvUpWindow::isDone() const
{
    const auto own = gang::own();
    return !own || (curLevel_ && own->level() == *curLevel_ + 1);
}

void GangLvUpWindow::checkCom()
{
    if (isDone() && close() && gang::own()) SoundManager::instance().PlaySound(gang::gong);
}

} // namespace game
