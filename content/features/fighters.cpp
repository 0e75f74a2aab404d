// Who fights in the levels: the hero, his horse and the rebels, and what they send flying or leave behind.
#include "content/make/Atlas.h"
#include "content/make/Moves.h"
#include "content/model/Human.h"
#include "content/model/Motions.h"
#include "content/model/Rebels.h"

namespace content {

namespace {

using namespace model;
using enum Force;

const std::string roles = "fight/role/", pack = "fight/animation/b1000/level";
constexpr Box manBody{-28, 28, 28}, horseBody{-110, 130, 40, 0, 230}, seatedBody{-35, 35, 35, 0, 280};
constexpr Box ahead{0, 190, 75}, around{-210, 210, 210};

// --- One pack of clips for all of them: the ways in which each weapon stands and strikes, side by side

struct Style
{
    Weapon weapon;
    const char *stance, *blow;
};
constexpr Style styles[] = {{Weapon::sabre, "ready", "cleave"},
                            {Weapon::spear, "spearReady", "thrust"},
                            {Weapon::sword, "swordReady", "cut"},
                            {Weapon::halberd, "trailing", "sweep"}};
constexpr std::string_view sharedClips[] = {"walk",
                                            "run",
                                            "beaten",
                                            "die",
                                            "vertigo",
                                            "ats",
                                            "leap",
                                            "whirl",
                                            "lunge",
                                            "summon",
                                            "rAtk_ready",
                                            "rAtk",
                                            "ready_fightHorse",
                                            "atk_fightHorse",
                                            "whirl_fightHorse"};

Clips levelClips()
{
    Clips all;
    for (const auto& [weapon, stance, blow] : styles)
        for (auto& clip : clipsOf(Timing::weapon, weapon, false))
            if (clip.name == "ready" || clip.name == "atk")
                all.emplace_back(clip).name = clip.name == "atk" ? blow : stance;
    for (const auto kind : {Timing::weapon, Timing::bow, Timing::skill})
        for (auto& clip : clipsOf(kind, Weapon::sabre))
            if (std::ranges::count(sharedClips, clip.name)) all.push_back(std::move(clip));
    return all;
}

Footage blowOf(const char* clip) { return footageOf("atk", clip); }

// The light map is even, and there for the flash of a blow to take its place.
rt::Value skinOf(const std::string& url)
{
    return rt::record(
        {{"pic", rt::record({{"url", url}, {"lightmap", "lightmap"}, {"lightmapBlendMode", "multiply2"}})},
         {"lightmap", rt::record({{"url", "fight/atf/evenLight.atf"}})}});
}

Fields figure(const std::string& texture, const rt::Value& fight = rt::record())
{
    return {{"texture", skinOf(texture)},
            {"mesh_texture", rt::record({{"body", rt::array({"pic"})}})},
            {"skeletonJoints", 3},
            {"useShadow", 1},
            {"fight", fight}};
}

File person(const Moves& moves, const std::string& mesh, Fields more, const char* weapon, const char* hand)
{
    const auto needed = rt::array({pack});
    if (weapon) {
        needed.push(rt::textOf("fight/class/", weapon));
        more.emplace_back("weapon", rt::record({{hand, needed[1]}}));
    }
    more.insert(more.end(), {{"animation", rt::array({pack})}, {"dependList", needed}});
    return descriptor(moves.role(mesh, more));
}

std::array<Action*, 4> addGoing(Moves& moves, const Footage& stance)
{
    return {&moves.loop("ready", stance, stance.frames / 2), &moves.loop("walk", footageOf("walk"), 12),
            &moves.loop("run", footageOf("run"), 8), &moves.loop("fastRun", footageOf("run"), 7)};
}

std::vector<rt::Value> swing(double tilt = 0)
{
    return {particleAt("levelStroke", {{"rotationX", tilt}}), oneOf("level_swing")};
}

rt::Value shot(const char* role, double speed, int life, const Fields& more = {})
{
    const auto entry = trigger("shoot", more);
    for (const auto& [key, value] : Fields{{"url", roles + role}, {"speed", speed}, {"survivalTime", life}, {"x", 60}})
        entry.set(key, value);
    return entry;
}

// --- The hero

void addJump(Moves& moves)
{
    const auto leap = footageOf("leap");
    auto& jump = moves.once("jump", footageOf("run"), {{0, 1}, {6, 3.5}, {16, 6}}, nullptr);
    jump.more.emplace_back("playerControlMove", 1);
    Moves::at(jump, 0, {{"frame_trigger", rt::array({trigger("throwUp", {{"speed", 38}}), soundOf("swing_dao")})}});
    for (int step = 2; step < jump.frames - 1; ++step)
        Moves::at(jump, step, {{"input_goto", Moves::onPress("jumpAttack")}});
    for (int step = 8; step < jump.frames; ++step) // so late that the skill, or a dash, ends on the ground
        Moves::at(jump, step, {{"breakoff_self_skill", 1}});
    Moves::at(jump, jump.frames - 1, {{"frame_goto", rt::record({{"action", "jump"}, {"frame", 13}})}});
    moves.once("fastRun_1", leap, {{0, 4}, {2, 1}}).more.emplace_back("playerControlMove", 1); // what a jump lands in

    auto& dive = moves.once("jumpAttack", blowOf("cleave"), {{0, 5}, {2, 6.4}, {4, 8.3}}, nullptr);
    Moves::at(dive, 2, {{"frame_trigger", rt::array({trigger("throwUp", {{"speed", -40}})})}});
    auto& landing = moves.once("jumpAttack_1", leap, {{0, 16}, {4, 23}, {7, 29}});
    Moves::at(landing, 0,
              {{"attack_area", rt::array({Box{-60, 200, 130}.record(1.2)})},
               {"attack_trigger", blowTrigger(heavy)},
               {"frame_trigger", rt::array({particleAt("dust")})}});
}

std::array<Action*, 2> addSkills(Moves& moves, const Footage& sweep, const Footage& leap)
{
    const auto wave = shot("levelWave", 46, 16, {{"hitRemove", 0}, {"oneAttacked", 1}});
    auto& skill =
        moves.strike("K0", {.footage = sweep, .windUp = 4, .after = 7, .shows = {wave, soundOf("level_wave")}});
    auto& special = moves.strike(
        "K_special", {leap,
                      8,
                      8,
                      {{-380, 380, 380, 0, 300}},
                      1.7,
                      finisher,
                      0,
                      {},
                      {particleAt("levelRing"), soundOf("level_quake"), trigger("scene", {{"duration", 5}})}});
    for (const auto& [action, blow] : {std::pair{&skill, 4}, {&special, 8}}) {
        Moves::untouchable(*action, 0, action->frames - 2);
        action->more.emplace_back("breakoff_action_self_skill", 0);
        for (int step = blow + 1; step < action->frames; ++step)
            Moves::at(*action, step, {{"breakoff_self_skill", 1}});
    }
    return {&skill, &special};
}

File hero()
{
    Moves moves(manBody, true);
    addGoing(moves, footageOf("ready"));
    moves.addSuffering();
    addJump(moves);

    moves.strike("attack0", {blowOf("cut"), 2, 6, {ahead}, 1, light, 24, {}, swing(-25), "attack1"});
    moves.strike("attack1", {blowOf("thrust"), 2, 6, {{0, 230, 55}}, 1, light, 36, {}, swing(80), "attack2"});
    moves.strike("attack2", {blowOf("cleave"), 3, 6, {ahead}, 1.15, heavy, 30, {}, swing(), "attack3"});
    moves.strike("attack3", {footageOf("whirl"),
                             4,
                             7,
                             {{-150, 260, 190}},
                             1.3,
                             finisher,
                             60,
                             {},
                             {particleAt("levelWhirl"), oneOf("level_swing")},
                             "attack0",
                             3});

    auto& rush = moves.once("rush", footageOf("lunge"), {{0, 8}, {1, 11}, {5, 17}, {7, 23}});
    for (int step = 0; step < 5; ++step)
        Moves::at(rush, step, {{"distance", 64}});
    Moves::at(rush, 0, {{"frame_trigger", rt::array({soundOf("swing_qiang")})}});
    Moves::untouchable(rush, 0, 4);

    addSkills(moves, blowOf("sweep"), footageOf("leap"));

    auto& seat = moves.loop("readySideHorse", footageOf("ready", "ready_fightHorse"), 30);
    seat.more.emplace_back("horseAction", "ready"); // his aim turns only a horse that stands
    auto& whirl = moves.once("attack0Horse", footageOf("whirl", "whirl_fightHorse"), {{0, 8}, {2, 15}, {4, 21}});
    auto& cleave = moves.once("attack1Horse", footageOf("atk", "atk_fightHorse"), {{0, 6}, {2, 12}, {4, 18}});
    for (auto* seated : {&seat, &whirl, &cleave}) {
        seated->head = 210;
        for (int step = 0; step < seated->frames; ++step)
            Moves::at(*seated, step, {{"defence_area", rt::array({seatedBody.record()})}});
    }
    return person(moves, "fight/mesh/gm1000/action.kv9", figure("fight/texture/gm1000.atf"), "wpm5000",
                  "Bone_weapon_R");
}

// Its frames do the striking for both; the rider only shows it.
File horse()
{
    Moves moves(horseBody, true);
    for (const auto* name : {"ready", "readySideHorse"})
        moves.loop(name, footageOf("ready"), 30);
    moves.loop("walk", footageOf("walk"), 12);
    for (auto* gallop : {&moves.loop("run", footageOf("run"), 6), &moves.loop("fastRun", footageOf("run"), 6)}) {
        Moves::at(*gallop, 0, {{"frame_trigger", rt::array({soundOf("hoofs")})}});
        for (const int step : {1, 4})
            Moves::at(*gallop, step,
                      {{"attack_area", rt::array({Box{40, 190, 70}.record()})},
                       {"attack_trigger", blowTrigger(finisher, false)}});
    }
    auto leap = footageOf("run");
    leap.blow = 5; // its hoofs are off the ground
    auto& strike = moves.strike("attack0", {leap,
                                            1,
                                            4,
                                            {{-120, 220, 230}},
                                            0.9,
                                            heavy,
                                            0,
                                            {},
                                            {particleAt("levelWhirl", {{"y", 70}}), oneOf("level_swing")}});
    const auto [skill, special] = addSkills(moves, footageOf("atk"), footageOf("atk"));

    // From the blow on he steers it again. Sooner, a turn would have it gallop on in place of the blow.
    const auto riderSwings =
        rt::array({trigger("playAction", {{"target", "rider"}, {"action", "attack0Horse"}}),
                   trigger("playAction", {{"target", "rider"}, {"action", "attack1Horse"}, {"rand", 0.5}})});
    for (const auto& [action, swing] : {std::pair{&strike, 0}, {skill, 3}, {special, 7}}) {
        Moves::at(*action, swing, {{"frame_trigger", riderSwings}});
        for (int step = swing + 1; step < action->frames; ++step)
            Moves::at(*action, step, {{"playerFrameControlMove", 1}});
    }
    Moves::untouchable(moves.once("die", footageOf("die"), {{0, 0}, {11, 22}}, nullptr), 0, 11);
    return descriptor(
        moves.role(roles + "hongma/horse.kv9",
                   figure(roles + "hongma/pic.png", rt::record({{"humanReadyAction", "readySideHorse"}}))));
}

// --- The rebels

void swordsman(Moves& moves)
{
    moves.strike("attack0", {blowOf("cut"), 9, 8, {{0, 150, 50}}, 1, light, 20, {}, swing(-25)});
}

void spearman(Moves& moves)
{
    moves.strike("attack0", {blowOf("thrust"), 11, 9, {{0, 240, 30}}, 1, heavy, 50, {}, swing(80)});
}

void archer(Moves& moves)
{
    const auto arrow = shot("levelArrow", 44, 26, {{"y", 128}});
    moves.strike("attack0",
                 {.footage = footageOf("rAtk"), .windUp = 14, .after = 8, .shows = {arrow, soundOf("level_bow")}});
}

void shieldBearer(Moves& moves)
{
    moves.strike("attack0", {blowOf("cleave"), 12, 10, {{0, 150, 55}}, 1, heavy, 20, {}, swing()});
}

void giant(Moves& moves)
{
    const std::vector quake{particleAt("levelQuake"), soundOf("level_quake"), trigger("scene", {{"duration", 6}})};
    moves.strike("attack0", {blowOf("sweep"), 11, 10, {{0, 180, 110}}, 1, heavy, 20, {}, swing(70)});
    moves.strike("K0", {footageOf("leap"), 20, 16, {around}, 1.5, finisher, 0, "circle", quake});
    moves.strike("K1", {footageOf("lunge"), 16, 14, {{-120, 170, 60}}, 1.3, finisher, 260, "strip", swing(80)});
}

void sorcerer(Moves& moves)
{
    const auto flame = [](double angle, bool homes) {
        const auto burst = rt::array({particleAt("levelSplash")});
        return shot("levelFire", homes ? 13 : 24, 60,
                    {{"y", 110}, {"angle", angle}, {"attackSceNext", int(homes)}, {"removeEffect", burst}});
    };
    moves.strike("attack0", {blowOf("cleave"), 9, 8, {ahead}, 1, heavy, 20, {}, swing()});
    moves.strike(
        "K0",
        {.footage = footageOf("ats"), .windUp = 13, .after = 9, .shows = {flame(0, true), soundOf("level_wave")}});
    moves.strike("K1", {.footage = footageOf("summon"),
                        .windUp = 16,
                        .after = 10,
                        .shows = {flame(-25, false), flame(0, false), flame(25, false), soundOf("level_wave")}});
    moves.strike("K2", {footageOf("summon"),
                        20,
                        12,
                        {around},
                        1.4,
                        finisher,
                        0,
                        "circle",
                        {particleAt("levelBlaze"), soundOf("level_quake")}});
}

struct Enemy
{
    const char* role;
    Rebel looks;
    const char *stance, *weapon;
    double scale;
    void (*addAttacks)(Moves&);
};
constexpr Enemy enemies[] = {{"rebelSword", Rebel::swordsman, "swordReady", "wpm5002", 0.92, &swordsman},
                             {"rebelSpear", Rebel::spearman, "spearReady", "wpm5001", 1, &spearman},
                             {"rebelBow", Rebel::archer, "rAtk_ready", "wpm5008", 0.95, &archer},
                             {"rebelShield", Rebel::shieldBearer, "swordReady", "wpm5002", 1.03, &shieldBearer},
                             {"rebelGiant", Rebel::giant, "ready", nullptr, 1.6, &giant},
                             {"rebelSorcerer", Rebel::sorcerer, "ready", nullptr, 1.2, &sorcerer}};

File rebel(const Enemy& enemy)
{
    const bool shoots = enemy.looks == Rebel::archer;
    Moves moves(manBody, false);
    const auto going = addGoing(moves, footageOf(shoots ? "rAtk_ready" : "ready", enemy.stance));
    for (auto* action : going) // the shield is up for as long as he does nothing else
        if (enemy.looks == Rebel::shieldBearer)
            action->more.insert(action->more.end(), {{"actionDefense", 1}, {"elementDefenceRule", "shield_defence"}});
    moves.addSuffering();
    enemy.addAttacks(moves);
    auto fields = figure("pic.atf", rt::record({{"pointerScale", enemy.scale}}));
    fields.emplace_back("remote", int(shoots));
    return person(moves, "body.kv9", fields, enemy.weapon, shoots ? "Bone_weapon_L" : "Bone_weapon_R");
}

// --- What flies and what lies about

File bullet(std::string mesh, const Box& box, double weight, Force force, Fields more = {})
{
    Moves moves(box, false);
    for (const auto* name : {"ready", "fastRun"}) {
        auto& flight = moves.loop(name, {"ready", 2}, 1);
        Moves::untouchable(flight, 0, 0);
        if (force == finisher) flight.more.emplace_back("brokenDefense", 1);
        if (weight > 0)
            Moves::at(
                flight, 0,
                {{"attack_area", rt::array({box.record(weight)})}, {"attack_trigger", blowTrigger(force, false)}});
    }
    return descriptor(moves.role(std::move(mesh), std::move(more)));
}

File pickUp(const char* gift, double share)
{
    const auto gives =
        rt::record({{gift, share}, {"trigger", rt::array({particleAt("heal"), soundOf("level_pickUp")})}});
    return descriptor(
        {.mesh = "body.kv9", .textures = {{"pic", "pic.atf"}}, .more = {{"gives", gives}, {"useShadow", 1}}});
}

void addBody(Files& files, const std::string& folder, const Sculpture::Result& body, const Rig* rig = nullptr,
             Clips clips = {})
{
    files[folder + "/body.kv9"] = {modelFile(body, rig, std::move(clips)), true};
    files[folder + "/pic.atf"] = {encoded(*body.texture, true)};
}

Files bodies()
{
    std::vector<std::function<void(Files&)>> jobs{
        [](Files& made) { made[pack + "/level.kv9anim"] = {clipsFile(levelClips()), true}; },
        [](Files& made) {
            const Rig rod({{"rod", "", {0, 0, 0}, {1, 0, 0}}});
            addBody(made, roles + "levelArrow", flyingArrow(rod.joints()), &rod,
                    {clip(rod, {"ready", 2, true, [](Posture&, double) {}})});
            addBody(made, roles + "fighterg31081", guideArrow());
            addBody(made, "fight/prop/buns", steamedBuns());
            addBody(made, "fight/prop/wine", wineJar());
        }};
    for (const auto& enemy : enemies)
        jobs.push_back([&enemy](Files& made) { addBody(made, roles + enemy.role, modelOf(enemy.looks), &humanRig()); });
    return inParallel(jobs);
}

Files descriptors()
{
    const Fields painted{{"texture", rt::record({{"pic", rt::record({{"url", "pic.atf"}})}})},
                         {"mesh_texture", rt::record({{"body", rt::array({"pic"})}})},
                         {"skeletonJoints", 3}};
    Files files{{pack + "/data", descriptor({.mesh = "level.kv9anim", .more = {{"onlyAnimations", 1}}})},
                {roles + "gm1000_level/data", hero()},
                {roles + "levelHorse/data", horse()},
                {roles + "levelArrow/data", bullet("body.kv9", {-30, 50, 10, -10, 10}, 1, light, painted)},
                {roles + "levelWave/data", bullet(effectAsMesh("levelWave"), {-40, 70, 130}, 1.5, finisher)},
                {roles + "levelFire/data", bullet(effectAsMesh("levelFire"), {-30, 30, 30, -30, 30}, 1.1, heavy)},
                {"world/prop/flysoul/data", bullet(effectAsMesh("levelSoul"), {}, 0, light)},
                {roles + "fighterg31081/data", descriptor({.mesh = "body.kv9", .textures = {{"pic", "pic.atf"}}})},
                {"fight/prop/buns/data", pickUp("life", 0.3)},
                {"fight/prop/wine/data", pickUp("gauge", 0.5)}};
    for (const auto& enemy : enemies)
        files[roles + enemy.role + "/data"] = rebel(enemy);
    return files;
}

// One set of actions serves every weapon.
rt::Value weaponRows()
{
    const auto weapons = rt::array();
    for (const auto* model : {"wpm5000", "wpm5001", "wpm5002", "wpm5003", "wpm5004"})
        weapons.push(rt::record({{"animationType", "level"}, {"modle", model}}));
    return rt::record({{"arpgWeaponData", weapons}});
}

} // namespace

extern const Feature fighters, fighterBodies;
const Feature fighters{.name = "fighters", .tables = {{"fight", &weaponRows}}, .files = &descriptors};
const Feature fighterBodies{.name = "fighterBodies", .files = &bodies};

} // namespace content
