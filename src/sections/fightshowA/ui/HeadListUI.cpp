/*
 * Shows the player's heads beside the drum and turns taps and drags on them into a preview or a
 * wish to change places. A head's index in heads_ is also its fighter's index in slots_, and the
 * handlers rely on it. A tap goes to onClick, which puts up the text and the expected effect of a
 * skill; previewed_ marks them as shown until endPreview clears them. A drag runs from beginDrag
 * through followPointer, frame by frame, to drop, and exists as long as drag_ has a value. The
 * drop only asks FightShowUi for the change and leaves slots_ alone.
 */
#include "sections/fightshowA/ui/HeadListUI.h"

#include "basic/language/Say.h"
#include "basic/usrdtsystem/gcondt/ConGenSkillBase.h"
#include "runtime/app/Input.h"
#include "sections/fightshowA/FightShowUi.h"
#include "sections/fightshowA/data/FightData.h"
#include "sections/fightshowA/face/FightShowAInterface.h"
#include "sections/fightshowA/server/ServerFight.h"
#include "sections/fightshowA/ui/FightUI.h"
#include "sections/fightshowA/ui/SkillPoints.h"

namespace game {

namespace {

using rt::Value;
using Face = FightShowAInterface;

constexpr double emptyAlpha = 0.6, coveredAlpha = 0.5;

// Adding a child again puts it last in its parent's list, so it is drawn over the others. The
// order in heads_ does not change.
void toFront(FightGenIcon& head) { head.parent()->addChild(rt::Ref(&head)); }

} // namespace

void HeadListUI::init(const rt::Ref<rt::Sprite>& contain, const rt::Rect& gap, const rt::Handler<void()>& clicked)
{
    contain_ = contain;
    clicked_ = clicked;
    // contain_ must be set by now, as makeHeads adds the heads to it. Later calls keep the heads
    // and only place and fill them again, so another contain needs a dispose first.
    if (heads_.empty()) makeHeads();
    drag_.reset();
    // Cleared before filling, so that a place whose fighter is gone counts as empty.
    slots_ = {};
    for (const auto& fighter : FightShowUi::instance().getExistFigherByTeam(FightData::myTeamIndex(), true))
        slots_[std::size_t(fighter->posIndex())] = fighter;

    const double width = heads_[0]->width(), pitch = width + UiBaseConfig::leftGap4();
    const double total = std::trunc(heads_[0]->height() + width * 36 / 117 * 0.5);
    for (int slot = 0; const auto& head : heads_) {
        // Slots 0 and 1 stand left of the gap, 2 and 3 right of it. With a pitch of 100, slot 0
        // begins 200 before the gap, slot 1 begins 100 before it, and slot 3 stands 100 beyond
        // slot 2. Of the spare height 55 per cent goes above the heads: a gap of 200 and a total
        // of 100 give 55.
        head->moveTo(slot < 2 ? gap.x - (2 - slot) * pitch
                              : gap.right() + UiBaseConfig::leftGap4() + (slot - 2) * pitch,
                     gap.y + (gap.height - total) * 0.55);
        ++slot;
    }
    refreshGenIconList();
}

void HeadListUI::makeHeads()
{
    for (std::size_t slot = 0; slot < MAXGENICON; ++slot) {
        auto& head = heads_.emplace_back(FightGenIcon::borrow());
        // Both handlers keep the slot number, not the head, so heads_ must not be reordered after
        // this.
        head->clicked = rt::handler(this, [this, slot](FightGenIcon::Click click) { onClick(slot, click); });
        head->touchCallbackFun = rt::handler(this, [this, slot] { beginDrag(slot); });
        contain_->addChild(head.ref());
    }
    listen(true);
}

// Adding and removing share one body because the handlers are built anew on each call: a removal
// has to name the same object and method as the adding did.
void HeadListUI::listen(bool isOn)
{
    auto& input = rt::Input::instance();
    const rt::EventHandler released = rt::handler(this, &HeadListUI::drop);
    for (const auto& event : {rt::Input::mouseUp, rt::Input::touchEnd, rt::Input::leave})
        isOn ? void(input.addEventListener(event, released)) : void(input.removeEventListener(event, released));
    const Notice::Listener changed = rt::handler(this, &HeadListUI::onStateChange);
    isOn ? Notice::addEventListener(NAME, Fighter::FIGHTERSTATECHANGE, changed)
         : Notice::removeEventListener(NAME, Fighter::FIGHTERSTATECHANGE, changed);
}

void HeadListUI::dispose()
{
    // The listeners were added together with the heads, so without heads there is nothing to
    // remove.
    if (!heads_.empty()) listen(false);
    endPreview();
    heads_.clear();
    slots_ = {};
    drag_.reset();
    dragging_.cancel();
    contain_ = nullptr;
}

// --- What the heads show

void HeadListUI::refreshGenIconList()
{
    for (std::size_t slot = 0; slot < heads_.size(); ++slot)
        refreshHead(slot);
    refreshDotAnchor();
}

void HeadListUI::refreshHead(std::size_t slot) const
{
    auto& head = *heads_[slot];
    const auto& fighter = slots_[slot];
    // An empty place has no general to name it and is reset with its slot number instead.
    head.resetFightGenIcon(fighter, fighter ? fighter->genId() : rt::toText(slot));
    head.setAlpha(fighter ? 1 : emptyAlpha);
    head.setGray(fighter && !fighter->life);
    if (!head.isAlive()) head.showAni(false);
    // The number of attack is shown only where the player chooses by hand and the fighter lives.
    // atkIndex counts from 0, hence the 1. In the other cases both the number and the skill mark
    // are taken away.
    if (head.isAlive() && !FightUI::isAutoChosen() && FightData::isMyControlBattle())
        return head.setOrder(fighter->atkIndex + 1);
    head.unsetOrder();
    head.unsetSkill();
}

void HeadListUI::refreshDotAnchor() const
{
    if (heads_.empty()) return;
    auto& points = JinengPointsUI::instance();
    points.pianyiY = heads_[0]->getY();
    // The empty rectangle is the default, kept when no list is open. Otherwise the first open head
    // sets the place; onClick closes the others, so after a tap it is the tapped one.
    points.standAbove({});
    for (const auto& head : heads_) {
        if (!head->isOpen()) continue;
        head->refreshDotState(getNowCostExceptNow(head->nowFighter()->wuId));
        return points.standAbove(head->listBox());
    }
}

void HeadListUI::refreshJineng(const Value& suggestions)
{
    // A suggestion for a position without one of these heads is skipped. The heads are redrawn
    // once, after all skills are set.
    for (const auto& suggestion : suggestions.items())
        if (const auto* head = headAt(rt::toInt(suggestion["wuPos"])))
            head->nowFighter()->setSkillId(keyOf(suggestion["skillObj"]["id"]));
    if (suggestions.size() > 0) refreshGenIconList();
}

void HeadListUI::setMouseClickEnabled(bool isEnabled)
{
    if (!isEnabled || !FightData::isMyControl()) close(); // the server has moved for him
    for (const auto& head : heads_)
        head->clickEnabled = isEnabled;
    refreshGenIconList();
}

void HeadListUI::close()
{
    for (const auto& head : heads_)
        head->close();
    endPreview();
    refreshDotAnchor();
}

int HeadListUI::getNowCostExceptNow(const rt::Key& wuId) const
{
    // With 6 points and other fighters costing 2 and 3, 1 is left; if the others cost 8 the answer
    // is 0, not -2. Before the heads are made the count starts from 0.
    int left = heads_.empty() ? 0 : FightData::myDot();
    for (const auto& fighter : slots_)
        if (fighter && fighter->wuId != wuId) left -= fighter->getJiCostDot();
    return std::max(left, 0);
}

std::optional<rt::Rect> HeadListUI::getHeadRect(const std::string& genId) const
{
    // The rectangle is a square: the head's width also serves as its height, and getY shifts it
    // down within the icon.
    for (const auto& head : heads_)
        if (head->isAlive() && head->isOpen() && head->nowFighter()->genId() == genId)
            return {{head->x(), head->y() + head->getY(), head->width(), head->width()}};
    return {};
}

// --- Marks of the replay

FightGenIcon* HeadListUI::headAt(int pos) const
{
    // The search covers the player's own heads only, so the replay marks below pass over a
    // position that none of them holds.
    for (const auto& head : heads_)
        if (head->nowFighter() && head->nowFighter()->pos == pos) return &*head;
    return nullptr;
}

void HeadListUI::showAttackAni(int pos) const
{
    if (auto* head = headAt(pos)) {
        head->showAni(true, FightData::turn() == FightData::myTeamIndex());
        toFront(*head);
    }
}

void HeadListUI::hideAttackAni(int pos) const
{
    if (auto* head = headAt(pos)) head->showAni(false);
}

void HeadListUI::showDefendAni(int lifeChange, int pos) const
{
    // Healing or no change, that is 0 or more, does not shake the head.
    if (auto* head = headAt(pos); head && lifeChange < 0) {
        head->showShake();
        toFront(*head);
    }
}

void HeadListUI::showDeathAni(int pos) const
{
    // refreshHead goes by slot, so the slot is found through the fighter that the head and slots_
    // share. It then draws him gray, if his life is 0.
    if (const auto* head = headAt(pos))
        refreshHead(std::size_t(std::ranges::find(slots_, head->nowFighter()) - slots_.begin()));
}

void HeadListUI::showJinnegAni() const
{
    for (const auto& head : heads_)
        if (head->isAlive()) head->showJinengAni();
}

void HeadListUI::onStateChange(const rt::Key&, const Value& fighter) const
{
    for (const auto& head : heads_)
        if (head->nowFighter() == fighter.as<Fighter>()) head->showStateAni();
}

// --- Choosing

void HeadListUI::onClick(std::size_t slot, FightGenIcon::Click click)
{
    if (!FightData::isMyControl()) return close();
    for (std::size_t other = 0; other < heads_.size(); ++other)
        if (other != slot) heads_[other]->close();
    // The former preview is cleared before a new one is made, since previewed_ holds one fighter
    // only.
    endPreview();
    if (heads_[slot]->isAlive() && click == FightGenIcon::SELECT) {
        previewed_ = slots_[slot];
        describe(*previewed_);
        preview(*previewed_);
        Face::showSelected(FightData::myTeamIndex(), previewed_->pos, true);
    }
    toFront(*heads_[slot]);
    clicked_();
    // This comes last, when the lists that had to close are closed and the skill may have changed.
    refreshDotAnchor();
}

void HeadListUI::describe(Fighter& fighter) const
{
    const auto skillId = fighter.selectedSkillId();
    const auto key = rt::textOf("jnjj_", skillId);
    // A skill without a text of its own gets no description; the preview on the stage still
    // follows.
    if (!Languages::isLanguageExist(key)) return;
    auto text = rt::replaceFirst(say(key), "[dx]", say("fd_df"));
    text = rt::replaceFirst(text, "[skName]", ConGenSkillBase::instance().getSkillName(skillId));
    text = rt::replaceFirst(text, "[gName]", "<#00FF00>" + fighter.genName() + "</#>");
    SkillDesUI::instance().show(*contain_, text, UiBaseConfig::stageH() / 2, true);
}

void HeadListUI::preview(Fighter& fighter)
{
    const auto* skill = fighter.nowJinengObj();
    if (!skill) return;
    rt::guarded(NAME, [&] {
        const auto commands = rt::array();
        // The commands for this one fighter and skill are worked out into an array of their own,
        // and the first of them is played on the stage.
        ServerFight::add_turn_cmds(commands, FightData::fightData(), FightData::turn(), {fighter.pos, skill->index});
        Face::setRolePlayState(fighter.pos, FightData::turn(), commands[0]);
        const auto chances =
            ServerSkill::get_hit_rand(FightData::fightData(), FightData::turn(), fighter.pos, skill->index);
        // Positions 0 to 7 are asked in turn; one without an entry gets no chance put over it.
        for (int pos = 0; pos < 8; ++pos)
            if (const auto chance = chances[Value(pos)]; chance.truthy())
                Face::setRoleHitChance(pos, rt::toInt(chance["team"]), chance["rand"].number());
    });
}

void HeadListUI::endPreview()
{
    if (!previewed_) return;
    // previewed_ is emptied before anything is called, so a call that leads back here returns at
    // once.
    std::exchange(previewed_, nullptr)->hideSelected();
    Face::hideTeamChance();
    SkillDesUI::instance().dispose();
}

// --- Changing places

void HeadListUI::beginDrag(std::size_t slot)
{
    // One drag at a time; a second start would overwrite the place to which the first head must
    // return.
    if (drag_ || !FightUI::instance().canChangePos()) return;
    auto& head = *heads_[slot];
    drag_ = {slot, rt::Input::instance().pointer(), {head.x(), head.y()}};
    toFront(head);
    close();
    dragging_.eachFrame(rt::handler(this, &HeadListUI::followPointer));
}

void HeadListUI::followPointer()
{
    if (!drag_) return dragging_.cancel();
    const auto pointer = rt::Input::instance().pointer();
    // The place is reckoned from the start of the drag, not from the last frame. A head at 100,
    // seized at 120, stands at 130 when the pointer is at 150, so it is held by the same point
    // throughout.
    heads_[drag_->slot]->moveTo(drag_->head.x + pointer.x - drag_->pointer.x,
                                drag_->head.y + pointer.y - drag_->pointer.y);
    const int covered = slotUnderDragged();
    // Every head is set on each frame, so one that is no longer covered gets its own alpha back. A
    // covered of -1 matches none.
    for (int slot = 0; const auto& head : heads_)
        head->setAlpha(slot++ == covered ? coveredAlpha : head->nowFighter() ? 1 : emptyAlpha);
}

int HeadListUI::slotUnderDragged() const
{
    // What counts is the middle of the dragged head, which must lie inside another's box. The
    // dragged head itself is left out, as its own middle would match it.
    const auto dragged = boxOf(*heads_[drag_->slot]);
    const double x = dragged.x + dragged.width / 2, y = dragged.y + dragged.height / 2;
    for (int slot = MAXGENICON - 1; slot >= 0; --slot) {
        const auto box = boxOf(*heads_[std::size_t(slot)]);
        if (std::size_t(slot) != drag_->slot && x > box.x && x < box.right() && y > box.y && y < box.bottom())
            return slot;
    }
    return -1;
}

void HeadListUI::drop()
{
    // The release events come from the whole input, so most arrive without a drag.
    if (!drag_) return;
    // The head follows once more, to count any movement since the last frame. The covered slot
    // must be found before the next steps, which empty drag_ and send the head back.
    followPointer();
    const int covered = slotUnderDragged();
    const auto drag = *std::exchange(drag_, {});
    heads_[drag.slot]->moveTo(drag.head.x, drag.head.y);
    refreshGenIconList();
    // Permission is asked again, because the state of the fight can have changed since beginDrag.
    if (covered >= 0 && FightUI::instance().canChangePos())
        FightShowUi::instance().changePos(slots_[drag.slot]->pos, Fighter::teamPosArr[std::size_t(covered)]);
}

} // namespace game
