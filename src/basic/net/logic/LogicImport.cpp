#include "basic/net/logic/LogicImport.h"

#include "basic/GameShell.h"
#include "basic/net/NetCCmdType.h"
#include "basic/net/NetworkBasic.h"
#include "basic/net/command/DoGangAction.h"
#include "basic/net/logic/CacheEditor.h"
#include "basic/net/logic/PushNotices.h"
#include "basic/net/logic/Reactions.h"
#include "basic/net/logic/ReturnedTexts.h"
#include "basic/shells/ChatShell.h"
#include "basic/shells/MapShell.h"
#include "basic/usrdtsystem/GFightPowReCmd.h"
#include "basic/usrdtsystem/UsrInfoList.h"
#include "runtime/value/Convert.h"
#include "utils/Notice.h"

namespace game {

namespace {

using namespace reactions;
using enum NetCCmdType::Number;

enum When // the notice is sent
{
    FIRST,
    LAST,
    LAST_IF_ANY // not for a pair without a value
};

struct Row
{
    int logic;
    void (*work)(const Pushed& push) = nullptr;
    const char* notice = nullptr;
    When when = FIRST;
};
constexpr std::nullptr_t only = nullptr; // the notice

// Pushes that only bring cached data up to date stand in CacheEditor.cpp. A bare number brings nothing but the time.
// clang-format off
constexpr Row rows[] = {
    {6},
    {7},
    {DISPATCH_GEN_MOVE, &marched, Logic11Editor::EVENT},
    {DISPATCH_NEW_GENERALS, &newGenerals},
    {HAS_DRINK, &wine, Logic16Editor::EVENT, LAST},
    {HAS_PILL, &pills, Logic17Editor::EVENT, LAST},
    {DISPATCH_TAX, &taxes},
    {GEN_TASK},
    {DRUG_COMMAND},
    {WINE_COMMAND},
    {FIGHT_COMMAND, only, Logic25Editor::EVENT},
    {FIGHT_CHANGE_POS, only, Logic27Editor::EVENT},
    {ZHAOXIAN_COMMAND},
    {JINENGLOCK_COMMAND},
    {JINENG_ACTIVE_COMMAND, &skillActivated, Logic32Editor::EVENT_NAME, LAST_IF_ANY},
    {JINENG_REFRESH_COMMAND, &skillsRefreshed, Logic33Editor::EVENT_NAME, LAST},
    {JINENG_LEVEL_UP_COMMAND, &skillRaised, Logic34Editor::EVENT_NAME, LAST_IF_ANY},
    {GEN_SET_GOV_PST, &postGiven},
    {GEN_GRADE_UP, &gradeRaised},
    {GEN_CELL_EQU_CMD, &equipmentRaised},
    {BUY, &bought},
    {PROP_USE},
    {CITY_LV_UP},
    {CITY_SPY, only, Logic52Editor::EVENT},
    {YAN_WU_TAI_ADD, [](const Pushed& push) {
         Notice::dispatchEvent(Logic75Editor::EVENT, rt::record({{"type", push.key}, {"value", push.value}})); }},
    {CHATTING, [](const Pushed& push) { ChatShell::setUpWorldMsg(push.value); }},
    {DO_ATV_ACTION, only, Logic86Editor::EVENT},
    {DO_USR_ACTION, only, Logic87Editor::EVENT},
    {SKILL_LIST_SELECT, &skillsChosen},
    {REFRESH_LOCAL_TIME},
    {DO_CITY_ACTION, &cityPowers, Logic92Editor::EVENT},
    {WORLDBOSS_INFO, only, Logic94Editor::EVENT},
    {DO_GEN_JIANGXING_ACTION, only, Logic95Editor::EVENT},
    {GANGBOSS_INFO, only, Logic96Editor::EVENT},
    {WORLD_NOTICE, [](const Pushed& push) {
         if (push.value.has("returned")) return ReturnedTexts::put(push.value["returned"]);
         if (push.value.has("refused")) return void(Notice::dispatchEvent(Logic99Editor::FIGHT_REFUSED));
         const std::string text = rt::toText(push.value["msg"].orElse("")); // what is for him alone must not queue
         if (push.value["afterFight"].truthy())
             return afterFight([text, to = push.requester] { GameShell::addFlyMsg(text, to); });
         push.value["fly"].truthy() ? push.fly(text) : GameShell::addNotice(text, push.requester); }},
    {DISPATCH_UIDLIST_FROM_NICKNAME, only, Logic101Editor::EVENT},
    {DISPATCH_USR_INFO_FROM_UID, [](const Pushed& push) { UsrInfoList::instance().resetUsrInfoList(push.value); }},
    {DISPATCH_GANG_ACTION, [](const Pushed& push) { DoGangAction::dataChange(push.value); }},
    {DISPATCH_ATV_ACTION, only, Logic105Editor::ATV_LIST_DISPATCH_EVT},
    {DISPATCH_ARPG_ACTION, only, Logic106Editor::ARPG_DISPATCH_EVT},
    {DISPATCH_MAIL_ACTION, only, Logic107Editor::USR_MAIL_DATA_REFRESH},
    {DISPATCH_ZAOFAN_ACTION, &rebellion},
    {DO_PVP_ACTION, &sharedWorld},
    {DISPATCH_CLEAN_HORSERUNNING, [](const Pushed&) { MapShell::clearHorseRuns(); }},
    {DO_BIOGRAPHY_ACTION, &battleEntered},
    {DISPATCH_FORCE_LOGOUT, &forcedOut},
    {DISPATCH_CHECK_VER, only, Logic115Editor::EVENT},
    {DO_LIMITDEC, only, Logic116Editor::EVENT},
    {FENG_HOU_ACTION, &ennoblementWar},
    {YUAN_BAO_CHOU_JIANG_ACTION, &ingotDraw},
    {FEMALE_LEARN_SKILL_ACTION},
    {DO_KUANGHUA_MOHUA_ACTION, &transformation},
    {DO_GUIDE_MISS_ACTION, &rewards},
    {DO_FIGHT_POW_RECMD_ACTION,
     [](const Pushed& push) { GFightPowReCmd::instance().refreshTotalFightPowReCmd(push.value); }},
    {DO_DYQC_WINE, &feast},
    {DO_SRV_ANY_ACTION, &serverCount},
    {DO_QM_SLG_FIGHT, &gridFightMade},
    {BA_TIAN_LE, only, Logic220Editor::EVENT},
    {DRUG_MAKE, &workshop, Logic223Editor::EVENT},
    {WINE_MAKE, &workshop, Logic224Editor::EVENT},
    {ATV_MISS},
    {997},
    {998},
    {999},
    {DISPATCH_FIGHT_RESULT, only, Logic1012Editor::EVENT},
    {DISPATCH_CITY_GET, &cityTaken},
};
// clang-format on

class ReactingEditor final : public LogicEditorBase
{
public:
    explicit ReactingEditor(const Row& row) : row_(row), name_(rt::textOf("Logic", row.logic, "Editor")) {}

    // Whoever waits for the notice hears it also when the work has failed.
    bool exeCom(const rt::Key&, const rt::Key& key, const rt::Value& value) override
    {
        const bool tells = row_.notice && (row_.when != LAST_IF_ANY || !value.isNothing());
        if (tells && row_.when == FIRST) Notice::dispatchEvent(row_.notice, value);
        if (row_.work) rt::guarded(name_.text(), [&] { row_.work({key, value, name_}); });
        if (tells && row_.when != FIRST) Notice::dispatchEvent(row_.notice, value);
        return true;
    }

private:
    const Row& row_;
    const rt::Key name_;
};

} // namespace

void enterLogicEditors()
{
    for (const CacheRow& row : CacheEditor::rows())
        NetworkBasic::addEditor(row.logic, rt::make<CacheEditor>(row));
    NetworkBasic::addEditor(DISPATCH_FORCE_REFRESH_LOCAL_SLG_FIGHTS, rt::make<GridFightsDropper>());
    for (const Row& row : rows)
        NetworkBasic::addEditor(row.logic, rt::make<ReactingEditor>(row));
}

} // namespace game
