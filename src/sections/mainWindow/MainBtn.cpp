#include "sections/mainWindow/MainBtn.h"

#include "basic/language/Say.h"
#include "basic/usrdtsystem/UMission.h"
#include "basic/usrdtsystem/gcondt/ConMissionBase.h"
#include "core/Sections.h"
#include "sections/atvList/AtvRunning.h"
#include "sections/message/FlyBox.h"
#include "utils/user/UserData.h"

namespace game {

namespace {

using Look = MainBtn::Look;
using enum Look::Area;
constexpr bool byMission = true;

// Their pictures are "icon_mainbtn_KEY", their labels "txt_mainbtn_KEY".
constexpr Look allLooks[]{
    // --- At the lower right
    {"zhandoujiaoxue", "Teaching"},
    {"btlRwd", "BtlDengLuLiBao"},
    {"cityMissions", "ShowMissList"},
    {"diaobing", {}, PVP},
    {"zhucheng"},
    {"help", "HelpView"},
    {"mail", "MailListWindow"},
    // --- At the upper right
    {"shiji", "PvpLog", PVP},
    {"zhanju", "PvpSituation", PVP},
    {"jiesuan", "PvpSituation", PVP},
    {"biography", {}, CAMPAIGN},
    {"genStar", "GenStarView", CAMPAIGN},
    {"manual", "ManualEntry", CAMPAIGN},
    {"batianle", "Batianle", CAMPAIGN},
    {"shouchong", "ShouChong"},
    {"shop", "Shop"},
    {"newActList", "AtvListWindow"},
    {"atvlist", "TipMainBtns"},
    {"tehui", "TipMainBtns"},
    {"zhugongboss", "WorldBoss", PVP},
    {"shishuoxinyu", "shishuoxinyu", ANYWHERE, byMission},
    // --- At the lower left
    {"pveArea", {}, PVP},
    {"pvpArea", {}, CAMPAIGN},
    {"juQing", "Chapter", CAMPAIGN},
    // --- Special offers
    {"leichong", "LeiJiChongZhi"},
    {"chongzhi", "PayList"},
    {"baocang", "TongqianBaocang"},
    {"csShop", "Shop"},
    {"yuedanping", "yuedanping", ANYWHERE, byMission},
    {"jiemeiguiyuan", "jiemeiguiyuan", ANYWHERE, byMission},
    {"rixingqianli", "horsewushuang", ANYWHERE, byMission},
    {"liubozhengxiong", "liubozhengxiong"},
    // --- Welfare
    {"dianmao", "dianmao", ANYWHERE, byMission},
    {"shengxia", "shengxia", ANYWHERE, byMission},
    {"yidaizhao", "yidaizhao", ANYWHERE, byMission},
    {"huangjinwushuang", "huangjinwushuang", ANYWHERE, byMission},
    {"duanzaogongfang", "Hecheng", ANYWHERE, byMission},
    {"mohuage", "generalMoHuaKuangHua", ANYWHERE, byMission},
    {"kuanghuage", "generalMoHuaKuangHua", ANYWHERE, byMission},
    {"nvguanxueyuan", "nvguanxueyuan", ANYWHERE, byMission},
    {"huoyuetequan", "HuoyueTequan", ANYWHERE, byMission},
    {"libaoma", "libaoma"},
};

// "kuanghuage" and "mohuage" open the same screen. A mission's general tells which of the two buttons it means.
bool suits(std::string_view key, const std::string& general)
{
    return key == "kuanghuage" ? general == "g1381" : key != "mohuage" || general != "g1381";
}

struct Entry
{
    const Look* look = nullptr; // none: the key has no row
    MainBtnRow row;
};
using Entries = std::unordered_map<rt::Key, Entry>;

const Look* lookOf(std::string_view key)
{
    const auto* found = std::ranges::find(allLooks, key, &Look::key);
    return found == std::end(allLooks) ? nullptr : found;
}

Entry entryOf(const rt::Key& key)
{
    const auto& entries = rt::singleton<Entries>();
    const auto found = entries.find(key);
    return found == entries.end() ? Entry() : found->second;
}

std::string generalOf(const rt::Key& missId)
{
    return textOrEmpty(ConMissionBase::instance().getMissCfg(missId)["genIcon"]);
}

void runMission(const Look& look)
{
    const rt::Key missId = MainBtn::missionOf(rt::Key(look.key));
    if (!missId) return FlyBox::addFlyMsg(say("mainBtn_notOpen"), MainBtn::NAME);
    AtvRunning::runUsrMission(missId);
}

} // namespace

// --- The table

std::span<const Look> MainBtn::looks() { return allLooks; }

void MainBtn::add(const MainBtnRow& row)
{
    const Look* look = lookOf(row.key);
    if (!look) throw rt::Error(rt::textOf("MainBtn.cpp has no key ", row.key));
    rt::singleton<Entries>()[rt::Key(row.key)] = {look, row};
}

bool MainBtn::hasRow(const rt::Key& key) { return entryOf(key).look; }

// --- What the groups ask

MainBtnCfg MainBtn::getBtnCfg(const rt::Key& key)
{
    if (!lookOf(key.text())) return {};
    const MainBtnRow row = entryOf(key).row;
    const rt::Key picture = "icon_mainbtn_" + key.text();
    return {key.text() == "newActList" ? MainBtnCfg::QmAtvBtn : MainBtnCfg::QmModBtn, picture,
            "txt_mainbtn_" + key.text(), row.countdown ? picture : rt::Key(),
            row.canOpenMode ? rt::Key(row.canOpenMode) : rt::Key()};
}

bool MainBtn::isMainBtnShowing(const rt::Key& key, int)
{
    const auto [look, row] = entryOf(key);
    if (!look) return false;
    const bool isPvp = UserData::pvpKey() && UserData::getCurAreaKey() == UserData::pvpKey();
    return look->area != (isPvp ? CAMPAIGN : PVP) && (!row.shown || row.shown());
}

bool MainBtn::isBtnStateLegal(const rt::Key& key)
{
    const auto [look, row] = entryOf(key);
    return look && (!look->isByMission || missionOf(key)) && (!row.legal || row.legal());
}

rt::Key MainBtn::missionOf(const rt::Key& key)
{
    static const rt::Key actionData{"actionData"};
    const Look* look = lookOf(key.text());
    if (!look || !look->isByMission) return {};
    const auto& missions = ConMissionBase::instance();
    for (const auto& [id, mission] : missions.getTotalMissionCfg().entries())
        if (mission[actionData] == look->screen && missions.getMissCityKey(id) == missions.getMissAtvDefCityKey() &&
            suits(look->key, generalOf(id)) && UMission::instance().isMissStart(id))
            return id;
    return {};
}

rt::Handler<bool()> MainBtnRp::getRptCallBack(const rt::Key& key) { return rt::handler(entryOf(key).row.redPoint); }

rt::Handler<int()> MainBtnCall::getBtnCdFun(const rt::Key& key) { return rt::handler(entryOf(key).row.countdown); }

// --- A tap

void MainBtnCall::callMainBtnAction(ButtonBase& button)
{
    const auto [look, row] = entryOf(rt::toText(button.label()));
    if (!look) return;
    if (row.action) return row.action(button);
    if (look->isByMission) return runMission(*look);
    Sections::show(rt::Key(look->screen), MainBtn::NAME, row.param ? row.param() : rt::record());
}

} // namespace game
