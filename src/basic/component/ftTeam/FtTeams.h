// A fighting formation on its parade ground: the leader on a dais, one team of four at a time, and above them the
// details of whoever was tapped.
//
//     team_ = keep(FtTeams::borrow());
//     team_->resetFtTeam(FtTeams::createMultiTeamsFromFtMembers(members), rt::handler(this, &Arena::onMember));
//     team_->setTopTip(tip);                                   texts and the recommended power after each reset
//
// FtTeams.cpp holds the formation and its rules, FtTeamsUi.cpp what is shown of it.
#pragma once

#include "basic/component/bar/TxtBar.h"
#include "basic/component/ftTeam/FtTeamMems.h"
#include "basic/component/otherclass/ArrowAni.h"
#include "utils/Subscriptions.h"

namespace game {

class FtTeams : public PooledDisplay<FtTeams>, protected Subscriptions
{
public:
    static constexpr auto NAME = "FtTeams";
    static const rt::Key EVT_TOTAL_FT_POW_CHG; // any formation has changed

    // --- Formations
    static MultiTeamsPm createSingleTeamPm(const rt::Ref<General>& starGen = {}, const TeamPm& team = {})
    {
        return {starGen, {team}};
    }
    static MultiTeamsPm createEmptyMultiTeamsPm(int teamNum = 1, const rt::Ref<General>& starGen = {},
                                                std::vector<TeamPm> firstTeams = {});
    // An empty list gives one empty team; the leader alone gives none.
    static MultiTeamsPm createMultiTeamsFromFtMembers(const FtMembers& members = {});

    // Without a width it is built anew, as wide as the bottom bar; with the one that it has, it keeps its page.
    enum Shown // in the upper area, after a tap
    {
        DETAILS,
        TIP
    };
    using SeatClick = rt::Handler<void(const rt::Ref<General>& general, int shown)>;
    virtual void resetFtTeam(MultiTeamsPm formation = createSingleTeamPm(), const SeatClick& onMember = {},
                             const SeatClick& onStar = {}, double backWidth = 0);

    // --- Who sits where. Seats that there are not are empty and take nobody.
    int teamNum() const { return int(multiTeamPms_.teams.size()); }
    const rt::Ref<General>& starGen() const { return multiTeamPms_.starGen; }
    rt::Ref<General> getGenFromTeamPst(const TeamPst& seat) const;
    TeamPst getGenTeamPst(const rt::Ref<General>& general) const; // the first seat that is his
    void addGenToTeamPst(const TeamPst& seat, const rt::Ref<General>& general);
    void removeGenFromTeamPst(const TeamPst& seat) { addGenToTeamPst(seat, nullptr); }
    void resetTeamMember(int tIndex, int mIndex, const rt::Ref<General>& general)
    {
        addGenToTeamPst(TeamPst::member(tIndex, mIndex), general);
    }
    void clearAllMembers();
    void addFtTeamToList(const TeamPm& team = {});
    void removeFtTeamFromList(int tIndex);

    // --- Who may sit where
    virtual bool isGenFtTeamPstChgEnable(const TeamPst& /*seat*/, bool /*msgIfNot*/ = false) const { return true; }
    virtual bool isGenMoveToPstLegal(const rt::Ref<General>& general, const TeamPst& seat, bool msgIfNot = false) const;
    TeamPst getNextGenTeamPst(const General& general) const;           // one with the king sign leads, if nobody does
    bool tryExchangeMember(const TeamPst& left, const TeamPst& right); // says why not; locks do not count

    // --- Pages
    int curTeamIndex() const { return curTeamIndex_; }
    void setTeamIndex(int tIndex); // slides there, if there is such a team
    void gotoPreTeam() { setTeamIndex(curTeamIndex_ - 1); }
    void gotoNextTeam() { setTeamIndex(curTeamIndex_ + 1); }

    // --- Words and figures
    void setTopTip(const std::string& topTip) { setGenTip({}, topTip); }
    void setGenTip(const rt::Ref<General>& general = {}, const std::string& tipStr = ""); // no tip: his details
    void showRealMaxHp(bool isReal);                                                      // else his bar is full
    void setDownText(const std::string& text);
    void setTjFtPow(int power); // the one that is recommended
    void unsetTjFtPow();
    int getFtTeamsTotalPow() const { return totalFtPower_; } // follows a change with the next frame

    // --- Marks on a member, by his place in FtMembers. They last while his team is in view.
    void setIconExtText(int index, const std::string& text, bool isShown);
    void setIconArrow(int index, bool upArrow, bool downArrow);

    double width() const override { return backWidth_; }
    double height() const override { return backWidth_ * UiBaseConfig::sltWinTopHalfCoefHeightToWidth(); }
    double UP_UI_HEIGHT() const { return upHeightScale * height(); }
    double MID_UI_HEIGHT() const { return height() - UP_UI_HEIGHT() - TxtBar::getHeight(); }

protected:
    const MultiTeamsPm& multiTeamPms() const { return multiTeamPms_; }

    // Taps on one seat show the details and the tip in turn, unless they are told which tap in a row they are.
    virtual void clickOnSeat(const TeamPst& seat, int times = -1);
    virtual void touchSeat(const TeamPst& seat, const rt::Key& phase, int x, int y, int touchId);
    virtual bool isStarSeatTouchable() const { return bool(starGen()); }
    virtual void ftTeamsFrameEvt();

    // --- On the stage
    TeamPst getGlobalXYTeamPst(double globalx, double globaly) const;
    int getGlobalXYArrow(double globalx, double globaly) const; // the step that it pages: -1, 1, or 0 beside both

    void initUiFun() override;
    void initEvtFun() override;
    void disposeEvtFun() override;
    void disposeUiFun() override;

private:
    static constexpr double upHeightScale = 0.22;

    bool isSeat(const TeamPst& seat) const;
    void onTeamsChanged();

    void refreshUi();
    void refreshUpArea();
    void drawDetails(General& general, double left);
    void refreshStrips(bool isForced);
    void refreshStarSeat();
    void refreshPaging();
    void refreshTotalPow();
    void refreshPowers();
    void slide();
    rt::Rect starBase() const;
    rt::Ref<FtTeamMems> stripOf(int tIndex) const; // none out of view
    rt::Ref<GenReadyFightIcon> iconAt(int index) const;

    MultiTeamsPm multiTeamPms_;
    SeatClick clickFtMemberCallBack_, clickStarCallBack_;
    double backWidth_ = 0;
    int curTeamIndex_ = 0, totalFtPower_ = 0;
    std::optional<int> tjPow_;
    bool tPowChg_ = false;
    std::string downTip_;

    struct UpArea
    {
        rt::Ref<General> general = {};
        std::string tip = {};
        bool isRealMaxHp = false;
        TeamPst lastClick = {};
        int times = 0; // that it was tapped again
    } up_;

    rt::Ref<rt::Sprite> upSpr_, stripsSpr_, starSpr_, powersSpr_;
    std::map<int, rt::Borrowed<FtTeamMems>> strips_; // by team
    std::vector<rt::Borrowed<ArrowAni>> arrows_;     // back, and forward
    rt::Ref<QmTextfield> counter_;
    rt::Borrowed<TxtBar> downBar_;
};

} // namespace game
