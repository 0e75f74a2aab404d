// The base of the boxes that show another player's team under his name. A second tap on a member shows his skills.
#pragma once

#include "basic/component/ftTeam/FtTeams.h"
#include "sections/message/SheetBox.h"

namespace game {

class TeamBox : public SheetBox
{
public:
    // From the server's {master, gids, roleArr, scene, asstObjs}: the leader or none, then the members; five at least.
    static FtMembers lineUpOf(const rt::Value& team, const rt::Key& module);
    static rt::Value createParam(const FtMembers& roleArr, std::string_view uid);

protected:
    explicit TeamBox(const rt::Key& name) : SheetBox(name, SHOWS_WEALTH) {}

    bool isOwn() const;
    std::string nickName() const;
    void addTeam(Sheet& sheet);
    rt::Value closeButton() const;

private:
    void onMember(const rt::Ref<General>& member, int shown) const;
};

} // namespace game
