/*
 * Joins two sources about each button: the fixed table of looks below, and the rows that features
 * add while the program runs. The groups of buttons ask here for pictures, visibility, dimming,
 * red points and countdowns, and a tap comes back through callMainBtnAction. The answers are
 * worked out anew at each call, so a row added later counts from the next question on.
 */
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
using enum Look::Place;
using enum Look::Area;
constexpr bool byMission = true;

// The picture and the label of each are a row of content/features/mainButtons.cpp.
constexpr Look allLooks[]{
    {LOWER_RIGHT, "zhandoujiaoxue", "Teaching"},
    {LOWER_RIGHT, "btlRwd", "BtlDengLuLiBao"},
    {LOWER_RIGHT, "cityMissions", "ShowMissList"},
    {LOWER_RIGHT, "diaobing", {}, PVP},
    {LOWER_RIGHT, "zhucheng"},
    {LOWER_RIGHT, "help", "HelpView"},
    {LOWER_RIGHT, "mail", "MailListWindow"},
    {UPPER_RIGHT, "shiji", "PvpLog", PVP},
    {UPPER_RIGHT, "zhanju", "PvpSituation", PVP},
    {UPPER_RIGHT, "jiesuan", "PvpSituation", PVP},
    {UPPER_RIGHT, "biography", {}, CAMPAIGN},
    {UPPER_RIGHT, "genStar", "GenStarView", CAMPAIGN},
    {UPPER_RIGHT, "manual", "ManualEntry", CAMPAIGN},
    {UPPER_RIGHT, "batianle", "Batianle", CAMPAIGN},
    {UPPER_RIGHT, "shouchong", "ShouChong"},
    {UPPER_RIGHT, "shop", "Shop"},
    {UPPER_RIGHT, "newActList", "AtvListWindow"},
    {UNDER_UPPER_RIGHT, "atvlist", "TipMainBtns"},
    {UNDER_UPPER_RIGHT, "tehui", "TipMainBtns"},
    {UNDER_UPPER_RIGHT, "zhugongboss", "WorldBoss", PVP},
    {ONLY_IN_REVIEW, "shishuoxinyu", "shishuoxinyu", ANYWHERE, byMission},
    {LOWER_LEFT, "pveArea", {}, PVP},
    {LOWER_LEFT, "pvpArea", {}, CAMPAIGN},
    {LOWER_LEFT, "juQing", "Chapter", CAMPAIGN},
    {OFFERS, "leichong", "LeiJiChongZhi"},
    {OFFERS, "chongzhi", "PayList"},
    {OFFERS, "baocang", "TongqianBaocang"},
    {OFFERS, "csShop", "Shop"},
    {OFFERS, "yuedanping", "yuedanping", ANYWHERE, byMission},
    {OFFERS, "jiemeiguiyuan", "jiemeiguiyuan", ANYWHERE, byMission},
    {OFFERS, "rixingqianli", "horsewushuang", ANYWHERE, byMission},
    {OFFERS, "liubozhengxiong", "liubozhengxiong"},
    {WELFARE, "dianmao", "dianmao", ANYWHERE, byMission},
    {WELFARE, "shengxia", "shengxia", ANYWHERE, byMission},
    {WELFARE, "yidaizhao", "yidaizhao", ANYWHERE, byMission},
    {WELFARE, "huangjinwushuang", "huangjinwushuang", ANYWHERE, byMission},
    {WELFARE, "duanzaogongfang", "Hecheng", ANYWHERE, byMission},
    {WELFARE, "mohuage", "generalMoHuaKuangHua", ANYWHERE, byMission},
    {WELFARE, "kuanghuage", "generalMoHuaKuangHua", ANYWHERE, byMission},
    {WELFARE, "nvguanxueyuan", "nvguanxueyuan", ANYWHERE, byMission},
    {WELFARE, "huoyuetequan", "HuoyueTequan", ANYWHERE, byMission},
    {WELFARE, "libaoma", "libaoma"},
};

// "kuanghuage" and "mohuage" open the same screen. A mission's general tells which of the two buttons it means.
bool suits(std::string_view key, const std::string& general)
{
    // For "g1381" only "kuanghuage" passes of the two, for another general only "mohuage"; other
    // keys pass with any general.
    return key == "kuanghuage" ? general == "g1381" : key != "mohuage" || general != "g1381";
}

