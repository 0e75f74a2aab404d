#include "sections/user/ProfileLines.h"

#include "basic/ApplicationConfigure.h"
#include "basic/account/Account.h"
#include "basic/language/Say.h"
#include "basic/usrdtsystem/GGangList.h"
#include "basic/usrdtsystem/MissCondition.h"
#include "basic/usrdtsystem/MissConditionFun.h"
#include "basic/usrdtsystem/Now.h"
#include "basic/usrdtsystem/UAny.h"
#include "basic/usrdtsystem/UCdTime.h"
#include "basic/usrdtsystem/UCofferBarn.h"
#include "basic/usrdtsystem/UGang.h"
#include "basic/usrdtsystem/UKingdomList.h"
#include "basic/usrdtsystem/ULogin.h"
#include "basic/usrdtsystem/UManual.h"
#include "basic/usrdtsystem/UPvpArea.h"
#include "basic/usrdtsystem/UVip.h"
#include "basic/usrdtsystem/gcondt/ConPvpBase.h"
#include "basic/usrdtsystem/kingdom/Kingdom.h"
#include "basic/usrdtsystem/otherclass/GDate.h"
#include "basic/usrdtsystem/rules/Cities.h"
#include "basic/usrdtsystem/rules/Edicts.h"
#include "basic/verifying/BanHaoVerifying.h"
#include "basic/verifying/Verifying.h"
#include "component/UiBaseConfig.h"
#include "runtime/app/Facts.h"
#include "runtime/display/TextMarkup.h"
#include "sections/drugwine/DrugWineUtils.h"
#include "utils/server/Servers.h"
#include "utils/styles/UIStyle.h"
#include "utils/user/RootKey.h"
#include "utils/user/UserData.h"

