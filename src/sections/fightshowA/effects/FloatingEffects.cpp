/*
 * Floats numbers, words and pictures up or down from a fighter and fades them over fifteen moving
 * frames. The begin() of a kind reads the command, builds a node and hands it to launch(), which
 * puts it on the screen. From then on step() moves it until its frames are used up, and dispose()
 * takes it off. A kind that must wait for its like asks agesOfItsLike() first, because launch()
 * sets born_, from which the ages are reckoned.
 */
#include "sections/fightshowA/effects/FloatingEffects.h"

#include "basic/component/text/QmTFStyle.h"
#include "basic/language/Say.h"
#include "component/Placing.h"
#include "sections/fightshowA/FightShowUi.h"
#include "sections/fightshowA/SinglePlay.h"
#include "sections/fightshowA/face/FightShowAInterface.h"
#include "world/lib/FightShowFrame.h"

namespace game {

namespace {

constexpr int lifeFrames = 15, framesBetweenNumbers = 4, framesBetweenWords = 10;
constexpr double anchorHeight = 180;

constexpr std::pair<std::string_view, const char*> pictures[] = {
    {"免疫", "icon_battle_mianyi"},  {"免晕", "icon_battle_mianyun"}, {"眩晕", "icon_battle_xuanyun"},
    {"移伤", "icon_battle_yishang"}, {"buff移除", "buff_remove"},     {"闪避", "icon_battle_shanbi"}};

int now() { return world::FightShowFrame::instance().curFrame(); }

} // namespace

BaseEffect::Outcome FloatingEffect::launch(const rt::Ref<rt::Node2D>& node, const Flight& flight)
{
    shown_ = node;
    flight_ = flight;
    born_ = now();
    // The anchor is a point 180 units above the fighter's feet, projected once, so the node
    // doesn't follow him if he moves later. It is centred there, with its lower edge on the point
    // if it stands on it, else its upper edge.
    const auto anchor = FightShowUi::instance().project(disObj->position() + Fighter::Vec3(0, anchorHeight, 0));
    node->moveTo(anchor.x - node->width() / 2, anchor.y - (flight.standsOnAnchor ? node->height() : 0));
    node->setVisible(flight.wait == 0);
    SinglePlay::instance().contain().addChild(node);
    return GOES_ON;
}

BaseEffect::Outcome FloatingEffect::step()
{
    // Waiting frames don't count in frames_, so a node that waits still gets its full flight. With
    // a wait of 4 four steps pass hidden, and the fifth shows and moves it.
    if (flight_.wait-- > 0) return GOES_ON;
    shown_->setVisible(true);
    shown_->setY(shown_->y() - UiBaseConfig::px(flight_.rise));
    shown_->setAlpha(shown_->alpha() - flight_.fade);
    return ++frames_ < lifeFrames ? GOES_ON : ENDED;
}

void FloatingEffect::dispose()
{
    // The reference is emptied before the node is cleared, so a second dispose() finds nothing to
    // clear.
    if (shown_) std::exchange(shown_, nullptr)->sclear();
    BaseEffect::dispose();
}

std::vector<int> FloatingEffect::agesOfItsLike() const
{
    std::vector<int> ages;
    // The exact class is compared, so a life number doesn't wait for a word; it also makes the
    // cast below valid. Ages run from launch(), so waiting nodes are counted too.
    for (const auto& effect : SinglePlay::instance().getAllEffect())
        if (const auto& other = *effect; typeid(other) == typeid(*this) && other.fighter() == disObj)
            ages.push_back(now() - static_cast<const FloatingEffect&>(other).born_);
    return ages;
}

// --- The kinds

BaseEffect::Outcome ELifeChange::begin()
{
    const int life = number("life");
    if (!disObj || life == 0) return ENDED;
    const bool isOwn = disObj->curGenData().owner() == UserData::uid();
    const auto style = life < 0 ? QmTFStyle::battleData_TF1
                       : isOwn  ? QmTFStyle::battleData_TF7
                                : QmTFStyle::battleData_TF0;
    // A loss is positive in the command but goes to the heads as a negative change. A gain isn't
    // shown there.
    if (life > 0) FightShowAInterface::showLifeAni(-life, number("role"), number("team"));
    if (disObj->getBarState() == FighterBar::HIDDEN) disObj->setBarState(FighterBar::NAMED);
    disObj->setReBlood(life);

    // Each number launched over him in this same frame adds four frames: the third waits 8.
    const int wait = framesBetweenNumbers * int(std::ranges::count(agesOfItsLike(), 0));
    return launch(makeText(style, rt::textOf(life < 0 ? "+" : "-", std::abs(life))), {6, 0.04, false, wait});
}

BaseEffect::Outcome EPhoto::begin()
{
    if (!disObj || !SinglePlay::instance().canRun) return ENDED;
    const auto picture = QmImage::getQmImage(rt::textOf("textures/skills/", parram["url"], ".atf"), "EPhoto");
    if (parram["color"].truthy()) picture->setColor(rt::toUint(parram["color"]));
    FightShowAInterface::hideRoundNumber(); // the name would rise behind it

    // Pictures get slots of ten frames, reckoned from the first recent one. If that is 3 frames
    // old, the next waits 10 - 3 = 7; with two recent ones, the first 5 frames old, it waits 20 -
    // 5 = 15.
    auto recent = agesOfItsLike();
    std::erase_if(recent, [](int age) { return age > framesBetweenWords; });
    const int wait = recent.empty() ? 0 : framesBetweenWords * int(recent.size()) - recent.front();
    return launch(picture, {4, 0.02, true, wait});
}

BaseEffect::Outcome EText::begin()
{
    if (!disObj || parram.isNothing() || parram["life"] == 0 || !SinglePlay::instance().canRun) return ENDED;
    const auto text = rt::toText(parram["text"]);
    // Only a text that equals a word of the table as a whole becomes a picture.
    for (const auto& [word, picture] : pictures)
        if (word == text) return launch(QmImage::getQmImage(picture, "EText"), {4, 0.02, true});
    const auto words = makeText(QmTFStyle::Proper_TF2, text, 3);
    words->rt::TextField::setIsStroke(true); // the ground may be snow
    return launch(words, {4, 0.02, true});
}

BaseEffect::Outcome BufferTxt::begin()
{
    const bool falls = parram["op"].truthy();
    const auto text = rt::textOf(say(rt::textOf("fight_", parram["attri"])), rt::scaledCut(parram["value"].number(), 2),
                                 "%", falls ? "↓" : "↑");
    const int wait = std::ranges::count(agesOfItsLike(), 0) ? framesBetweenWords : 0;
    // A negative rise makes step() add to y, so the text of a falling attribute drifts down.
    return launch(makeText(falls ? QmTFStyle::battleData_TF4 : QmTFStyle::battleData_TF5, text),
                  {falls ? -4.0 : 4.0, 0.02, false, wait});
}

} // namespace game
