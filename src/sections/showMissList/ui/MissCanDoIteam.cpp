#include "sections/showMissList/ui/MissCanDoIteam.h"

#include "basic/language/Say.h"
#include "basic/net/logic/PushNotices.h"
#include "basic/usrdtsystem/MissCondition.h"
#include "basic/usrdtsystem/Now.h"
#include "basic/usrdtsystem/UMission.h"
#include "basic/usrdtsystem/city/City.h"
#include "basic/usrdtsystem/gcondt/ConRwdListBase.h"
#include "component/Placing.h"
#include "sections/showMissList/ShowMissList.h"

#include <numeric>

namespace game {

namespace {

using Ui = UiBaseConfig;

double buttonRoom() { return Ui::ButtonD_W() + 2 * Ui::leftGap3(); }

// "7/10" for a goal that is a number to reach. Terms only say yes or no, so the highest goal that he meets is sought.
std::string progressOf(const Mission& mission)
{
    const rt::Value rule = mission.missionCfg()["ruleObj"];
    for (const rt::Key& key : rules::termKeys(rules::TermKind::FINISH)) {
        rules::Term term = rules::Term::ofOwnMission(rule[key], mission.id(), now());
        if (term.extPar != ">=" || !term.mainPar.isInt()) continue;
        const rules::Standing player = MissCondition::standing();
        const int goal = rt::toInt(term.mainPar);
        int reached = 0;
        for (int missed = goal + 1; missed - reached > 1;) {
            const int tried = std::midpoint(reached, missed);
            term.mainPar = tried;
            (rules::judge(player, term) == rules::YES ? reached : missed) = tried;
        }
        return say("showMissList_progress", rt::record({{"cur", reached}, {"max", goal}}));
    }
    return "";
}

} // namespace

double MissCanDoIteam::iteamWid() { return Ui::standardWidth3(); }
double MissCanDoIteam::iteamHei() { return Ui::px(140); }

MissCanDoIteam::MissCanDoIteam()
{
    listen(Logic208Editor::EVENT, rt::handler(this, &MissCanDoIteam::onClaimed));
    eachSecond(rt::handler(this, &MissCanDoIteam::onSecond));
}

void MissCanDoIteam::sclear()
{
    endSubscriptions();
    button_.reset();
    removeAll();
    entry_ = {};
    Sprite::sclear();
}

// --- What it shows

void MissCanDoIteam::setData(const rt::Value& entry, const Callback& callback)
{
    entry_ = entry;
    callback_ = callback;
    const auto mission = miss();
    const bool claims = !mission || ShowMissList::offersSmallRwd(mission->id());
    rwdId_ = mission && claims ? ShowMissList::rwdIdOf(mission->id()) : "";
    dueAt_ = 0;
    if (mission)
        dueAt_ = mission->getTodayStartTimeStamp() > now() ? mission->getTodayStartTimeStamp()
                                                           : mission->getTodayEndTimeStamp();

    button_.reset();
    removeAll();
    const double inset = Ui::leftGap3(), head = iteamHei() - 2 * inset;
    addChild(makeImage(backStyle_ ? "rw_di_2" : "rw_di_3", NAME, {0, 0, iteamWid(), iteamHei()}));
    addChild(makeImage("rw_di_head", NAME, {inset - Ui::px(3), inset - Ui::px(3), head + Ui::px(6), head + Ui::px(6)}));
    addChild(makeImage(mission ? mission->genIconUrl() : "icon_mailUnread", NAME, {inset, inset, head, head}));

    const auto& rewards = ConRwdListBase::instance();
    const std::string prizeId = !mission ? "" : claims ? rwdId_ : mission->rewardId();
    const std::string prize = !mission          ? rewards.getStrByArr(mail()->rwdArr)
                              : prizeId.empty() ? ""
                                                : rewards.getStrById(prizeId);
    addLine(0, mission ? mission->genName() : mail()->title, 0);
    addLine(1, stateText(), 1);
    if (!prize.empty()) addLine(2, say("showMissList_prize", rt::record({{"prize", prize}})), 3);
    addButton(claims);
}

void MissCanDoIteam::addLine(int line, const std::string& words, int variant)
{
    const double top = Ui::verSpace1() + Ui::verSpace0(), height = (iteamHei() - 2 * top) / 3;
    const auto text = makeText(QmTFStyle::Mission_TF, words, variant);
    text->setFontSize(line ? Ui::fontSize0() : Ui::fontSize10());
    shrinkTo(*text, iteamWid() - iteamHei() - buttonRoom());
    centreIn(*text, {iteamHei(), top + line * height, text->width(), height});
    addChild(text);
    if (line == 1) state_ = text;
}

std::string MissCanDoIteam::stateText() const
{
    const auto mission = miss();
    if (!mission) return mail()->mail->message();
    if (!rwdId_.empty()) return say("showMissList_done");
    if (dueAt_) {
        const rt::Value left = rt::record({{"time", GDate::getDurName(std::max<std::int64_t>(dueAt_ - now(), 0))}});
        return isFightOn() ? say("showMissList_endsIn", left) : say("showMissList_beginsIn", left);
    }
    if (const std::string progress = progressOf(*mission); !progress.empty()) return progress;
    return mission->city() ? say("showMissList_inCity", rt::record({{"city", mission->city()->name()}}))
                           : say("showMissList_running");
}

void MissCanDoIteam::addButton(bool claims)
{
    const rt::Key id = miss() ? miss()->id() : mail()->id;
    button_ = QmButton::borrow(QmButtonStyle::BtnD_V2, rt::textOf("ShowMissList_", id));
    button_->setType(claims ? 0 : 1);
    button_->setText(claims ? say("mail_btnRwdGet") : say("btn_go"));
    button_->setClickEnabled(claims || isFightOn() || UMission::instance().isMissStart(id));
    button_->setMouseEvtFun(rt::handler(this, [this, claims](ButtonBase& button) {
        const rt::Point middle = button.localToStage(button.width() / 2, button.height() / 2);
        ShowMissList::instance().setFlyTeamPoint(middle.x, middle.y);
        tell(claims ? "prize" : "goto");
    }));
    centreIn(*button_, {iteamWid() - buttonRoom(), 0, buttonRoom(), iteamHei()});
    addChild(button_.ref());
}

// --- News

void MissCanDoIteam::onSecond()
{
    if (!dueAt_ || !isShown()) return;
    const bool hasBegun = dueAt_ <= now() && !isFightOn();
    if (dueAt_ <= now()) tell("timeok");
    hasBegun ? setData(entry_, callback_) : state_->setText(stateText());
}

void MissCanDoIteam::onClaimed(const rt::Key&, const rt::Value& result)
{
    if (!entry_.truthy()) return;
    const rt::Key id = miss() ? miss()->id() : mail()->id;
    if (!id || result[miss() ? "missId" : "mailId"] != id.text()) return;
    ShowMissList::instance().setLingQuState(id);
    tell("prizeok");
}

} // namespace game
