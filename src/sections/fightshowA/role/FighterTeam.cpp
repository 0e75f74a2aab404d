#include "sections/fightshowA/role/FighterTeam.h"

#include "sections/fightshowA/FightShowUi.h"
#include "sections/fightshowA/error/FightErrorDo.h"
#include "sections/fightshowA/role/Cityer.h"

namespace game {

namespace {

using rt::Value;
using Side = FighterTeam::Side;

// Without a word of the battlefield: four rows side by side, each with a place behind and one in front.
struct UsualSide
{
    const char *points, *angleField;
    double angle, mirror, back, front;
};
constexpr UsualSide usualSides[] = {{"selfPos", "selfAngle", -90, 1, -100, 160},
                                    {"otherPos", "otherAngle", 90, -1, 1460, 1200}};
constexpr double rows[] = {-220, -80, 80, 220};
constexpr double winnersAngle = 85;

Side sideOf(const Value& scene, const UsualSide& usual)
{
    Side side{{}, {}, rt::toNumber(scene[usual.angleField].orElse(usual.angle))};
    const auto given = scene[usual.points];
    for (std::size_t pos = 0; pos < side.points.size(); ++pos)
        side.points[pos] =
            field::pointOr(given[0], {usual.mirror * rows[pos / 2], 0, pos % 2 ? usual.front : usual.back});
    for (int i = 0; const int pos : FighterTeam::teamPosArr) {
        auto& point = side.points[std::size_t(pos)];
        point = field::pointOr(given[i++], point);
        side.centre += point * 0.25;
    }
    return side;
}

struct Sides
{
    Side all[2] = {sideOf({}, usualSides[0]), sideOf({}, usualSides[1])};
};

rt::Ref<Fighter> roleFor(const rules::FighterRecord& member)
{
    if (member.isCity()) return rt::make<Cityer>();
    if (member.hasWarHorse()) return rt::make<Horseman>();
    return rt::make<Fighter>();
}

bool isPosition(int pos) { return pos >= 0 && pos < 8; }

} // namespace

const Side& FighterTeam::side(int flag) { return rt::singleton<Sides>().all[flag]; }

void FighterTeam::layOut(const Value& sceneData)
{
    for (const int flag : {SELF, OTHER})
        rt::singleton<Sides>().all[flag] = sideOf(sceneData, usualSides[flag]);
}

// --- Its fighters

void FighterTeam::setData(const Value& team, const Value& start, const rt::Ref<rt::scene::Container>& parent, int flag)
{
    scParCtn_ = parent;
    teamFlag_ = flag;
    refreshData(team, start);
}

void FighterTeam::refreshData(const Value& team, const Value& start)
{
    teamData_ = team;
    startTeamData_ = start;
    teamId_ = teamData_.uid();
    const auto table = teamData_.placesWithFallen();
    for (int pos = 0; pos < table.size() && isPosition(pos); ++pos) {
        const int index = rt::toInt(table[pos]);
        if (const auto role = getObjectByFlag(pos); role && role->index == index) continue;
        remObject(pos);
        if (teamData_.member(index).truthy()) addObject(pos, index);
    }
}

void FighterTeam::addObject(int pos, int index)
{
    const auto& stage = FightShowUi::instance();
    const auto member = teamData_.member(index);
    const auto& point = side(teamFlag_).points.at(std::size_t(pos));
    remObject(pos);

    const auto role = roleFor(member);
    file(pos, role);
    role->SetParentContain(scParCtn_);
    role->setUseShadow(Fighter::SHADOW_PLANE);
    role->index = role->atkIndex = index;
    role->wuId = member.general();
    role->startAngle = side(teamFlag_).angle;
    role->startVec = point;
    role->PlayAction(role->action(), {.angle = role->startAngle});
    role->goHome();
    role->setData(member, startTeamData_.member(index));
    role->soundVolChange = stage.soundVolChange;
    if (role->isMyFighter() && member.hasWarHorse()) role->horseType = 1;
    if (!stage.showBing) return;
    role->widththSc = stage.extendBingSc;
    role->showBing();
    role->bingUpdate = role->isMyFighter();
}

void FighterTeam::file(int pos, const rt::Ref<Fighter>& role)
{
    allObject_.at(std::size_t(pos)) = role;
    if (!role) return;
    role->pos = pos;
    role->id = rt::textOf(teamId_, "_", pos);
}

void FighterTeam::remObject(int pos)
{
    if (const auto role = getObjectByFlag(pos)) {
        file(pos, nullptr);
        role->Release(0);
    }
}

void FighterTeam::updateData(const Value& team, const Value& start)
{
    teamData_ = team;
    startTeamData_ = start;
    if (!checkDataAndRole()) refreshData(team, start); // the list that brought them may have been passed over
    if (!checkDataAndRole()) return FightErrorDo::fightDataError();
    each([&](Fighter& role) {
        if (teamData_.member(role.index).truthy())
            role.updateData(teamData_.member(role.index), startTeamData_.member(role.index));
    });
}

bool FighterTeam::checkDataAndRole() const
{
    const auto members = teamData_.members();
    return members.size() == 0 || std::ranges::all_of(allObject_, [&](const auto& role) {
               return !role ||
                      (members[role->index].truthy() && teamData_.placesWithFallen()[role->pos] == role->index);
           });
}

void FighterTeam::dispose()
{
    for (const auto& role : std::exchange(allObject_, {}))
        if (role) role->Release(releaseTime);
    teamData_ = startTeamData_ = {};
}

// --- Finding them

rt::Ref<Fighter> FighterTeam::getObjectByFlag(int pos) const
{
    return isPosition(pos) ? allObject_[std::size_t(pos)] : nullptr;
}

rt::Ref<Fighter> FighterTeam::getObjectByGid(const rt::Key& genId) const
{
    for (const auto& role : allObject_)
        if (role && role->curGeneral() && role->curGeneral()->id() == genId) return role;
    return {};
}

Fighters FighterTeam::getExistFigher(bool withDead) const
{
    Fighters found;
    std::ranges::copy_if(allObject_, std::back_inserter(found),
                         [&](const auto& role) { return role && (withDead || role->life); });
    return found;
}

// --- All of them

void FighterTeam::swapPos(int pos, int other, bool reset)
{
    const auto moved = getObjectByFlag(pos), displaced = getObjectByFlag(other);
    if (!moved || !isPosition(other)) return;
    if (displaced)
        std::swap(moved->startVec, displaced->startVec);
    else
        moved->startVec = side(teamFlag_).points[std::size_t(other)];
    file(pos, displaced);
    file(other, moved);
    for (const auto& role : {displaced, moved})
        if (role && reset) role->goHome();
}

// Of a change of places only the client that has asked for it hears before the turn.
void FighterTeam::takePlaces(const Value& members)
{
    for (const int pos : teamPosArr)
        each([&](const Fighter& role) {
            if (role.pos != pos && members[pos] == role.index) swapPos(role.pos, pos, true);
        });
}

void FighterTeam::resetAllPos() const
{
    each([](Fighter& role) {
        role.goHome();
        role.PlayAction(role.realAction(), {.angle = role.startAngle});
    });
}

void FighterTeam::update() const
{
    each([](Fighter& role) {
        role.isUpdate = false;
        role.Update();
    });
}

void FighterTeam::setWin() const
{
    each([&](Fighter& role) {
        role.setBarState(FighterBar::HIDDEN);
        if (!role.life) return;
        role.hideAllState();
        role.PlayAction("win", {.angle = teamFlag_ == SELF ? winnersAngle : world::notGiven,
                                .times = 0,
                                .endFrame = role.GetActionFrameLength("win") - 2,
                                .effect = teamFlag_ == SELF});
    });
}

void FighterTeam::hideDie() const
{
    each([](Fighter& role) {
        if (!role.life) role.setVisible(false);
    });
}

void FighterTeam::hideAll() const
{
    each([](Fighter& role) {
        role.setVisible(false);
        role.hideBing();
    });
}

} // namespace game