struct Entry
{
    const Look* look = nullptr; // none: the key is no button
    MainBtnRow row;
};
using Entries = std::unordered_map<rt::Key, Entry>;

// The first match wins, so a key must stand in the table only once. The pointer stays valid, as
// the table is constant.
const Look* lookOf(std::string_view key)
{
    const auto* found = std::ranges::find(allLooks, key, &Look::key);
    return found == std::end(allLooks) ? nullptr : found;
}

// An added row comes first. Without one, a look that names a screen works with the defaults, so
// "shop" simply opens its screen. A look without a screen, such as "pveArea", gives an empty
// Entry, which keeps the button hidden until a feature adds a row.
Entry entryOf(const rt::Key& key)
{
    const auto& entries = rt::singleton<Entries>();
    if (const auto found = entries.find(key); found != entries.end()) return found->second;
    const Look* look = lookOf(key.text());
    return look && !look->screen.empty() ? Entry{look, {}} : Entry();
}

std::string generalOf(const rt::Key& missId)
{
    return textOrEmpty(ConMissionBase::instance().getMissCfg(missId)["genIcon"]);
}

void runMission(const Look& look)
{
    // Looked up again at the tap, as the mission may have ended since the button was drawn.
    const rt::Key missId = MainBtn::missionOf(rt::Key(look.key));
    if (!missId) return FlyBox::addFlyMsg(say("mainBtn_notOpen"), MainBtn::NAME);
    AtvRunning::runUsrMission(missId);
}

} // namespace

// --- The table

std::span<const Look> MainBtn::looks() { return allLooks; }

std::vector<rt::Key> MainBtn::keysAt(Look::Place place)
{
    std::vector<rt::Key> keys;
    // The order of the table is the order of the keys in a group.
    for (const Look& look : allLooks)
        if (look.place == place) keys.emplace_back(look.key);
    return keys;
}

void MainBtn::add(const MainBtnRow& row)
{
    const Look* look = lookOf(row.key);
    if (!look) throw rt::Error(rt::textOf("MainBtn.cpp has no key ", row.key));
    // The whole row is replaced, not merged: adding "mail" with a redPoint and later with only
    // shown loses the redPoint. The row is kept as it is, so the text behind canOpenMode has to
    // live as long as the program, as a literal does.
    rt::singleton<Entries>()[rt::Key(row.key)] = {look, row};
}

// --- What the groups ask

MainBtnCfg MainBtn::getBtnCfg(const rt::Key& key)
{
    // Asks the table and not entryOf, so a key with a look gets its pictures even while it has no
    // row; hiding it is up to isMainBtnShowing.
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
    // Without a war key the map counts as campaign, even if the current area has no key either.
    const bool isPvp = UserData::pvpKey() && UserData::getCurAreaKey() == UserData::pvpKey();
    // Only the opposite area hides a button: on the war map CAMPAIGN, otherwise PVP. ANYWHERE
    // equals neither and passes.
    return look->area != (isPvp ? CAMPAIGN : PVP) && (!row.shown || row.shown());
}

bool MainBtn::isBtnStateLegal(const rt::Key& key)
{
    const auto [look, row] = entryOf(key);
    // A row's legal can only dim further; it cannot light up a button whose mission does not run.
    return look && (!look->isByMission || missionOf(key)) && (!row.legal || row.legal());
}

rt::Key MainBtn::missionOf(const rt::Key& key)
{
    static const rt::Key actionData{"actionData"};
    const Look* look = lookOf(key.text());
    if (!look || !look->isByMission) return {};
    const auto& missions = ConMissionBase::instance();
    // The mission's actionData is compared with the screen and not with the key: "rixingqianli"
    // looks for "horsewushuang". The mission must also belong to the default activity city, suit
    // the button and have started. The first that passes is taken, even if more do.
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
    // The order decides: a row's action replaces everything else, param included, then comes the
    // mission, and only then the screen. A look by mission names a screen too, so it has to be
    // caught before the last line. param is called at the tap, so it sees the state of that
    // moment.
    if (row.action) return row.action(button);
    if (look->isByMission) return runMission(*look);
    Sections::show(rt::Key(look->screen), MainBtn::NAME, row.param ? row.param() : rt::record());
}

} // namespace game
