#include "sections/arpgFight/LevelHud.h"

#include "basic/language/Say.h"
#include "runtime/app/Facts.h"
#include "sections/arpgFight/HeroInput.h"
#include "sections/arpgFight/LevelLook.h"
#include "world/lib/MathFun.h"
#include "world/object/Monster.h"

namespace game {

using namespace world;
using Look = LevelLook;

namespace {

struct Hint
{
    const char *button, *key;     // none: the stick
    const char *byKeys, *byTouch; // its tip
};

constexpr Hint hints[] = {{"", "", "level_tipMoveKeys", "level_tipMove"},
                          {"attack", "J", "level_tipAttackKeys", "level_tipAttack"},
                          {"jump", "K", "level_tipJumpKeys", "level_tipJump"},
                          {"K0", "L", "level_tipSkillKeys", "level_tipSkill"},
                          {"K_special", "I", "level_tipSpecialKeys", "level_tipSpecial"},
                          {HeroInput::AUTO, "F", "level_tipAutoKeys", "level_tipAuto"}};

constexpr std::uint32_t lifeColor = 0x5FA56B, armorColor = 0xC9A24B, lostColor = 0xFFE9C0, woundColor = 0xFF6A55;
constexpr int damageSteps = 11, mostDamages = 24, leastCombo = 3, fadeSteps = 5, lastSeconds = 20;
constexpr double barWidth = 280, bossWidth = 500, headHeight = 200, overHead = 50;

double px(double design) { return Look::px(design); }

rt::Ref<rt::Sprite> layerIn(rt::Sprite& parent)
{
    const auto layer = rt::make<rt::Sprite>();
    parent.addChild(layer);
    return layer;
}

void ring(rt::Image& picture, const rt::Rect& around, double size)
{
    picture.setWidth(around.width * size);
    picture.setHeight(around.height * size);
    Look::centre(picture, around.x + around.width / 2, around.y + around.height / 2);
}

// A stroke of ink around that middle, on which words can be read whatever stands behind them.
rt::Ref<rt::Image> stroke(rt::Sprite& parent, double x, double y, double width, double height)
{
    const auto band = Look::picture(parent, "level_band");
    band->setWidth(px(width));
    band->setHeight(px(height));
    Look::centre(*band, x, y);
    return band;
}

// The key that presses a button, around its own origin.
void addKeyCap(rt::Sprite& parent, const char* key)
{
    const auto cap = layerIn(parent);
    if (!*key) return;
    const auto disc = Look::picture(*cap, "level_headMask");
    disc->setColor(Look::ink);
    ring(*disc, {-px(14), -px(14), px(28), px(28)}, 1);
    Look::centre(*Look::text(*cap, key, 22), 0, 0);
}

// Also in the saddle.
rt::scene::Vec3 topOf(const SceneObject& hero)
{
    return hero.CameraProject({hero.x(), hero.signs.headHeight() - overHead, hero.z()});
}

// How far a number that begins there has to step aside, or it would cover the hero or the sign above him. Several
// stay apart.
double besideHero(const SceneObject& hero, const rt::scene::Vec3& number)
{
    const auto feet = hero.CameraProject(hero.position()), head = topOf(hero);
    const double room = px(50), way = number.x - head.x;
    const bool covers = std::abs(way) < room && number.y > head.y - px(90) && number.y < feet.y;
    return covers ? std::copysign(room, way) - way / 2 : 0;
}

double wave(int step, int period) { return 0.5 - 0.5 * std::cos(2 * std::numbers::pi * step / period); }

} // namespace

LevelBar::LevelBar(double width, double height, std::uint32_t color)
    : lost_(rt::make<rt::Quad>(width, height, lostColor)),
      fill_(rt::make<rt::Quad>(width, height, color)),
      shine_(rt::make<rt::Quad>(width, height * 0.35))
{
    for (const auto& [margin, rim] : {std::pair{3, Look::ink}, {2, armorColor}, {1, Look::ink}}) {
        const double wide = std::round(px(margin));
        const auto ground = rt::make<rt::Quad>(width + 2 * wide, height + 2 * wide, rim);
        ground->moveTo(-wide, -wide);
        addChild(ground);
    }
    shine_->setAlpha(0.22);
    for (const auto& part : {lost_, fill_, shine_})
        addChild(part);
}

void LevelBar::show(double share)
{
    share = std::clamp(rt::finiteOr(share, 0), 0.0, 1.0);
    fill_->setScaleX(share);
    shine_->setScaleX(share);
    lost_->setScaleX(std::max(share, lost_->scaleX() - 0.012));
}

// --- Its parts

LevelHud::LevelHud(const std::string& heroName, const std::string& headPic)
{
    here_ = layerIn(*this);
    Look::centre(*Look::picture(*here_, "level_arrow"), 0, 0);
    here_->setRotation(std::numbers::pi / 2);
    Look::setScale(*here_, 0.36);
    damageLayer_ = layerIn(*this);
    addHero(heroName, headPic);
    addBoss();
    clock_ = layerIn(*this);
    clock_->moveTo(Look::width() / 2, px(Look::isWide() ? 34 : 156));
    stroke(*clock_, 0, 0, 190, 54);
    time_ = Look::text(*clock_, "", 38);
    combo_ = Look::text(*this, "", 76, Look::gold);
    comboWord_ = Look::text(*this, say("level_combo"), 28);

    arrow_ = layerIn(*(way_ = layerIn(*this)));
    Look::centre(*Look::picture(*arrow_, "level_arrow"), 0, 0);
    Look::centre(*Look::text(*way_, say("level_onward"), 26, Look::gold), 0, px(56));

    autoRing_ = Look::picture(*this, "level_ring");
    tipRing_ = Look::picture(*this, "level_ring");
    keys_ = layerIn(*this);
    tipGround_ = Look::picture(*(tip_ = layerIn(*this)), "level_band");
    tipText_ = Look::text(*tip_, "", 26);

    title_ = layerIn(*this);
    title_->moveTo(Look::width() / 2, Look::height() * 0.27);
    Look::centre(*Look::picture(*title_, "level_band"), 0, 0);
    titleText_ = Look::text(*title_, "", 50, Look::gold);
    for (const auto& part : {way_, tip_, title_, boss_})
        part->setVisible(false);
}

void LevelHud::addHero(const std::string& heroName, const std::string& headPic)
{
    stroke(*this, px(190), px(66), 330, 120);
    life_ = rt::make<LevelBar>(px(barWidth), px(18), lifeColor);
    life_->moveTo(px(108), px(56));
    addChild(life_);
    Look::text(*this, rt::escapeMarkup(heroName), 26)->moveTo(px(120), px(18));
    kills_ = Look::text(*this, "", 28, Look::gold);
    kills_->moveTo(px(120), px(82));
    foes_ = Look::text(*this, "", 20);

    const auto frame = Look::picture(*this, "level_head");
    frame->moveTo(px(12), px(12));
    if (headPic.empty()) return;
    const auto round = layerIn(*this);
    const auto head = rt::make<rt::Image>(Textures::getTextureByUrl(Look::NAME, headPic, true, false));
    const auto mask = rt::make<rt::Image>(Textures::getTexture(Look::NAME, "level_headMask"));
    for (const auto& picture : {head, mask})
        ring(*picture, {frame->x(), frame->y(), frame->width(), frame->height()}, 0.84);
    round->addChild(head);
    round->setMask(mask.get());
}

void LevelHud::addBoss()
{
    boss_ = layerIn(*this);
    boss_->moveTo((Look::width() - px(bossWidth)) / 2, px(Look::isWide() ? 112 : 230));
    stroke(*boss_, px(bossWidth / 2), -px(24), 260, 44);
    bossName_ = Look::text(*boss_, "", 28, Look::gold);
    boss_->addChild(bossLife_ = rt::make<LevelBar>(px(bossWidth), px(16), Look::vermilion));
    boss_->addChild(bossArmor_ = rt::make<LevelBar>(px(bossWidth * 0.6), px(6), armorColor));
    bossArmor_->moveTo(px(bossWidth * 0.2), px(23));
}

// --- In each step

void LevelHud::step(const State& state)
{
    ++steps_;
    life_->show(state.hero.life() / state.hero.maxLife());
    showCounts(state);
    showBoss(state.boss);
    showWay(state);
    showHero(state.hero);
    showKeys(state);
    showTip(state.isAutoFight ? nullptr : state.controls);
    moveDamages(state.hero);
    fadeTitle();
}

void LevelHud::showCounts(const State& state)
{
    kills_->setText(sayNum("level_kills", state.kills));
    foes_->moveTo(kills_->x() + kills_->width() + px(18), px(89));

    const int seconds = rt::toInt(std::ceil(state.msLeft.value_or(0) / 1000));
    clock_->setVisible(state.msLeft.has_value());
    time_->setText(Look::clock(std::max(seconds, 0)));
    time_->setColor(seconds <= lastSeconds ? woundColor : Look::cream);
    Look::centre(*time_, 0, 0);

    const int count = state.combo;
    comboAge_ = std::exchange(lastCombo_, count) == count ? comboAge_ + 1 : 0;
    combo_->setText(count >= leastCombo ? rt::toText(count) : "");
    comboWord_->setVisible(count >= leastCombo);
    Look::setScale(*combo_, 1 + 0.15 * std::max(2 - comboAge_, 0));
    const double y = Look::height() * 0.3;
    combo_->moveTo(Look::width() - px(104) - combo_->width(), y - combo_->height() * 0.85);
    comboWord_->moveTo(Look::width() - px(96), y - comboWord_->height());
}

void LevelHud::showBoss(const Monster* boss) const
{
    boss_->setVisible(boss);
    if (!boss) return;
    bossName_->setText(rt::escapeMarkup(boss->name));
    Look::centre(*bossName_, px(bossWidth / 2), -px(24));
    bossLife_->show(boss->life() / boss->maxLife());
    bossArmor_->show(boss->armorVal() / boss->maxArmorVal);
}

// The camera looks along z, so that is up.
void LevelHud::showWay(const State& state) const
{
    way_->setVisible(state.goal.has_value());
    if (!state.goal) return;
    const double radians = glm::radians(MathFun::bearing(state.hero.position(), *state.goal));
    const double out = Look::width() / 2 - px(110) + px(22) * wave(steps_, 12);
    // Above the buttons where those stand, but not before the hero.
    const double lowest = Look::height() - px(430) * std::clamp(2 * std::cos(radians), 0.0, 1.0);
    way_->moveTo(Look::width() / 2 + out * std::cos(radians),
                 std::min(Look::height() * (0.42 + 0.2 * std::sin(radians)), lowest));
    arrow_->setRotation(radians);
}

// So that he is found in a crowd.
void LevelHud::showHero(const SceneObject& hero) const
{
    const auto head = topOf(hero);
    here_->setVisible(hero.visible() && hero.life() > 0);
    here_->moveTo(head.x, head.y - px(30) - px(5) * wave(steps_, 16));
}

void LevelHud::showKeys(const State& state)
{
    const auto areaOf = [&](const char* id) {
        const auto button = state.controls ? state.controls->GetButtonByName(id) : nullptr;
        return button && button->visible() ? std::optional(button->area()) : std::nullopt;
    };
    const auto autoArea = areaOf(HeroInput::AUTO);
    autoRing_->setVisible(state.isAutoFight && autoArea);
    if (autoArea) ring(*autoRing_, *autoArea, 1.3 + 0.12 * wave(steps_, 16));
    if (rt::Facts::instance().touch) return;

    for (int place = 0; const auto& hint : hints) {
        if (place == keys_->childCount()) addKeyCap(*keys_, hint.key);
        const auto cap = keys_->childAt(place++);
        const auto area = areaOf(hint.button);
        cap->setVisible(area.has_value());
        if (area) cap->moveTo(std::round(area->x + area->width / 2), std::round(area->bottom()));
    }
}

void LevelHud::showTip(const HandleInputTouch* controls) const
{
    const auto button = controls ? controls->GetButtonByName(controls->buttonTipID()) : nullptr;
    const auto hint =
        std::ranges::find_if(hints, [&](const Hint& row) { return row.button == (button ? button->name : ""); });
    tip_->setVisible(hint != std::end(hints) && (button || (controls && controls->joystickTip())));
    tipRing_->setVisible(bool(button));
    if (button) ring(*tipRing_, button->area(), 1.25 + 0.2 * wave(steps_, 10));
    if (!tip_->visible()) return;

    tipText_->setText(say(rt::Facts::instance().touch ? hint->byTouch : hint->byKeys));
    tipGround_->setWidth(tipText_->width() + px(170));
    tipGround_->setHeight(px(70));
    Look::centre(*tipGround_, 0, 0);
    Look::centre(*tipText_, 0, 0);
    tip_->moveTo(Look::width() / 2 - px(Look::isWide() ? 40 : 0), Look::height() - px(Look::isWide() ? 76 : 410));
}

// --- What comes and goes

void LevelHud::addDamage(const SceneObject& struck, int life, bool isCrit)
{
    const bool isHero = &struck == SceneObject::master.lock().get();
    if (life <= 0 || (struck.isOnMastersSide() && !isHero)) return;
    if (damages_.size() == mostDamages) {
        damages_.front().text->removeFromParent();
        damages_.pop_front();
    }
    const auto color = isHero ? woundColor : isCrit ? Look::gold : Look::cream;
    const int line = ++numbers_ % 3; // so that those of a combo, and of neighbours, can be told apart
    const double height = std::max(headHeight * struck.scaleY(), headHeight + line * 60); // a giant's are high enough
    damages_.push_back({Look::text(*damageLayer_, rt::toText(life), isCrit ? 40 : 26, color),
                        struck.position() + rt::scene::Vec3((line - 1) * 36, height, 0)});
}

void LevelHud::moveDamages(const SceneObject& hero)
{
    for (auto& [text, place, age, aside] : damages_) {
        const auto seen = hero.CameraProject(place);
        if (age == 0) aside = besideHero(hero, seen);
        const double share = double(++age) / damageSteps;
        Look::setScale(*text, age == 1 ? 1.4 : 1);
        Look::centre(*text, seen.x + aside, seen.y - px(54) * std::sqrt(share));
        text->setAlpha(std::min(1.0, 3 * (1 - share)));
    }
    for (; !damages_.empty() && damages_.front().age >= damageSteps; damages_.pop_front())
        damages_.front().text->removeFromParent();
}

void LevelHud::showFoes(double strength)
{
    constexpr double worthTelling = 1.1;
    if (strength >= worthTelling) foes_->setText(sayNum("level_foes", std::round(strength * 100)));
}

void LevelHud::showTitle(const std::string& title, int steps)
{
    titleText_->setText(title);
    Look::centre(*titleText_, 0, 0);
    titleAge_ = 0;
    titleSteps_ = steps;
}

void LevelHud::fadeTitle()
{
    const double entered = std::min(1.0, double(++titleAge_) / fadeSteps);
    title_->setVisible(titleAge_ < titleSteps_);
    title_->setAlpha(std::min(entered, double(titleSteps_ - titleAge_) / fadeSteps));
    Look::setScale(*title_, 1 + 0.25 * (1 - entered) * (1 - entered));
}

} // namespace game
