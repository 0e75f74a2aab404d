// The picker by which most screens ask "which generals?". It keeps the limits and knows nothing of the purpose: the
// caller reads the selection in its callbacks, does the work, and closes it.
//
//     Sections::actSection(GeneralSltWindow::NAME,
//                          GeneralSltWindow::createReadyToFightParam({.genVec = candidates, .maxSltNum = 8,
//                              .confirmClickFun = rt::handler(this, &March::go),
//                              .cancelClickFun = rt::handler(&GeneralSltWindow::close), .teamNum = 2}), NAME);
//     GeneralSltWindow::instance().setFtTeamTjPow(power);              it runs by now
//     ...
//     const FtMembers members = GeneralSltWindow::instance().getSltFtTeamMembers();      before it is closed
//
// Scripts tap a card as "KivMltUiItem::icon_ID". The back key closes it without a callback.
#pragma once

#include "basic/component/bar/KivTopTextBar.h"
#include "basic/component/box/BtnListBox.h"
#include "basic/component/ftTeam/TeamPst.h"
#include "basic/component/list/ScrollItemList.h"
#include "basic/component/otherclass/AniMovie.h"
#include "core/ResumeMark.h"
#include "core/RunningWin.h"
#include "core/TypedParam.h"
#include "sections/general/slt/GenExtLmt.h"
#include "sections/general/slt/SltFrame.h"

namespace game {

struct GenSltRequest
{
    Generals genVec;
    int maxSltNum = 1; // of a formation: its fighters, without the leader
    std::string upTxt = {}, downTxt = {};
    rt::Handler<void()> sltChangeFun = {}, confirmClickFun = {}, cancelClickFun = {};
    rt::Handler<bool(const rt::Ref<General>&)> isSltGenLegal = {}; // before he is ticked; it tells why not
    bool canSltAll = false;                                        // of a plain selection
    unsigned autoChgMod = GenSltStyle::AUTO_MOD_NONE;
    std::vector<GenExtLmt> extLmts = {}; // tested from the last to the first

    // --- Of a formation
    int teamNum = 1;
    int oneKeyToFight = 4;  // how many fighters that button fills in; 0: there is none
    double gx = 0, gy = 0;  // the window grows out of this point; 0: the middle of the stage
    rt::Key startCity = {}; // comes first when they are sorted by city

    // --- Set by the builders
    enum Type
    {
        TYPE_NORMAL,
        TYPE_TO_MINI_BATTLE,
        TYPE_READY_TO_FIGHT
    } type = TYPE_NORMAL;
    rt::Key batId = {};
};

class GeneralSltWindow final : public RunningWin
{
public:
    static constexpr auto NAME = "GenReadyFightWindow";
    static GeneralSltWindow& instance() { return rt::singleton<GeneralSltWindow>(); }

    static rt::Value createParam(GenSltRequest request);
    static rt::Value createToMiniBattleParam(const rt::Key& battleId, GenSltRequest request);
    static rt::Value createReadyToFightParam(GenSltRequest request);
    static void close();

    // --- The selection, in the order of ticking. It is live: copy it before changing it.
    const Generals& selectVec() const { return selectVec_; }
    void setGenSelected(const rt::Ref<General>& general, bool selected = true); // as a tap, but nobody is told
    void selectAll(bool isTicked); // all that pass the tests, in silence; or nobody
    bool isSltGenNumLmtLegal(const rt::Ref<General>& general, bool msgIfNot = false) const;

    // --- What it shows
    bool isNormalSltWindow() const { return isMode(GenSltRequest::TYPE_NORMAL); }
    void setGenCitySign(bool isOn = true);
    void resetUpText(const std::string& text = "");
    void resetDownText(const std::string& text = "");

    // --- Its formation
    void forceSetSelectedFtTeamMembers(const FtMembers& members);
    void lockStarGenPst(const std::string& tip = "");
    void setFtTeamTjPow(int power);
    int getFtTeamTotalPow() const;         // without a formation, of the selection
    FtMembers getSltFtTeamMembers() const; // without a formation, empty

    bool reset(const rt::Value& actPar) override;
    void stop(bool /*dispose*/) override { release(); }
    bool dormant(const rt::Key& nextSecName) override;
    ScreenType screenType() const override; // the map stays alive behind a formation
    bool modRightSide() const override { return !hasTeams(); }
    BotBarType::Word getBottomBarValue() const override { return BotBarType::NONE; }

private:
    friend GeneralSltWindow& rt::singleton<GeneralSltWindow>();
    GeneralSltWindow() : RunningWin(NAME) {}
    using Param = TypedParam<GenSltRequest>;
    static rt::Ref<Param> paramOf(const rt::Value& actPar);
    bool isMode(GenSltRequest::Type type) const { return param_ && param_->type == type; }
    bool hasTeams() const { return isMode(GenSltRequest::TYPE_READY_TO_FIGHT); }

    void doSecAutoStart() override;
    void initFun() override;
    void disposeFun() override;
    void initEvtFun() override;
    void runCurModFun() override;
    void stopCurModFun() override;

    // --- GeneralSltWindow.cpp: what is shown
    void addFormationFrame();
    double addUpperPart();
    void addConfirmBar();
    void fillGrid();
    void fillCell(KivChildItem& cell) const;
    void refreshCard(const rt::Ref<General>& general) const;
    void refreshCards() const;
    void onButton(const std::string& tag);
    void clickSettingBtnEvt(ButtonBase& button);
    void onSettingsClosed();
    void beginFadeIn();
    void fadeIn();

    // --- GeneralSltRules.cpp: who is ticked
    bool isSelected(const rt::Ref<General>& general) const { return std::ranges::count(selectVec_, general); }
    void onCard(const rt::Key& key, const rt::Key& type, int x, int y, KivChildItem& cell);
    void clickGeneral(const rt::Ref<General>& general);
    bool toggle(const rt::Ref<General>& general);
    bool maySelect(const rt::Ref<General>& general);
    bool keeps(const GenExtLmt& limit, const rt::Ref<General>& general);
    bool makeRoomFor(const General& general);
    void unselect(rt::Ref<General> general);
    void oneKeyToFight();
    void sendLeaderIntoLine();
    void tellChange();

    rt::Ref<Param> param_;
    ResumeMark mark_;
    Generals showGenVec_, selectVec_;
    bool hasCitySign_ = false;
    std::pair<int, int> notedSettings_; // sort and filter, when the sheet was opened

    rt::Ref<rt::Sprite> content_;
    rt::Ref<KivTopTextBar> titleLine_;
    rt::Ref<OptionButtonQMR> allBox_;
    rt::Ref<ScrollItemList> grid_;
    rt::Ref<DownConfirmBox> confirmBar_;

    struct FadeIn
    {
        rt::Borrowed<AniMovie> clip; // is only read
        rt::Point endScale = {};
        int frame = 0;
    } fade_;
};

} // namespace game