namespace game {

namespace {

using Line = ProfileLine;
using Lines = std::vector<Line>;

Line row(const rt::Key& nameKey, const rt::Value& value, std::string_view control = {}, const rt::Key& helpId = {})
{
    return {say(nameKey), rt::toText(value), control, helpId};
}
Line heading(const rt::Key& key) { return {.name = say(key), .kind = Line::HEADING}; }
Line divider() { return {.kind = Line::DIVIDER}; }
std::string outOf(const rt::Value& part, const rt::Value& whole) { return rt::textOf(part, "/", whole); }
bool showsSharedWorld() { return !BanHaoVerifying::gameSetHide(); }

Lines accountLines(const ProfileFacts& facts)
{
    const UVip& vip = UVip::instance();
    const int day = GTimer::instance().getGameRealRunDayIndex() + 1, points = vip.getUsrVipIntegral();
    const rt::Value standing = rt::record({{"num0", vip.getUsrVipLv()}, {"num1", points}});
    const auto& server = Servers::curServer();
    return {heading("usr_baseInfo"),
            row("usr_account", rt::plainText(facts.account), Line::BIND),
            {"ID", UserData::uid(), Line::COPY},
            row("usr_server", server ? rt::plainText(server->name) : "", Line::SWITCH),
            {sayNum("usr_openServiceDay", day)},
            row("usr_viplevel", say(points > 0 ? "usr_vipAndJifen" : "usr_wu", standing)),
            row("usr_versioncode", ApplicationConfigure::CLIENT_VER_show)};
}

Lines visitLines()
{
    const ULogin& visits = ULogin::instance();
    return {heading("usr_loginInfo"), row("usr_totalLoginDays", visits.getPlayDays()),
            row("usr_totalLoginTimes", rt::Value(GDate::getDurName(visits.getUsrPlayDuration())).orFalsy("0")),
            row("usr_serialsLoginDays", visits.getContinuePlayDays() + 1)};
}

Lines realmLines()
{
    const UCdTime& speedUps = UCdTime::instance();
    const auto realm = UKingdomList::instance().usrPveKingdom();
    return {heading("usr_gameInfo"),
            row("usr_wineLevel", DrugWineUtils::getCurJiuFangLevel().level + 1),
            row("usr_drugLevel", DrugWineUtils::getCurDanLuLevel().level + 1),
            row("usr_moneyLevel", UCofferBarn::instance().getUsrCofferLv() + 1),
            row("usr_foodLevel", UCofferBarn::instance().getUsrBarnLv() + 1),
            row("usr_freeCdNum", outOf(speedUps.getMaxCdTime() - speedUps.getCurCdTime(), speedUps.getMaxCdTime())),
            row("usr_ydzCompleteNum", rules::Edicts(MissCondition::standing()).completeNum()),
            row("usr_totalTax", rt::textOf("▽", realm ? realm->getKingdomTaxGameMoney() : 0)),
            {"", rt::textOf("⊿", realm ? realm->getKingdomTaxFood() : 0)}};
}

Lines generalLines(int genNum)
{
    const MissConditionFun& holdings = MissConditionFun::instance();
    const int extra = UManual::instance().genMaxLimit();
    std::string count = outOf(genNum, UVip::instance().getGenNumLimit()) + (extra > 0 ? rt::textOf("+", extra) : "");
    if (genNum >= mostGenerals()) count = "<#FF0000>" + count + "</#>";
    Lines lines{divider(),
                row("usr_genNum", count, Line::GENERALS, extra > 0 ? "shezhijiemian_wujiangrenshu" : rt::Key()),
                row("usr_genNumJin", holdings.getGenType3NumFun()),
                row("usr_genNumChent", holdings.getGenType4NumFun()),
                row("usr_genNUmYanmie", UAny::instance().getNormalAny("generalDestoryTotalNum")),
                row("usr_genNumHecheng", UAny::instance().getNormalAny("composeGeneralTotalNum"))};
    if (showsSharedWorld()) lines.push_back(row("usr_genNumYuwai", UPvpArea::instance().genNum()));
    return lines;
}

Lines cityLines()
{
    const MissConditionFun& holdings = MissConditionFun::instance();
    return {divider(), row("usr_worldCityNum", holdings.ownCityNumFun()),
            row("usr_fullCityNum", holdings.ownCityNumFullLevel())};
}

// While his truce lasts he may not attack either.
Lines truceLines()
{
    const rt::Value own = UserData::getPersonalData(RootKey::DATA_INDEX11)["pvpData"];
    const int left = rules::truceLeft(ConPvpBase::instance().getPvpConfig(), own, now());
    if (!left) return {};
    return {{.name = say("cityMainDetal_mianzhanCdTime"), .control = Line::TRUCE, .countdown = left}};
}

Lines warLines()
{
    const UPvpArea& war = UPvpArea::instance();
    const int extra = war.dayExtFightTimes(), fought = war.dayFightTimes(), most = war.dayMaxFightTimes();
    return {row("usr_yuwaiCityNum", war.cityNum()),
            extra > 0 ? row("usr_yuwaiBattleNum", rt::textOf(outOf(fought, most - extra), "(+", extra, ")"), {},
                            "shezhijiemian_yuwaizhandoucishu")
                      : row("usr_yuwaiBattleNum", outOf(fought, most)),
            row("usr_yuwaiGangNum", outOf(war.getQiXiTimes(), war.getMaxQiXiTimes())),
            row("usr_yuwaiRequestGangNum", outOf(war.getFightKTimes(), war.getMaxFightKTimes())),
            row("usr_yuwaiXuanZhanNum",
                outOf(war.fightPropTimes(), ConPvpBase::instance().getPvpConfigByKey("pvpFightPropMaxTimes")))};
}

Lines guildLines(bool areGuildsKnown)
{
    const Line none = row("usr_gangName", say("usr_noGang"));
    if (!areGuildsKnown) return {divider(), none, row("usr_gangLevel", say("usr_wu")), divider()};
    const auto guild = GGangList::instance().getGangDt(UGang::instance().gangId());
    if (!guild) return {divider(), none, divider()};
    return {divider(), row("usr_gangName", rt::Value(rt::plainText(guild->gangName())).orFalsy("无")),
            row("usr_gangLevel", guild->level() + 1), divider()};
}

} // namespace

Lines profileLines(const ProfileFacts& facts)
{
    Lines all;
    const auto add = [&](const Lines& more) { all.insert(all.end(), more.begin(), more.end()); };
    add(accountLines(facts));
    add(visitLines());
    add(realmLines());
    if (!Verifying::usrMainDetailShowOther()) return all;
    add(generalLines(facts.genNum));
    add(cityLines());
    if (showsSharedWorld()) {
        add(warLines());
        add(truceLines());
    }
    add(guildLines(facts.areGuildsKnown));
    return all;
}

std::vector<std::string> diagnosticLines()
{
    using Ui = UiBaseConfig;
    constexpr double cm = 0.8;
    return {rt::textOf("os = ", rt::Facts::instance().system),
            rt::textOf("screenDPI = ", rt::Facts::instance().dpi),
            rt::textOf("_dpi = ", UIStyle::dpi()),
            rt::textOf("_dpc = _dpi / CPI = ", UIStyle::dpc()),
            rt::textOf("stageW = ", Ui::stageW()),
            rt::textOf("stageH = ", Ui::stageH()),
            rt::textOf("PLANT_FORM = ", ApplicationConfigure::PLANT_FORM),
            rt::textOf("PLANT_TYPE = ", int(ApplicationConfigure::PLANT_TYPE), "          (0/1-----移动版/桌面版)"),
            rt::textOf("standardPx = ", Ui::standardPx()),
            rt::textOf("modBtnW from UiBaseConfig = UiBaseConfig.translateCmToStandardPx(", cm,
                       ") = ", Ui::translateCmToStandardPx(cm)),
            rt::textOf("modBtnW from UIStyle = UIStyle.translateCmToPx(", cm, ") = ", UIStyle::translateCmToPx(cm))};
}

int mostGenerals() { return UVip::instance().getGenNumLimit() + UManual::instance().genMaxLimit(); }

std::optional<std::string> accountAlias()
{
    if (const rt::Value nick = Account::extObj()["nick"]; nick.truthy()) return rt::toText(nick);
    const bool isOfChannel = Account::isKivAccount(UserData::account());
    if (!isOfChannel && !Account::isAccountAutoCreate(UserData::account())) return {};
    const std::string linked(Account::gcLoginAccount()["slaveAccount"].text());
    return isOfChannel && Account::isMobile(linked) ? linked : say("usr_quickAccount");
}

} // namespace game
