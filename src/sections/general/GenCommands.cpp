#include "sections/general/GenCommands.h"

#include "basic/language/Say.h"
#include "basic/net/command/Send.h"
#include "basic/usrdtsystem/UPropList.h"
#include "basic/usrdtsystem/UVip.h"
#include "basic/usrdtsystem/rules/Training.h"
#include "core/Sections.h"
#include "sections/general/GenRiseWindows.h"
#include "sections/general/GeneralXiuZhengBox.h"
#include "sections/message/FlyBox.h"
#include "sections/message/MsgBox.h"
#include "sections/message/MsgBoxV1.h"
#include "sections/prop/PropDetail.h"
#include "sections/prop/UPropStore.h"
#include "utils/user/UserData.h"

namespace game {

using rt::Key;
using rt::Value;

namespace {

constexpr auto staminaItem = "prop1041";

struct Feeding
{
    rt::Ref<General> general; // also after a refusal: the answers of its box are about him
    int command = 0;
    Value args;
    DelayCall::Key delayKey = 0;
};
Feeding& feeding() { return rt::singleton<Feeding>(); }

void doCommand()
{
    if (feeding().general) NetworkBasic::putCommand(feeding().general->area(), feeding().command, feeding().args);
}

// --- Refusals and offers

std::string about(const General& general, const Key& textKey)
{
    return say(textKey, rt::record({{"genName", general.name()}}));
}

void offer(const std::string& text, const MsgPm::Gen& speaker, const std::string& button, const char* tag,
           const Question::Answer& answer)
{
    const Value buttons =
        QmBtnPm::getAtsBtns(QmBtnPm::BTN_CANCEL(), QmBtnPm::getSglBtn(QmBtnPm::COLOR_RED, button, tag));
    MsgBoxV1::ask(GenCommands::NAME, {.text = text, .speaker = speaker, .buttons = buttons, .answer = answer});
}

void openPromotion(const std::string& tag)
{
    if (tag != "shengguan" || !feeding().general) return;
    Sections::actSection(GenUpPvtWindow::NAME, GenUpPvtWindow::createParam(feeding().general), GenCommands::NAME);
}

void openRest()
{
    const auto general = feeding().general;
    if (!general) return;
    Sections::actSection(GeneralXiuZhengBox::NAME,
                         GeneralXiuZhengBox::createParam(general->area(), general->genKey(), general),
                         GenCommands::NAME);
}

void useOne(const rt::Ref<Prop>& prop, const std::string& action)
{
    if (action == PropDetail::ACT_TYPE_USE && UPropStore::tryPropUsing(prop)) Sections::clearSection(PropDetail::NAME);
}

void openStaminaItem(const std::string& tag)
{
    auto& bag = UPropList::instance();
    const auto powder = bag.getProp(GenCommands::NAME, bag.getPropKeyFromId(staminaItem));
    if (tag != "useYDL" || !powder) return;
    Sections::show(PropDetail::NAME, GenCommands::NAME, PropDetail::createNormalParam(powder, rt::handler(&useOne)));
}

bool refusesAsFull(const General& general, bool isWine)
{
    if (isWine ? !general.genStatus().isStatusFull() : !general.genStatus().isHpFull(general.genObj())) return false;
    const std::string text = about(general, isWine ? "eatWine_hejiuhebudong" : "eatDrug_wujiangniuchibuliaodan");
    if (!isWine && GenCommands::canGovPstLvUp())
        offer(text, {}, say("eatDrug_qushengguan"), "shengguan", rt::handler(&openPromotion));
    else
        MsgBox::addMsg(text, GenCommands::NAME);
    return true;
}

// --- Tasks

void sendTasks(const GenCommands::Generals& generals, int act, std::optional<int> status, Key area,
               const Value& price = {})
{
    const Value tasks = rt::array();
    for (const auto& general : generals)
        tasks.push(rt::record({{"gid", general->genKey()},
                               {"act", act},
                               {"statusType", status.value_or(general->genTask().taskType())}}));
    const auto placed = std::ranges::find_if(generals, [](const auto& one) { return !one->area().text().empty(); });
    if (placed != generals.end()) area = (*placed)->area();
    sendTo(area, NetCCmdType::GEN_TASK, {{"tasks", tasks}, {"price", price}});
}

} // namespace

// --- Feeding

int GenCommands::allPar() { return rt::toInt(clientTables().settings("DrugWine_DownBtnTime").orElse(3)); }

void GenCommands::startCommand(const rt::Ref<General>& general, int command, bool isSuper, int par)
{
    stopCommand();
    feeding().general = general;
    feeding().command = command;
    const bool isWine = command == NetCCmdType::HAS_DRINK, takesAll = par >= allPar();
    if (refusesAsFull(*general, isWine)) return;

    const int level = getWineOrDrugType(*general, command), each = isWine ? getWineTlWithLv(level) : 1;
    const rules::Fare& fare = isWine ? rules::wineOf(level) : rules::pillOf(level);
    const int points = general->tl(), stock = takesAll ? UPropList::instance().getPropNum(fare.id(isSuper)) : 0;
    const int num = takesAll ? std::min(points / each, stock) : points > (isWine ? each : 0);
    if (num == 0 && points < each && general->genAct().xiuzhengTimes() == 0)
        return MsgBox::ask(NAME, {.text = say(isWine ? "eatWine_mianfeiXiuzheng" : "eatDrug_mianfeiXiuzheng"),
                                  .confirm = {rt::handler(&openRest)}});
    if (num == 0 && stock > 0 && UPropList::instance().getPropNum(staminaItem) > 0)
        return offer(say("eatDrugWine_useYDL"), MsgPm::getGen(general->id(), general), "使用", "useYDL",
                     rt::handler(&openStaminaItem));

    const Value order = rt::record(
        {{"gid", general->genKey()}, {"propIdType", level}, {"num", std::max(num, 1)}, {"isSuper", int(isSuper)}});
    feeding().args = rt::record({{"gids", rt::array({order})}});
    feeding().delayKey = DelayCall::addTimeEvtFun(NAME, rt::handler(&doCommand), 0, DELAY, INTERVAL, {}, false);
}

void GenCommands::stopCommand(bool doOnece)
{
    if (!feeding().delayKey) return;
    if (doOnece) doCommand();
    DelayCall::dlt(std::exchange(feeding(), {}).delayKey);
}

bool GenCommands::canGovPstLvUp() { return feeding().general && feeding().general->govPst().canGovPstLvUp(); }

// --- Tasks

void GenCommands::multyTaskStart(const Generals& generals, int index)
{
    if (generals.empty()) return;
    if (generals[0]->area() == UserData::pvpKey()) return FlyBox::addFlyMsg(say("Gen_PvpNoTask"), NAME);
    sendTasks(generals, rules::TASK_START, rules::taskStatus(index), {});
}

void GenCommands::taskReqCommands(const Generals& generals, int type, const Value& price)
{
    if (type != 0 && !generals.empty()) sendTasks(generals, 10 * type, {}, UserData::pveKey(), price);
}

// --- Levels of wine and stages of pills

int GenCommands::getWineOrDrugType(const General& general, int command)
{
    if (command == NetCCmdType::HAS_DRINK) return general.genPeriod().periodIndex();
    return command == NetCCmdType::HAS_PILL ? rules::pillStageOf(clientTables(), general.hp()) : 0;
}

int GenCommands::getWineTlWithLv(int level)
{
    return rules::wineStamina(level, UVip::instance().getUsrVipKeyIndexVal("drinkDisLim") == 1);
}

int GenCommands::getWineLvWithPropId(const Key& propId)
{
    for (int level = 0; level < int(rules::wines.size()); ++level)
        if (propId == getWinePropIdWithLv(level) || propId == getWinePropIdWithLvSuper(level)) return level;
    return 0;
}

Key GenCommands::getWinePropIdWithLv(int level) { return rules::wineOf(level).normal; }

Key GenCommands::getWinePropIdWithLvSuper(int level) { return rules::wineOf(level).super; }

Key GenCommands::getDrugPropIdWithLv(int stage) { return rules::pillOf(stage).normal; }

Key GenCommands::getDrugPropIdWithLvSuper(int stage) { return rules::pillOf(stage).super; }

int GenCommands::getDrugLmtWithIndex(int stage) { return rules::pillStageLimit(clientTables(), stage); }

std::string GenCommands::getDrugNameWithLevel(int stage)
{
    return say(rt::textOf("jieduan", std::size_t(stage) < rules::pills.size() ? stage + 1 : 1));
}

} // namespace game
