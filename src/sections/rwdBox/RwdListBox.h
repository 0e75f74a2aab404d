// Tells the player what he has received or achieved: a list of rewards, a film, or a new general.
//
//     Sections::actSection(RwdListBox::NAME, RwdListBox::createParamForReward(rewards), NAME);
//     Sections::actSection(RwdListBox::NAME, RwdListBox::createParamForLevelUp(RwdListBox::WINE, text), NAME);
//
// What is asked for while it is open waits, and is shown in its turn.
#pragma once

#include "core/ResumeMark.h"
#include "core/Section.h"

namespace game {

class General;
class RwdWindow;

class RwdListBox final : public Section
{
public:
    static constexpr auto NAME = "RewardListBox";
    static RwdListBox& instance() { return rt::singleton<RwdListBox>(); }

    // --- What it shows
    static constexpr auto REWARD_PROP = "reward_prop", REWARD_LEVELUP = "reward_levelUp",
                          REWARD_GENERAL = "reward_general";
    // The films. The one of the codex is a show type as well.
    static constexpr auto VIP = "upLevel_vip", CITY = "upLevel_chengchi_new", DRUG = "upLevel_danlu",
                          SKILL = "upLevel_jineng", WINE = "upLevel_jiufang", LIANG_CANG = "upLevel_liangcang",
                          QIAN_KU = "upLevel_qianku", LEVEL_UP = "upLevel", EQUIP = "upLevel_zhuangbei",
                          CITY_GET = "city_get", GEN_GRADE = "gen_grade_up_new", GEN_UP_PVT = "gen_fengguan",
                          GEN_CHANGE_AREA = "gen_changearea", GEN_JUEXING_1 = "gen_juexing_1",
                          GEN_JUEXING_2 = "gen_juexing_2", GEN_JUEXING_3 = "gen_juexing_3",
                          TUJIAN_ACTIVE = "tj_dianliang", BIOGRAPHY_COMPLETE = "lz_zhanyiwanchang";

    // --- Parameters. A handler is called when the screen has closed.
    using Closed = rt::Handler<void()>;
    // The text stands above the cards: the usual one unless another is given, "" for none. 0 to 3 are titles of
    // victories.
    static rt::Value createParamForReward(const rt::Value& propArr, const std::optional<std::string>& extInfo = {},
                                          const Closed& handler = {}, int winIndex = -1);
    static rt::Value createRwdPm(const rt::Value& propArr, const std::optional<std::string>& rwdInfo = {},
                                 const Closed& handler = {})
    {
        return createParamForReward(propArr, rwdInfo, handler);
    }
    // The extra of CITY is {lv}; that of GEN_GRADE is {gid, cmdChange, cmdLmtChange} and the like for each attribute.
    static rt::Value createParamForLevelUp(const rt::Key& type = LEVEL_UP, const std::string& msg = "",
                                           const rt::Value& extPar = {});
    static rt::Value createParamForUpGrade(const rt::Key& type = LEVEL_UP, const rt::Value& extPar = {})
    {
        return createParamForLevelUp(type, "", extPar);
    }
    static rt::Value createParamForTujianGet(const rt::Key& type, const std::string& msg,
                                             const rt::Ref<General>& general, int nowTujianNum = 0);
    static rt::Value createParamBioComplete(const rt::Key& type, const std::string& msg,
                                            const rt::Ref<General>& general, const Closed& handler = {});
    // By his key among the player's generals, or else by his id.
    static rt::Value createParamForGeneral(const rt::Key& gid, int num = 1, const rt::Key& constGid = {});

    const std::string& curType() const { return curType_; } // the show type

    ~RwdListBox() override;
    bool isExcuteEnable() override;
    bool reset(const rt::Value& actPar) override;
    bool dormant(const rt::Key& nextSecName) override;
    void stop(bool dispose) override;
    bool tryDoEscapeEvtFun() override;
    ScreenType screenType() const override;
    bool isFilm() const override { return true; }
    bool onlyTells() const override { return true; }
    TopBarType::Word getTopBarValue() const override;
    BotBarType::Word getBottomBarValue() const override;

private:
    friend RwdListBox& rt::singleton<RwdListBox>();
    RwdListBox();

    rt::Ref<RwdWindow> getRwdWindow(const rt::Value& actPar);
    void close();

    std::string curType_;
    rt::Ref<RwdWindow> window_;
    ResumeMark mark_;
};

} // namespace game
