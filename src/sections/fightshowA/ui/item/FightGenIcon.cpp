/*
 * Shows one fighter's head with skill, order and state marks, and turns touches on it into a tap
 * or a drag. A tap opens the list of skills above the head; a choice there is written to the
 * fighter and reported through clicked. The pictures are rebuilt when something changes, while the
 * frame listener only moves and fades them from a few counters. The owner sets the handlers and
 * clickEnabled, and passes the free points in through refreshDotState.
 */
#include "sections/fightshowA/ui/item/FightGenIcon.h"

#include "component/Taps.h"
#include "sections/fightshowA/ui/ControlParts.h"
#include "utils/events/TouchObjects.h"
#include "utils/sound/SoundManager.h"
#include "utils/styles/UIStyle.h"

namespace game {

namespace {

using Ui = UiBaseConfig;

constexpr double plateShare = 0.29; // of its width: the plate with the chosen skill
constexpr const char* elements[] = {"fight_element0", "fight_element1", "fight_element2", "fight_element3",
                                    "fight_element4"};
constexpr const char* stateMarks[Fighter::STATES] = {"fight_mark_vertigo", "fight_mark_silence", "fight_mark_burning",
                                                     "fight_mark_confusion"};

// From the right edge of the box to the left. Gives the room that they take.
double addBeads(rt::Sprite& to, const rt::Rect& box, double size, int count, const char* picture)
{
    // Neighbours overlap by a fifth of their size. Three beads of size 10 begin 10, 18 and 26 left
    // of the edge and so take 26.
    for (int i = 1; i <= count; ++i)
        to.addChild(makeImage(picture, FightGenIcon::NAME,
                              {box.right() - size * (0.2 + 0.8 * i), box.y + (box.height - size) / 2, size, size}));
    return count ? size * (0.2 + 0.8 * count) : 0;
}

} // namespace

FightGenIcon::FightGenIcon()
{
    const double side = width(), rim = 0.14 * side;
    glow_ = makeImage("fight_head_glow", NAME, {-rim, -rim, side + 2 * rim, side + 2 * rim});
    glow_->setAlpha(0);
    // The order of adding is the order of drawing: the glow lies over the picture, but under the
    // skill, the order and the states.
    for (const auto& part : {picture_, rt::Ref<rt::Sprite>(glow_), skill_, order_, states_})
        body_->addChild(part);
    addChild(body_);
    // The list hangs on the head itself and not on the body, so neither shaking nor graying
    // touches it.
    addChild(list_);
    addEventListener(frame, rt::handler(this, &FightGenIcon::onFrame));
}

double FightGenIcon::width() const { return FightLayout::headWidth(); }

// Counts half of the plate, 1.145 times the width in all, while the touch area reaches down to
// 1.29 times the width.
double FightGenIcon::height() const { return width() * (1 + plateShare / 2); }

// --- What it shows

void FightGenIcon::resetFightGenIcon(const rt::Ref<Fighter>& fighter, const std::string& extKey)
{
    if (fighter != fighter_ || extKey != extKey_) {
        fighter_ = fighter;
        extKey_ = extKey;
        // An open list would still offer the skills of the fighter before.
        close();
        showPicture();
        TouchObjects::add(body_.get(), NAME, extKey_, {0, 0, width(), width() * (1 + plateShare)},
                          rt::handler(this, &FightGenIcon::onTouch));
    }
    // These two are drawn even for the same fighter, because his choice and his states change
    // during the fight.
    showSkill();
    showStateAni();
}

void FightGenIcon::showPicture()
{
    picture_->removeAll();
    const double side = width(), inset = 0.04 * side;
    const rt::Rect inside{inset, inset, side - 2 * inset, side - 2 * inset};
    // A fighter without a general is shown as a wall, and no fighter at all as an empty place.
    if (const auto general = fighter_ ? fighter_->curGeneral() : nullptr) {
        picture_->addChild(makeImage(keyOf(Ui::genBkClsArr()[general->quality()]), NAME, inside));
        picture_->addChild(makeImage(general->iconUrl(), NAME, inside));
    } else {
        picture_->addChild(makeImage(fighter_ ? "fight_head_wall" : "fight_head_empty", NAME, inside));
    }
    picture_->addChild(makeImage("fight_head_frame", NAME, {0, 0, side, side}));
}

void FightGenIcon::showSkill() const
{
    unsetSkill();
    const auto* skill = fighter_ ? fighter_->nowJinengObj() : nullptr;
    if (!skill) return;
    const double side = width(), high = plateShare * side;
    const rt::Rect plate{0, side - high * 0.12, side, high};
    const auto name = makeText(QmTFStyle::GenFight_TipTF, skill->name, skill->costDot ? 3 : 2);
    name->setFontSize(std::floor(high * 0.68));
    shrinkTo(*name, side * 0.9);
    centreIn(*name, plate);
    skill_->addChild(makeImage(skill->costDot ? "fight_row_chosen" : "fight_row", NAME, plate));
    skill_->addChild(name);
    addBeads(*skill_, {0, plate.y - side * 0.2, side * 0.96, side * 0.2}, side * 0.19, skill->costDot, "fight_bead");
}

void FightGenIcon::setOrder(int order)
{
    unsetOrder();
    const double side = 0.32 * width();
    const auto badge = makeImage("fight_order", NAME, {-0.1 * side, -0.1 * side, side, side});
    const auto number = makeText(QmTFStyle::BlowOrder_TF, rt::toText(order), 1);
    number->setFontSize(std::floor(side * 0.7));
    centreIn(*number, boxOf(*badge));
    order_->addChild(badge);
    order_->addChild(number);
}

void FightGenIcon::showStateAni()
{
    disposeStateAni();
    const double side = 0.3 * width();
    // The test for life stands in the condition, so without a fighter nothing is read from him.
    // Marks are stacked by the number already there, which leaves no gaps for states he is not in.
    for (int state = 0; isAlive() && state < Fighter::STATES; ++state)
        if (fighter_->isIn(Fighter::State(state)))
            states_->addChild(
                makeImage(stateMarks[state], NAME, {width() - side, states_->childCount() * side * 0.8, side, side}));
}

// --- Marks that move

void FightGenIcon::showAni(bool isOn, bool isMyTurn)
{
    attacks_ = isOn;
    glow_->setColor(isMyTurn ? 0xFFFFFF : 0xFF9070); // he strikes back
}

void FightGenIcon::onFrame()
{
    const double pulse = std::sin(++frame_ * 0.3);
    // The body swings to and fro and calms down: 8 steps to the left, 7 to the right, 6 to the
    // left, until the counter is 0.
    body_->setX(shakeFrames_ > 0 ? Ui::px(1.2) * shakeFrames_ * (shakeFrames_ % 2 ? 1 : -1) : 0);
    // An attack wins over an open list, and that over a flash. The attack pulses between 0.7 and
    // 1; the flash fades from 1 to 0 in twelve frames.
    glow_->setAlpha(attacks_ ? 0.85 + 0.15 * pulse : isOpen() ? 0.8 : std::max(flashFrames_, 0) / 12.0);
    states_->setAlpha(0.88 + 0.12 * pulse);
    shakeFrames_ = std::max(shakeFrames_ - 1, 0);
    flashFrames_ = std::max(flashFrames_ - 1, 0);
}

// --- The player

void FightGenIcon::onTouch(const rt::Key&, const rt::Key& type, int x, int y)
{
    if (!clickEnabled) return;
    if (type == TouchType::DOWN) pressedAt_ = {double(x), double(y)};
    if (type == TouchType::MOVED && isAlive() && pressedAt_ &&
        std::hypot(x - pressedAt_->x, y - pressedAt_->y) > UIStyle::translateCmToPx(0.5))
    {
        // Forgetting the press makes the drag start once only, and the click that may end this
        // touch is then ignored.
        pressedAt_.reset();
        touchCallbackFun();
    }
    if (type != TouchType::CLICK || !pressedAt_) return;
    SoundManager::instance().PlaySound("tongyong");
    // A tap on an open head, or on one that is dead or empty, closes and is reported as CLOSE.
    const bool opens = !isOpen() && isAlive();
    opens ? showList() : close();
    clicked(opens ? SELECT : CLOSE);
}

void FightGenIcon::showList()
{
    // Lets the same method redraw an open list when the free points change.
    close();
    const auto& skills = fighter_->jinengArr;
    const double margin = Ui::px(12), pitch = Ui::px(68), width = Ui::px(330), high = pitch - Ui::px(6);
    // The last row has no gap below it: four skills take 4 * 68 - 6 + 24 = 290 units.
    const double height = double(skills.size()) * pitch - Ui::px(6) + 2 * margin;
    // The list is centred over the head but kept within the stage. The clamp works in the parent's
    // coordinates, so x() is taken off again for the child.
    const double left =
        std::clamp(x() + (this->width() - width) / 2, Ui::leftGap4(), Ui::stageW() - Ui::leftGap4() - width);
    list_->moveTo(left - x(), -height - Ui::px(12));
    const auto panel = makeImage("fight_panel", NAME, {0, 0, width, height});
    list_->addChild(panel);
    TouchObjects::add(panel.get(), NAME, "panel", boxOf(*panel));

    for (int i = 0; const auto& skill : skills) {
        const rt::Rect box{margin, margin + i * pitch, width - 2 * margin, high};
        // A skill that is too dear is only marked; it can still be tapped and chosen.
        const bool isChosen = i == fighter_->jiId(), isTooDear = skill.costDot > freeDots_;
        const auto row = rt::make<rt::Sprite>();
        const auto name = makeText(QmTFStyle::Skill_TF, skill.name, isTooDear ? 4 : 2);
        list_->addChild(row);
        row->addChild(makeImage(isChosen ? "fight_row_chosen" : "fight_row", NAME, box));
        // The remainder keeps the index inside the table of elements.
        row->addChild(makeImage(elements[std::size_t(skill.shuxing) % std::size(elements)], NAME,
                                {box.x + high * 0.14, box.y + high * 0.16, high * 0.68, high * 0.68}));
        row->addChild(name);
        // The beads come before the name is fitted, since the name gets the room they leave.
        const double beads = addBeads(*row, {box.x, box.y, box.width - margin / 2, high}, Ui::px(28), skill.costDot,
                                      isTooDear ? "fight_bead_lacking" : "fight_bead");
        name->setFontSize(Ui::fontSize10());
        shrinkTo(*name, box.width - high - beads - margin);
        name->moveTo(box.x + high * 0.95, box.y + (high - name->height()) / 2);
        if (isTooDear) row->setTint(0xB0A8A0);
        // The index is copied because the loop goes on counting. clickEnabled is asked again at
        // the tap, as it may have changed while the list was open.
        onTap(*row, SKILLS, rt::textOf("skill_", extKey_, "_", skill.id), box, [this, i] {
            if (clickEnabled) choose(i);
        });
        ++i;
    }
}

void FightGenIcon::choose(int skill)
{
    SoundManager::instance().PlaySound("tongyong");
    // Has to be compared before setJiId, or the effect would never play.
    if (skill != fighter_->jiId()) fighter_->playChangeActionEffect();
    fighter_->setJiId(skill);
    close();
    showSkill();
    clicked(SELECT);
}

void FightGenIcon::refreshDotState(int freeDots)
{
    // With the list closed the number is only kept for the next opening. It starts at the highest
    // int, so nothing is too dear until a number is given.
    if (std::exchange(freeDots_, freeDots) != freeDots && isOpen()) showList();
}

} // namespace game
