/*
 * Fills and empties the posts of one city and arranges its garrison for battle. A tap on a post
 * runs through businessClickFun() to either a dismissal question or a picker of candidates, and an
 * appointment or dismissal leaves through send(), which chooses the command by the kind of post.
 * The question and the picker answer later and without naming the post, so post_ has to hold it
 * from the tap until then. The battle array has a path of its own, from the garrison through a
 * second picker to its own command. No step changes the city here; each ends in a command.
 */
#include "sections/city/CityOfficials.h"

#include "basic/language/Say.h"
#include "basic/net/command/CityCommands.h"
#include "basic/net/command/Send.h"
#include "basic/usrdtsystem/GModuleOpen.h"
#include "basic/usrdtsystem/UGenList.h"
#include "core/Sections.h"
#include "sections/general/slt/GenSltWindow.h"
#include "sections/general/slt/GeneralSltWindow.h"
#include "sections/message/MsgBox.h"
#include "sections/worldmap/GoFight.h"

namespace game {

namespace {

constexpr auto screen = "CityMainDetailWindow";

// One post: how to read its holder, what to say about it and how to fill it. A row without a
// setter goes through the general command in send().
struct Office
{
    rt::Ref<General> (CitySec::*holder)() const;
    const char *dismissal, *nobody;
    const char* module = nullptr; // that has to be open. The tables know the two by each other's names.
    void (*setInSharedWorld)(const rt::Key& cityKey, const rt::Key& genKey) = nullptr;
};
// Indexed directly by rules::Post, so the rows have to stand in the order of its values. The first
// two rows also need their places because send() computes secType from the index.
constexpr Office offices[]{
    {&CitySec::getBizSec, "cityMainDetal_ISShangyeweiren", "cityMainDetal_NoGenSelect_Shangye", "cityRenMingNongYe"},
    {&CitySec::getAgricSec, "cityMainDetal_ISnongyeweiren", "cityMainDetal_NoGenSelect_Nongye", "cityRenMingShangYe"},
    {&CitySec::getMedicGen, "cityMainDetal_ISmedicweiren", "cityMainDetal_NoGenSelect_Yishi", nullptr,
     &DoPvpAction::setMedicGen},
    {&CitySec::getStarGen, "cityMainDetal_ISstarweiren", "cityMainDetal_NoGenSelect_Jiangxing", nullptr,
     &DoPvpAction::setStarGen},
    {&CitySec::getAdviserGen, "cityMainDetal_ISadviserweiren", "cityMainDetal_NoGenSelect_Junshi", nullptr,
     &DoPvpAction::setAdviserGen},
};

} // namespace

// --- Posts

rt::Ref<General> CityOfficials::holderOf(rules::Post post) const { return (city_->citySec().*offices[post].holder)(); }

void CityOfficials::businessClickFun(rules::Post post)
{
    // Only the first two posts name a module; the others skip the check and go straight on.
    const char* module = offices[post].module;
    if (!module || GModuleOpen::instance().isModuleOpened(module, true)) clickToAddOrRemoveGeneral(post);
}

// A post that is held can only be emptied here. To replace its general the player dismisses the
// old one first and, once the city shows the post as free, taps the slot again.
void CityOfficials::clickToAddOrRemoveGeneral(rules::Post post)
{
    post_ = post;
    if (holderOf(post))
        return MsgBox::ask(screen, {.text = say(offices[post].dismissal),
                                    .confirm = {rt::handler(this, &CityOfficials::removeGeneralCommand)}});
    const Generals fit = candidates();
    // The picker is never opened without a candidate; the player gets the message of that post
    // instead.
    if (fit.empty()) return MsgBox::addMsg(say(offices[post].nobody), screen);
    Sections::show(GenSltWindow::NAME, screen,
                   GenSltWindow::createParam({.topText = say("cityMainDetal_chooseGen"),
                                              .confirmText = say("cityMainDetal_noChoose"),
                                              .genVec = fit,
                                              .selectLmt = 1,
                                              .confirmFun = rt::handler(this, &CityOfficials::genConfirmFun),
                                              .cancelFun = rt::handler(&genCancelFun),
                                              .changeFun = rt::handler(&genChangeFun)}));
}

// Reads post_, so it must run after the tap has set it. The result is limited to generals of this
// city.
CityOfficials::Generals CityOfficials::candidates() const
{
    const auto isFit = [this](const rt::Key&, const std::string&, const rt::Key&, const rt::Value& record) {
        return rules::isFitFor(clientTables(), post_, record);
    };
    // The presence of a setter also decides where to search: posts with one look among the
    // generals of the shared world, the other two among those of the player's own.
    return UGenList::instance().getGenVecMatchTerm(
        screen, GenSltTerm::getMultiTerm(offices[post_].setInSharedWorld ? GenSltTerm::getPvpUsrKingdom()
                                                                         : GenSltTerm::getPveUsrKingdom(),
                                         GenSltTerm::getCityTerm(city_->cityKey()), GenSltTerm::getExtSltCallFun(isFit),
                                         GenSltTerm::getSortTerm(GenSltTerm::SORT_TYPE_NORMAL)));
}

void CityOfficials::genChangeFun(const Generals& selection)
{
    GenSltWindow::instance().resetDownText(
        selection.empty() ? say("cityMainDetal_noSelectGen")
                          : say("cityMainDetal_xuanlewujaing", rt::record({{"genName", selection[0]->name()}})));
}

// The result tells the picker whether to close itself. Both ways out give false, because the
// picker is either hidden already or meant to stay.
bool CityOfficials::genConfirmFun(const Generals& selection)
{
    if (!selection.empty()) {
        send(selection[0]->genKey());
        return genCancelFun();
    }
    // Confirming with nobody chosen sends nothing. The picker stays open behind this question and
    // closes only when the player agrees, so declining leads back to the choice.
    MsgBox::ask(screen, {.text = say("cityMainDetal_Noweiren_sureClose"),
                         .confirm = {rt::handler(this, [] { genCancelFun(); })}});
    return false;
}

bool CityOfficials::genCancelFun()
{
    Sections::hide(GenSltWindow::NAME, screen);
    return false; // it is closed already
}

void CityOfficials::send(const rt::Key& genKey) const
{
    // An empty key goes to the setter as it is; for these posts a dismissal has no command of its
    // own.
    if (const auto set = offices[post_].setInSharedWorld) return set(city_->cityKey(), genKey);
    // A dismissal sends type 0 with a falsy genKey, an appointment type 1 with the key. secType
    // counts the opposite way to the posts: post 0 sends 1 and post 1 sends 0.
    sendHome(NetCCmdType::CITY_APPOINT_DISMISS, {{"cityKey", city_->cityKey()},
                                                 {"type", genKey ? 1 : 0},
                                                 {"secType", 1 - post_},
                                                 {"genKey", rt::Value(genKey).orFalsy({})}});
}

// --- The battle array

void CityOfficials::setFightScene()
{
    const Generals garrison = city_->getGenList();
    if (garrison.empty()) return;
    const rt::Value request = GeneralSltWindow::createReadyToFightParam(
        {.genVec = garrison,
         .maxSltNum = 1000,
         .upTxt = say("city_setFightScene_tip"),
         .downTxt = say("city_setFightScene"),
         .confirmClickFun = rt::handler(this, &CityOfficials::genConfirmFunScene),
         .cancelClickFun = rt::handler(&GeneralSltWindow::close),
         .extLmts = {GenExtLmt::getMinXdlLmt(0), GenExtLmt::getCityMinGenLmt(0)},
         .teamNum = rules::defendingTeamLimit(city_->cityObj())});
    // The lines below work on the picker's single instance, so they may run only when it has
    // really opened.
    if (!Sections::show(GeneralSltWindow::NAME, screen, request)) return;

    auto& picker = GeneralSltWindow::instance();
    const rt::Value saved = city_->cityObj()["sceneObj"];
    // A star general without a saved array still presets the picker, with no roles, the one
    // default team and his key. With neither of the two, the picker keeps the state it opened
    // with.
    if (const auto star = holderOf(rules::POST_STAR); star || saved.truthy()) {
        const rt::Value oneEmptyTeam = rt::array();
        oneEmptyTeam.push(rt::array({-2, -1, -1, -2, -1, -2, -2, -1}));
        picker.forceSetSelectedFtTeamMembers(GoFight::getTeamArr(saved["rolesArr"].orElse(rt::array()),
                                                                 saved["scene"].orElse(oneEmptyTeam),
                                                                 star ? star->genKey() : rt::Key(), garrison));
    }
    picker.lockStarGenPst(say("GenTeam_NoChangeStra"));
}

void CityOfficials::genConfirmFunScene() const
{
    // The teams are read from the picker, so this has to come before close().
    const rt::Value array = GoFight::getGoFightPar(GeneralSltWindow::instance().getSltFtTeamMembers());
    DoCityAction::setCityFightScene(city_->area(), city_->cityKey(), array["roleArr"], array["scene"]);
    GeneralSltWindow::close();
}

} // namespace game
