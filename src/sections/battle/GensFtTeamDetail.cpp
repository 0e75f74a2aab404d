#include "sections/battle/GensFtTeamDetail.h"

#include "basic/component/button/QmBtnPm.h"
#include "basic/component/ftTeam/GenTeam.h"
#include "basic/component/window/DownPubWin.h"
#include "core/Sections.h"

namespace game {

namespace {

constexpr const char* seats[]{"starGen", "mem0", "mem1", "mem2", "mem3"};

void close() { Sections::clearSection(GensFtTeamDetail::NAME, true); }

} // namespace

rt::Value GensFtTeamDetail::createFtTeamJustShow(Gen starGen, Gen mem0, Gen mem1, Gen mem2, Gen mem3,
                                                 const std::string& title)
{
    const rt::Value param = rt::record({{"type", TYPE_JUST_SHOW}, {"title", title}});
    for (const char* const* seat = seats; const auto& general : {starGen, mem0, mem1, mem2, mem3})
        if (const char* name = *seat++; general) param.set(name, general);
    return param;
}

void GensFtTeamDetail::runCurModFun()
{
    FtMembers shown;
    for (const char* seat : seats)
        shown.push_back(sectionSwitch()[seat].as<General>());
    while (shown.size() > 1 && !shown.back())
        shown.pop_back();

    const auto team = keep(GenTeam::borrow());
    team->resetData("", UiBaseConfig::downPubWin_Width() - UiBaseConfig::verSpace1());
    team->setReadyArr(shown);
    team->showBloodMax(true);
    team->setX(UiBaseConfig::verSpace1() / 2);
    const auto first = std::ranges::find_if(shown, [](Gen general) { return bool(general); });
    if (first != shown.end()) team->setSltGen(shown.size() > 1 && shown[1] ? shown[1] : *first);

    const auto content = rt::make<rt::Sprite>();
    content->addChild(team);
    keep(DownPubWin::borrow())
        ->open(*topSprite(), {.title = rules::textOrEmpty(sectionSwitch()["title"]),
                              .close = rt::handler(&close),
                              .content = content,
                              .buttons = QmBtnPm::getAtsBtns(QmBtnPm::BTN_SURE()),
                              .click = rt::handler(&close)});
}

} // namespace game
