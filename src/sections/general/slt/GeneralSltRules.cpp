// Whom the multi-picker ticks and unticks. Any callback may change the selection or close the picker.
#include "basic/language/Say.h"
#include "basic/usrdtsystem/UCityList.h"
#include "basic/usrdtsystem/general/Troops.h"
#include "core/Sections.h"
#include "sections/dianjiangtai/RestOffer.h"
#include "sections/general/slt/GeneralSltWindow.h"
#include "sections/general/slt/SltFtTeams.h"
#include "sections/general/slt/SltToMiniBattle.h"
#include "sections/message/FlyBox.h"

namespace game {

namespace {

// While it lives no message flies and no screen opens.
struct Silence
{
    // Restores the earlier value instead of false, so a nested one does not end the silence of the
    // outer.
    const bool wasSilent = std::exchange(Sections::silent, true);
    ~Silence() { Sections::silent = wasSilent; }
};

// Answers false so that a rule can end in "condition || refuse(...)".
bool refuse(const rt::Key& text, const rt::Key& placeholder, const rt::Value& value)
{
    FlyBox::addFlyMsg(say(text, rt::record({{placeholder, value}})), GeneralSltWindow::NAME);
    return false;
}

bool callerAllows(const GenSltRequest& request, const rt::Ref<General>& general)
{
    return !request.isSltGenLegal ||
           rt::guarded(GeneralSltWindow::NAME, [&] { return request.isSltGenLegal(general); });
}

SltFtTeams& panel() { return SltFtTeams::instance(); }

} // namespace

// --- One general

void GeneralSltWindow::onCard(const rt::Key& key, const rt::Key& type, int, int, KivChildItem& cell)
{
    if (GenCardCell::isTap(key, type)) clickGeneral(GenCardCell::generalOf(cell));
}

void GeneralSltWindow::clickGeneral(const rt::Ref<General>& general)
{
    if (toggle(general)) tellChange();
}

void GeneralSltWindow::setGenSelected(const rt::Ref<General>& general, bool selected)
{
    // Does not tell of the change, unlike clickGeneral. The copy matters because the argument may
    // be an element of selectVec_, which unticking erases.
    if (isSelected(general) != selected && std::ranges::count(showGenVec_, general)) toggle(rt::Ref(general));
}

// Says whether the selection has changed.
bool GeneralSltWindow::toggle(const rt::Ref<General>& general)
{
    // Unticking asks just whether his seat may change; ticking goes through the rules, then makes
    // room, then checks the number.
    if (isSelected(general)) {
        if (hasTeams() && !panel().isGenFtTeamPstChgEnable(panel().getGenTeamPst(general), true)) return false;
        unselect(general);
        return true;
    }
    if (!maySelect(general)) return false;
    const bool hasMadeRoom = makeRoomFor(*general);
    // He may still be refused after others were unticked for him, and that too is a change to be
    // told.
    if (!isSltGenNumLmtLegal(general, true)) return hasMadeRoom;
    selectVec_.push_back(general);
    refreshCard(general);
    return true;
}

// Takes its own reference: makeRoomFor passes the front of selectVec_, which the erase would
// overwrite.
void GeneralSltWindow::unselect(rt::Ref<General> general)
{
    std::erase(selectVec_, general);
    refreshCard(general);
}

bool GeneralSltWindow::maySelect(const rt::Ref<General>& general)
{
    // The caller's callback may close the picker or start another request. The copy keeps this one
    // alive meanwhile, and the comparison at the end discards an answer given for a request that
    // is no longer current.
    const auto param = param_;
    if (!param) return false;
    // The last limit added is asked first, and the first refusal ends the test, so at most one of
    // them shows a message or offers a rest.
    for (auto limit = param->extLmts.rbegin(); limit != param->extLmts.rend(); ++limit)
        if (!keeps(*limit, general)) return false;
    if (hasTeams() && !panel().isNextGenLegal(*general, true)) return false;
    return callerAllows(*param, general) && param == param_;
}

bool GeneralSltWindow::keeps(const GenExtLmt& limit, const rt::Ref<General>& general)
{
    if (limit.lmtType == GenExtLmt::MIN_XDL) {
        if (general->tl() >= limit.minXdlLmt) return true;
        showGenXZWindow(general, limit.minXdlLmt);
        return false;
    }
    if (limit.lmtType == GenExtLmt::SAME_ID_ONCE)
        return std::ranges::none_of(selectVec_, [&](auto& other) { return other->id() == general->id(); }) ||
               refuse("genSelt_justOne", "genName", general->name());

    if (limit.cityMinGenNumLmt <= 0) return true;
    const rt::Key area = general->area(), city = general->cityKey();
    // Those already ticked from his city count as gone, and the 1 below is himself. With 5 in the
    // city and 2 to stay behind, a third may leave, as 5 - 2 - 1 = 2, but a fourth may not, as 5 -
    // 3 - 1 = 1.
    const auto leaving = std::ranges::count_if(
        selectVec_, [&](auto& other) { return other->area() == area && other->cityKey() == city; });
    auto& cities = UCityList::instance();
    return cities.getCacheAreaCityGenNum(area, city) - leaving - 1 >= limit.cityMinGenNumLmt ||
           refuse("Gen_DesCityNoGen", "cityName", cities.getCityName(area, city));
}

// Says whether anybody was unticked for him.
bool GeneralSltWindow::makeRoomFor(const General& general)
{
    const auto before = selectVec_.size();
    // Comes first because replacing one of his kind may already free the place, and then nobody at
    // the head has to go. It loops over a copy, as unselect erases from selectVec_.
    if (param_->autoChgMod & GenSltStyle::AUTO_REPLACE_SAME_ID)
        for (const auto& other : Generals(selectVec_))
            if (other->id() == general.id()) unselect(other);
    if (param_->autoChgMod & GenSltStyle::AUTO_REMOVE_HEAD_IF_OUT_NUM)
        while (!selectVec_.empty() && std::ssize(selectVec_) >= param_->maxSltNum)
            unselect(selectVec_.front());
    return selectVec_.size() != before;
}

bool GeneralSltWindow::isSltGenNumLmtLegal(const rt::Ref<General>& general, bool msgIfNot) const
{
    if (!param_) return false;
    auto fighters = std::ssize(selectVec_) + 1;
    // Whoever holds the star seat is not counted as a fighter, whether he is ticked already or
    // would be seated there now. With 5 allowed and 5 ticked, none of them on that seat, a sixth
    // passes if he would take it: 6 - 1 = 5.
    if (hasTeams()) fighters -= isSelected(panel().starGen()) + panel().getNextGenTeamPst(*general).isStar();
    return fighters <= param_->maxSltNum || (msgIfNot && refuse("genSlt_maxGenNumLmt", "numLmt", param_->maxSltNum));
}

void GeneralSltWindow::tellChange()
{
    // The panels learn of the selection before the callback runs, so it finds them up to date.
    if (hasTeams()) panel().resetSelectVec(selectVec_);
    if (isMode(GenSltRequest::TYPE_TO_MINI_BATTLE)) SltToMiniBattle::instance().resetSelectVec(selectVec_);
    if (param_) rt::guarded(NAME, rt::Handler{param_->sltChangeFun});
}

// --- Many at once

void GeneralSltWindow::selectAll(bool isTicked)
{
    const Silence silence;
    selectVec_.clear();
    // Each general is tested against those ticked before him, so the limits hold for the growing
    // selection. No room is made here: once the number is reached, further fighters are passed
    // over. The change is told once, at the end.
    if (isTicked)
        for (const auto& general : Generals(showGenVec_))
            if (isSltGenNumLmtLegal(general) && maySelect(general)) selectVec_.push_back(general);
    refreshCards();
    tellChange();
}

void GeneralSltWindow::oneKeyToFight()
{
    const Silence silence;
    const int wanted = param_->oneKeyToFight;
    // Unticks from the last to the first, over a copy because each click changes selectVec_. The
    // test is repeated since a callback may have unticked somebody meanwhile.
    for (const auto& general : Generals(selectVec_.rbegin(), selectVec_.rend()))
        if (isSelected(general)) clickGeneral(general); // those on locked seats stay

    // Whoever is beaten goes only where nobody else is left to go.
    auto fighters = std::ssize(selectVec_);
    Generals shown = showGenVec_;
    // Stable, so the displayed order holds within the unbeaten and within the beaten.
    std::ranges::stable_partition(shown, [](auto& one) { return !isBeaten(*one); });
    for (auto general = shown.begin(); general != shown.end() && fighters < wanted; ++general) {
        // isSelected is asked after maySelect, whose callback may have ticked him; a click would
        // then untick him.
        if (!maySelect(*general) || isSelected(*general)) continue;
        clickGeneral(*general);
        // Adds 1 if he got a member's seat; a tick that was refused or led to the star seat does
        // not bring the goal nearer.
        fighters += panel().getGenTeamPst(*general).isMember();
    }

    if (!panel().isGenFtTeamPstChgEnable(TeamPst::star())) return;
    if (panel().starGen()) {
        // If just one fighter is wanted, one is enough; if three are wanted but one was found, the
        // leader joins him.
        if (fighters < std::min(wanted, 2)) sendLeaderIntoLine(); // nobody fights alone while another only leads
        return;
    }
    const auto leader = std::ranges::find_if(shown, [this](auto& one) { return one->kingSign() && !isSelected(one); });
    if (leader != shown.end()) clickGeneral(*leader);
}

void GeneralSltWindow::sendLeaderIntoLine()
{
    const auto param = param_;
    const auto leader = panel().starGen();
    const auto seat = panel().getNextGenTeamPst(*leader);
    // The ticks stay the same and just the seats change, yet the change is told because the
    // formation differs. Without a free seat the callback is not even asked.
    if (seat && callerAllows(*param, leader) && panel().tryExchangeMember(TeamPst::star(), seat)) tellChange();
}

// --- The formation

void GeneralSltWindow::forceSetSelectedFtTeamMembers(const FtMembers& members)
{
    if (!hasTeams()) return;
    // Ticks go first, then the seats, so that the given members meet an empty formation.
    selectAll(false);
    panel().clearAllMembers();
    panel().forceSetSelectedFtTeamMembers(members);
}

void GeneralSltWindow::lockStarGenPst(const std::string& tip)
{
    if (hasTeams()) panel().lockFtTeamPst(TeamPst::star(), tip);
}

int GeneralSltWindow::getFtTeamTotalPow() const
{
    if (hasTeams()) return panel().getFtTeamsTotalPow();
    int power = 0;
    for (const auto& general : selectVec_)
        power += general->getFightPower();
    return power;
}

FtMembers GeneralSltWindow::getSltFtTeamMembers() const
{
    return hasTeams() ? panel().getSltFtTeamMembers() : FtMembers();
}

} // namespace game
