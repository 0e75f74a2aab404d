
/*
 * Draws the rows of beads for the skill points of both sides. For the player's row the numbers are
 * set first and refreshUI then rebuilds all pictures; a change of the skill list's box only moves
 * the row.
 */
#include "sections/fightshowA/ui/SkillPoints.h"
#include "basic/language/Say.h"

namespace game {

using Ui = UiBaseConfig;

void JinengPointsUI::init(rt::Sprite& contain, double bottom)
{
    if (!parent()) contain.insertChild(rt::Ref(this), 1); // behind the heads' lists
    bottom_ = bottom;
}

void JinengPointsUI::refreshUI()
{
    removeAll();
    const int places = std::max({userMax, nowNum, costNum, 1});
    const double margin = Ui::px(10), height = Ui::px(48);
    // Beads shrink when there are many places, so that the tray never gets wider than the wing.
    const double bead = std::min(Ui::px(34), (FightLayout::wingWidth() - 2 * margin) / places);
    addChild(makeImage("fight_tray", NAME, {0, -height, places * bead + 2 * margin, height}));
    for (int i = 0; i < places; ++i) {
        // With 5 points, a cost of 2 and 6 places, three beads stay, two are spent and one is
        // empty. With 1 point and a cost of 3, the first is spent and the next two are lacking.
        const char* picture = i < nowNum - costNum ? "fight_bead"
                              : i < nowNum         ? "fight_bead_spent"
                              : i < costNum        ? "fight_bead_lacking"
                                                   : "fight_bead_empty";
        addChild(makeImage(picture, NAME, {margin + i * bead, -(height + bead) / 2, bead, bead}));
    }
    if (helps_) {
        const auto words =
            sayNum(costNum > nowNum ? "fight_dotsLacking" : "fight_dotsLeft", std::abs(nowNum - costNum));
        const auto help = makeText(QmTFStyle::GenFight_TipTF, words, costNum > nowNum ? 3 : 2);
        help->moveTo(margin, -height - help->height() - Ui::px(3));
        addChild(makeImage("fight_tray", NAME,
                           {0, help->y() - Ui::px(5), help->width() + 2 * margin, help->height() + Ui::px(10)}));
        addChild(help);
    }
    // Comes last, because the test for overlap reads the width of the new row.
    place();
}

void JinengPointsUI::standAbove(const rt::Rect& list)
{
    list_ = list;
    if (parent()) place();
}

void JinengPointsUI::place()
{
    const double left = FightLayout::leftWingX();
    // An empty box has no height and so covers nothing.
    const bool isCovered = list_.height > 0 && list_.x < left + width() && list_.right() > left;
    isCovered ? moveTo(list_.x, list_.y) : moveTo(left, bottom_ - Ui::verSpace1() + pianyiY);
}

void JinengPointsUI::setHealpVis(bool isShown)
{
    if (std::exchange(helps_, isShown) != isShown && parent()) refreshUI();
}

void EnemyDotUI::show(int points)
{
    removeAll();
    // Without points one empty bead remains, so the tray does not vanish.
    const int places = std::max(points, 1);
    const double bead = Ui::px(26), margin = Ui::px(9), width = places * bead + 2 * margin;
    addChild(makeImage("fight_tray", "FightUI", {-width, 0, width, bead + 2 * Ui::px(6)}));
    for (int i = 0; i < places; ++i)
        addChild(makeImage(points > 0 ? "fight_bead_enemy" : "fight_bead_empty", "FightUI",
                           {margin - width + i * bead, Ui::px(6), bead, bead}));
}

} // namespace game
