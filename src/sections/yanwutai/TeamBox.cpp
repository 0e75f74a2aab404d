#include "sections/yanwutai/TeamBox.h"

#include "basic/language/Say.h"
#include "basic/usrdtsystem/UsrInfoList.h"
#include "basic/usrdtsystem/general/GPGeneral.h"
#include "sections/general/GeneralScreens.h"

namespace game {

using rt::Value;

FtMembers TeamBox::lineUpOf(const Value& team, const rt::Key& module)
{
    constexpr std::size_t leastSeats = 5;
    const auto viewOf = [&](const Value& record, const Value& genKey) -> rt::Ref<General> {
        if (!record.isRecord()) return nullptr;
        const rt::Key id = keyOf(record["id"]);
        if (rt::toInt(record["version"]) >= 1)
            return GPGeneral::resetGPGeneral(id, record, keyOf(genKey), module, team["asstObjs"]);
        const auto view = General::getObject(module);
        view->resetGeneral(id, record);
        return view;
    };
    const Value gids = team["gids"];
    FtMembers members{viewOf(team["master"], team["master"]["gid"])};
    const auto add = [&](int index) { members.push_back(viewOf(team["roleArr"][gids[index]], gids[index])); };

    for (const Value wave : team["scene"].items())
        for (int i = 0; i < gids.size(); ++i)
            for (const Value cell : wave.items())
                if (cell == i) add(i);
    for (int i = 0; team["scene"].isNothing() && i < gids.size(); ++i)
        add(i);
    members.resize(std::max(members.size(), leastSeats));
    return members;
}

Value TeamBox::createParam(const FtMembers& roleArr, std::string_view uid)
{
    const Value seats = rt::array();
    for (const auto& member : roleArr)
        seats.push(member ? Value(member) : Value(nullptr));
    return rt::record({{"roleArr", seats}, {"uid", uid}});
}

bool TeamBox::isOwn() const { return sectionSwitch()["uid"] == UserData::uid(); }

std::string TeamBox::nickName() const
{
    return UsrInfoList::instance().getUsrInfo(name(), textOrEmpty(sectionSwitch()["uid"]))->nickName();
}

void TeamBox::addTeam(Sheet& sheet)
{
    FtMembers members;
    for (const Value seat : sectionSwitch()["roleArr"].items())
        members.push_back(seat.as<General>());
    const auto team = sheet.add(FtTeams::borrow());
    team->resetFtTeam(FtTeams::createMultiTeamsFromFtMembers(members), rt::handler(this, &TeamBox::onMember), {},
                      sheet.width() - 2 * UiBaseConfig::leftGap3());
    sheet.centre(*team);
}

Value TeamBox::closeButton() const { return button(QmBtnPm::COLOR_GREEN, say("ywt_ranTeam_close"), "close"); }

void TeamBox::onMember(const rt::Ref<General>& member, int shown) const
{
    if (!member || shown != FtTeams::TIP) return;
    Sections::show(
        GeneralQiQieSkillBox::NAME, name(),
        GeneralQiQieSkillBox::createParam({.asstGeneral = member, .headType = 0, .isShowOnlyActiveSkill = true}));
}

} // namespace game
