// One side of the battlefield: a fighter on each place that its record fills.
#pragma once

#include "basic/usrdtsystem/rules/records/SideRecord.h"
#include "sections/fightshowA/role/Fighter.h"

namespace game {

using Fighters = std::vector<rt::Ref<Fighter>>;

class FighterTeam final : public rt::Counted
{
public:
    using Vec3 = rt::scene::Vec3;
    static constexpr auto teamPosArr = Fighter::teamPosArr; // in the order of the line

    // --- Where the two sides stand on the present battlefield
    enum Flag
    {
        SELF,
        OTHER
    };
    struct Side
    {
        std::array<Vec3, 8> points; // by position
        Vec3 centre;
        double angle;
    };
    static const Side& side(int flag);
    static void layOut(const rt::Value& sceneData);

    ~FighterTeam() override { dispose(); }
    void setData(const rt::Value& team, const rt::Value& start, const rt::Ref<rt::scene::Container>& parent, int flag);
    void refreshData(const rt::Value& team, const rt::Value& start); // builds anew where another member stands
    void updateData(const rt::Value& team, const rt::Value& start);  // the same, and shows how each is now
    void addObject(int pos, int index);
    void remObject(int pos);
    void dispose();
    int releaseTime = 0; // seconds for which the models stay cached

    const std::string& teamId() const { return teamId_; }
    int teamFlag() const { return teamFlag_; }
    const Vec3& getCenPos() const { return side(teamFlag_).centre; }

    rt::Ref<Fighter> getObjectByFlag(int pos) const;
    rt::Ref<Fighter> getObjectByGid(const rt::Key& genId) const;
    Fighters getAllObject() const { return getExistFigher(true); }
    Fighters getExistFigher(bool withDead = false) const; // by position

    template <class Work>
    void each(const Work& work) const // which may end the team
    {
        for (const auto& role : std::array(allObject_))
            if (role) work(*role);
    }

    void swapPos(int pos, int other, bool reset = false);
    void takePlaces(const rt::Value& members); // the one for each position
    void resetAllPos() const;
    void update() const;
    void setWin() const;
    void hideDie() const;
    void hideAll() const;

private:
    bool checkDataAndRole() const;
    void file(int pos, const rt::Ref<Fighter>& role);

    std::string teamId_;
    int teamFlag_ = SELF;
    rules::SideRecord teamData_, startTeamData_;
    rt::Ref<rt::scene::Container> scParCtn_;
    std::array<rt::Ref<Fighter>, 8> allObject_;
};

} // namespace game
