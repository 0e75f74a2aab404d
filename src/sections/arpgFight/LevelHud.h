// What a player reads while he fights: his life, kills and combo, the time, the boss, what blows take, where to go
// next, and the tips.
#pragma once

#include "runtime/display/Image.h"
#include "runtime/display/Quad.h"
#include "runtime/display/TextField.h"
#include "runtime/scene/Vec3.h"

#include <deque>

namespace game::world {
class HandleInputTouch;
class Monster;
class SceneObject;
} // namespace game::world

namespace game {

// What it has lost stays lit for a moment.
class LevelBar final : public rt::Sprite
{
public:
    LevelBar(double width, double height, std::uint32_t color);
    void show(double share); // once in each step

private:
    const rt::Ref<rt::Quad> lost_, fill_, shine_;
};

class LevelHud final : public rt::Sprite
{
public:
    LevelHud(const std::string& heroName, const std::string& headPic);

    struct State
    {
        const world::SceneObject& hero;
        const world::HandleInputTouch* controls;
        const world::Monster* boss;
        int kills, combo;
        std::optional<double> msLeft;
        std::optional<rt::scene::Vec3> goal; // which is out of sight
        bool isAutoFight;
    };
    void step(const State& state);

    void addDamage(const world::SceneObject& struck, int life, bool isCrit);
    void showTitle(const std::string& title, int steps);
    void showFoes(double strength); // 1: as they are against a new player's general

private:
    void addHero(const std::string& name, const std::string& headPic);
    void addBoss();
    void showCounts(const State& state);
    void showBoss(const world::Monster* boss) const;
    void showWay(const State& state) const;
    void showHero(const world::SceneObject& hero) const;
    void showKeys(const State& state);
    void showTip(const world::HandleInputTouch* controls) const;
    void moveDamages(const world::SceneObject& hero);
    void fadeTitle();

    struct Damage
    {
        rt::Ref<rt::TextField> text;
        rt::scene::Vec3 place;
        int age = 0;
        double aside = 0;
    };

    rt::Ref<rt::Sprite> damageLayer_, clock_, boss_, way_, arrow_, here_, tip_, title_, keys_;
    rt::Ref<LevelBar> life_, bossLife_, bossArmor_;
    rt::Ref<rt::TextField> kills_, foes_, combo_, comboWord_, time_, bossName_, tipText_, titleText_;
    rt::Ref<rt::Image> tipGround_, tipRing_, autoRing_;
    std::deque<Damage> damages_;
    int numbers_ = 0, steps_ = 0, lastCombo_ = 0, comboAge_ = 0, titleAge_ = 0, titleSteps_ = 0;
};

} // namespace game
