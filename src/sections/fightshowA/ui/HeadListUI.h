// The player's four generals on either side of the drum. A tap on a head lets him choose a skill and shows on the stage
// what it would do; a head that is dragged onto another changes their places.
#pragma once

#include "sections/fightshowA/Appointment.h"
#include "sections/fightshowA/role/FighterTeam.h"
#include "sections/fightshowA/ui/item/FightGenIcon.h"

namespace game {

class HeadListUI final : public rt::Counted
{
public:
    static constexpr auto NAME = "HeadListUI";
    static constexpr int MAXGENICON = 4;
    static HeadListUI& instance() { return rt::singleton<HeadListUI>(); }

    // The gap is the drum's place; the heads stand within its height.
    void init(const rt::Ref<rt::Sprite>& contain, const rt::Rect& gap, const rt::Handler<void()>& clicked);
    void dispose();
    void refreshGenIconList();
    void refreshJineng(const rt::Value& suggestions); // {wuPos, skillObj: {id}}

    void setMouseClickEnabled(bool isEnabled);
    void close(); // the lists of skills, and what they have put up
    bool isAutoBtnEnabled() const { return heads_.empty() || !heads_.back()->isOpen(); }
    int getNowCostExceptNow(const rt::Key& wuId) const;                  // the points that the others leave him
    std::optional<rt::Rect> getHeadRect(const std::string& genId) const; // while his list is open

    // --- Marks of the replay, by position
    void showAttackAni(int pos) const;
    void hideAttackAni(int pos) const;
    void showDefendAni(int lifeChange, int pos) const;
    void showDeathAni(int pos) const;
    void showJinnegAni() const;

private:
    friend HeadListUI& rt::singleton<HeadListUI>();
    HeadListUI() = default;

    void makeHeads();
    void listen(bool isOn);
    FightGenIcon* headAt(int pos) const;
    void refreshHead(std::size_t slot) const;
    void refreshDotAnchor() const;
    void onStateChange(const rt::Key& notice, const rt::Value& fighter) const;

    void onClick(std::size_t slot, FightGenIcon::Click click);
    void describe(Fighter& fighter) const;
    static void preview(Fighter& fighter);
    void endPreview();

    void beginDrag(std::size_t slot);
    void followPointer();
    void drop();
    int slotUnderDragged() const;

    std::vector<rt::Borrowed<FightGenIcon>> heads_;
    std::array<rt::Ref<Fighter>, MAXGENICON> slots_;
    rt::Ref<rt::Sprite> contain_;
    rt::Handler<void()> clicked_;
    rt::Ref<Fighter> previewed_; // what his skill will do is shown

    struct Drag
    {
        std::size_t slot;
        rt::Point pointer, head; // where they began
    };
    std::optional<Drag> drag_;
    Appointment dragging_{NAME};
};

} // namespace game
