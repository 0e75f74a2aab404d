// The three levels: who comes when, and what is said. world/game/GameCopyBase.h tells what their records mean.
#include "content/features/levels.h"

#include "content/features/levelLands.h"
#include "content/features/rebels.h"
#include "content/make/Roles.h"
#include "runtime/value/Json.h"

namespace content {

using namespace levelLands;
using rt::Value;

namespace {

// --- Actions

Value act(const char* type, const Fields& fields = {})
{
    const auto action = rt::record({{"type", type}});
    for (const auto& [key, value] : fields)
        action.set(key, value);
    return action;
}

using Actions = std::vector<Value>;

Actions operator+(Actions first, const Actions& more)
{
    first.insert(first.end(), more.begin(), more.end());
    return first;
}

Value after(int steps, const Value& action) { return action.set("delay", steps), action; }
Value title(const char* text) { return act("addTitles", {{"text", text}}); }
Value show(const char* id, int x, int z) { return act("showObject", {{"id", id}, {"x", x}, {"z", z}}); }

Value tip(const char* button)
{
    return act("buttonTip", {{"buttonID", button}, {"autoRemove", true}, {"buttonOkShow", true}});
}

struct Line
{
    const char *who, *text, *look = "";
};

Value talk(const char* id, std::initializer_list<Line> lines)
{
    const auto all = rt::array();
    for (const auto& [who, text, look] : lines)
        all.push(rt::record({{"who", who}, {"text", text}, {"look", look}}));
    return act("script", {{"id", id}, {"lines", all}});
}

// --- Groups of rebels, each a letter: a sword, a spear, a bow, a shield

constexpr std::pair<char, const char*> letters[] = {
    {'s', "rebelSword"}, {'p', "rebelSpear"}, {'b', "rebelBow"}, {'h', "rebelShield"}};

struct Group
{
    std::string_view kinds;
    int x, z;
    int abreast = 3; // along z; the others stand behind them
    int spacing = 130;
};

// One after the other, each in a puff of dust; or all at once, where nobody sees it.
Actions placed(const Group& group, bool isSeen = true, bool byHero = false)
{
    Actions all;
    for (int index = 0; const char letter : group.kinds) {
        const int x = group.x + index / group.abreast * 120,
                  z = group.z + (2 * (index % group.abreast) + 1 - group.abreast) * group.spacing / 2;
        const auto kind = std::ranges::find(letters, letter, &std::pair<char, const char*>::first);
        all.push_back(after(isSeen ? 1 + index : 0, show(kind->second, x, z)));
        all.back().set("xOnPlayer", byHero);
        ++index;
    }
    return all;
}

// --- A level in the making. The two on foot are for whoever trains his general a little, or fights himself: by auto
// fight one as he came falls near their end.

constexpr int everLasting = 1000000;

class Level
{
public:
    Level(const char* map, const Value& air, int seconds, const char* atEndOfTime, double fierceness = 1,
          double endurance = 1)
        : fierceness_(fierceness),
          endurance_(endurance)
    {
        record = rt::json::parse(R"({"gameClass": "GameCopyFightUI", "userInput": "GameUserInputDeviceFight2D",
            "versionLimitMin": 1, "masterAngle": 20, "conditions": {}, "sceneStop": {}, "sceneArea": {}, "targetPointArr": [], "monsters": {},
            "gameLevel": {"scene": {}, "monster": [], "event": [{"type": "die", "action": [{"type": "failed"}]}]},
            "perLoadParticleArr": ["levelStroke", "levelWhirl", "levelSplash", "levelRing", "levelQuake", "levelBlaze",
                                   "dust", "heal"]})");
        record["gameLevel"]["scene"].set("id", map);
        record.set("measure",
                   rt::record({{"attack", newcomer.attack}, {"defence", newcomer.defence}, {"life", newcomer.life}}));
        record.set("methodArr", air);
        const auto limit = act("timer", {{"id", "limit"},
                                         {"interval", seconds * 15},
                                         {"timeType", 1},
                                         {"showTimer", true},
                                         {"action", rt::array({act(atEndOfTime)})}});
        on("gameInit", {},
           {act("addEvent", {{"event", rt::array({limit})}}), act("camerafightlookatoffset", {{"lookAtOffset", 130}})});
        addRebels();
    }

    void on(const char* type, const Fields& keys, const Actions& actions) const
    {
        const auto event = act(type, keys);
        event.set("action", rt::array(actions));
        record["gameLevel"]["event"].push(event);
    }

    void add(const char* id, const Value& kind, const Fields& more = {}) const
    {
        const auto entry =
            rt::record({{"id", id}, {"className", rt::record({{"mode", 0}, {"idArr", rt::array({id})}})}});
        for (const auto& [key, value] : more)
            entry.set(key, value);
        record["monsters"].set(id, kind);
        record["gameLevel"]["monster"].push(entry);
    }

    // For the arrow, and for the hero's mind. The points stand in the order of x.
    void leadTo(int x) const
    {
        const auto points = record["targetPointArr"];
        int place = 0;
        while (place < points.size() && points[place]["x"].number() < x)
            ++place;
        points.insert(place, rt::record({{"x", x}, {"y", 0}, {"z", -60}}));
    }

    // --- The course of a fight: each of these follows upon the one before

    // When the hero has come so far.
    void reach(int x, const Actions& actions)
    {
        const auto id = rt::textOf("at", ++stages_);
        record["conditions"].set(
            id, rt::record({{"type", "playerAttri"}, {"param", "uid"}, {"attri", "x"}, {"op", ">="}, {"value", x}}));
        leadTo(x + 300);
        stage(id, actions);
    }

    // When no more than so many of the rebels that have come stand. Those who lie count as dead only when they are
    // gone, and the music would have changed by then.
    void beaten(int left, const Actions& actions)
    {
        const auto id = rt::textOf("down", ++stages_);
        record["conditions"].set(id, rt::record({{"type", "score"}, {"op", ">="}, {"value", rebels_ - left}}));
        stage(id, actions);
    }

    Actions wave(std::initializer_list<Group> groups, bool isSeen = true)
    {
        Actions all;
        for (const auto& group : groups) {
            coming_ += int(group.kinds.size());
            all = all + placed(group, isSeen);
        }
        return all;
    }

    void count() { rebels_ += std::exchange(coming_, 0); } // those of a wave that no stage brings

    // The next stage waits for this event, not for the one before it.
    Value& following(const char* type, const Fields& keys)
    {
        on(type, keys, {});
        return last_ = record["gameLevel"]["event"][record["gameLevel"]["event"].size() - 1]["action"];
    }

    // A barricade that nobody passes toward greater x.
    Value close(int x) const
    {
        const auto id = rt::textOf("line", x), wall = rt::textOf("wall", x);
        record["sceneStop"].set(
            id, rt::record({{"type", "x"}, {"param", x - 90}, {"stop", true}, {"side", 1}, {"object", wall}}));
        add(wall.c_str(),
            rt::record({{"type", "DisplayObject"}, {"url", "fight/arpgScene/things/barricade"}, {"useShadow", 0}}),
            {{"x", x}, {"z", -50}});
        return act("addSceneLine", {{"id", id}});
    }

    static Actions open(int x)
    {
        return {act("playparticle", {{"className", "levelQuake"}, {"x", x}}),
                act("playsound", {{"className", "level_quake"}}),
                act("removeSceneLine", {{"id", rt::textOf("line", x)}})};
    }

    // With him falls what is left of his men.
    void addBoss(const char* id, double life, const Actions& atDeath)
    {
        ++bosses_;
        const auto kind = fighter(id, life);
        kind.set("id", "boss");
        kind.set("showLifeMode", 1);
        kind.set("heightArea", circle(55));
        add(id, kind,
            {{"isBoss", true},
             {"character", id},
             {"guardDis", 5000},
             {"areaID", "rebels"},
             {"clearArea", true},
             {"event", rt::array({act("die", {{"action", rt::array(atDeath)}})})}});
    }

    void addHorse(int x, int z, bool isThere) const
    {
        add("horse",
            rt::record({{"url", "fight/role/levelHorse"},
                        {"groupID", "funny"},
                        {"canBeRide", true},
                        {"isAttack", 1},
                        {"life", newcomer.life * 1000},
                        {"attack", newcomer.attack},
                        {"defence", newcomer.defence * 20},
                        {"speed", 36},
                        {"showLifeMode", 1},
                        {"hasHitAction", 0},
                        {"beAimed", false}}),
            {{"x", x}, {"z", z}, {"rotationY", 0}, {"showType", isThere ? "now" : "later"}});
    }

    static Value circle(int radius) { return rt::array({rt::record({{"radius", radius}})}); }

    int foes() const { return rebels_ + bosses_; } // all that stages bring

    Value record;

private:
    void stage(const std::string& id, const Actions& actions)
    {
        const auto own = rt::array(Actions{act("removeEvent", {{"eventID", rt::array({id})}})} + actions);
        const auto condition = rt::record({{"mode", 0}, {"condition", rt::array({id})}});
        const auto watch = act(
            "timer", {{"id", id}, {"interval", 3}, {"repeat", everLasting}, {"condition", condition}, {"action", own}});
        last_.push(act("addEvent", {{"event", rt::array({watch})}}));
        last_ = own;
        count();
    }

    // The kinds of rebels are measured against a hero of attack 130, defence 100 and life 1000, and a blow takes what
    // the square of the attack is to the defence. Here they get the same measure against a new player's general.
    Value fighter(std::string_view key, double life = 1) const
    {
        const auto& rebel = *std::ranges::find(rebelKinds, key, &RebelKind::key);
        const double toughness = newcomer.attack / 130,
                     harm = fierceness_ * newcomer.defence / 100 * newcomer.life / 1000;
        return rt::record({{"id", "rebel"},
                           {"name", rebel.name},
                           {"url", rt::textOf("fight/role/", key)},
                           {"censusId", key},
                           {"groupID", "monster"},
                           {"input", "ArcadeInput"},
                           {"life", std::round(rebel.maxLife * toughness * endurance_ * life)},
                           {"attack", std::round(rebel.attack * std::sqrt(harm))},
                           {"defence", std::round(rebel.defence * toughness)},
                           {"speed", rebel.speed},
                           {"isAttack", 1},
                           {"isBeAttacked", 1},
                           {"isBeAttackFly", !rebel.isBoss},
                           {"showLifeMode", 3},
                           {"warnDis", 1500}, // a wave is heard as soon as it comes
                           {"attackDis", 2200},
                           {"heightArea", circle(30)}});
    }

    void addRebels() const
    {
        const auto spoils = rt::json::parse(R"([{"id": "buns", "weight": 55}, {"id": "wine", "weight": 45}])");
        for (const auto& [letter, key] : letters) {
            const auto kind = fighter(key);
            kind.set("flySoulNum", letter == 'h');
            const auto dies = rt::array(
                {act("addprop", {{"id", "self"}, {"round", letter == 'h' ? 30 : 6}, {"mode", 1}, {"props", spoils}}),
                 act("removeObject", {{"id", "self"}})});
            const auto comes = rt::array({after(1, act("playparticle", {{"id", "self"}, {"className", "dust"}}))});
            add(key, kind,
                {{"dynamic", true},
                 {"character", key},
                 {"guardDis", 2400},
                 {"areaID", "rebels"},
                 {"event", rt::array({act("die", {{"action", dies}}), act("init", {{"action", comes}})})}});
        }
        for (const auto* food : {"buns", "wine"})
            add(food,
                rt::record({{"type", "Prop"},
                            {"url", rt::textOf("fight/prop/", food)},
                            {"life", 1},
                            {"showLifeMode", 1},
                            {"scale", 1.4}}),
                {{"dynamic", true}});
    }

    double fierceness_, endurance_; // of all rebels: how hard they strike, and how much they bear
    Value last_;
    int stages_ = 0, rebels_ = 0, coming_ = 0, bosses_ = 0;
};

Value fog(std::uint32_t color, int from, int to)
{
    return rt::array({act("FogMethod", {{"fogColor", color}, {"minDistance", from}, {"maxDistance", to}})});
}

constexpr auto elder = "里正", giant = "撼山力士", sorcerer = "玄火道人", scout = "斥候";
constexpr int terraceLeft = terraceMiddle - 500, terraceRight = terraceMiddle + 300;

// clang-format off
Level villageByDay()
{
    Level level(village, fog(0xF0E3C8, 2000, 8000), 420, "failed", 2.75);
    level.addBoss("rebelGiant", 1.5, {act("win")});
    level.following("gameInit", {}).append(rt::array({
        level.close(streetEnd), level.close(marketEnd), level.close(laneEnd),
        talk("opening", {{elder, "将军来得正好！乱军抢粮，还用拒马封了街。时辰一到还没斩下贼首，村子便守不住了！"}})}));
    level.on("playScriptOver", {{"scriptID", "opening"}}, {title("青石村"), act("joystickTip", {{"angle", 0}, {"autoRemove", false}})});

    level.reach(550, level.wave({{"sss", 1500, -60}}) + Actions{act("removeJoystickTip"), tip("attack")});
    level.beaten(2, level.wave({{"ssss", firstAlley - 115, alleyDepth, 2}, {"ssp", 2300, -100}}));
    level.beaten(4, level.wave({{"sspss", secondAlley - 115, alleyDepth, 2}, {"ssss", 100, -60, 4}}) + Actions{tip("K0")});
    level.beaten(5, level.wave({{"spsps", firstAlley - 115, alleyDepth, 2}, {"sshss", 2250, -60, 5}}));
    level.beaten(0, Level::open(streetEnd) + Actions{show("buns", 2450, 0)});

    level.reach(3100, level.wave({{"ssspsss", 4300, -60, 4}, {"b", terraceLeft, terraceDepth}, {"b", terraceRight, terraceDepth}}) +
                          Actions{title("集市"), tip("jump")});
    level.beaten(5, level.wave({{"sspshpss", 5400, 0, 4}, {"sspsss", 3000, 0}}));
    level.beaten(8, level.wave({{"spsshsps", 5400, 0, 4}, {"sssps", 3000, 0}, {"bsb", terraceLeft, terraceDepth, 1}}) + Actions{tip("K_special")});
    level.beaten(0, Level::open(marketEnd) + Actions{show("wine", 5650, -100)});

    level.reach(6100, level.wave({{"hhhpsp", 7300, -100}, {"sssb", thirdAlley - 115, alleyDepth, 2}}) + Actions{title("后巷"), tip("auto")});
    level.beaten(5, level.wave({{"ssspssss", 5200, 0, 4}, {"sphsbb", 7650, -100}}) + Actions{act("removeButtonTip", {{"buttonID", "auto"}})});
    level.beaten(7, level.wave({{"sspsps", thirdAlley - 115, alleyDepth, 2}, {"shsspsss", 7550, -100, 4}}));
    level.beaten(0, Level::open(laneEnd) + Actions{show("buns", 7900, -100)});

    level.reach(8500, {show("rebelGiant", 9400, 150),
                       after(2, talk("boss", {{giant, "哪来的小将，敢坏爷爷的买卖？吃我一锤！", "rebelGiant"}}))});
    level.on("playScriptOver", {{"scriptID", "boss"}}, level.wave({{"sps", 9650, -350}, {"sps", 9650, 450}}) + Actions{title(giant)});
    level.count();
    level.beaten(4, level.wave({{"ssps", 8200, 0, 4}, {"ssps", 9750, 0, 4}}));
    return level;
}

Level nightRaid()
{
    constexpr int ambush = 2850, pass = 4600, roadEnd = 8200;
    Level level(road, fog(0xC9835A, 300, 6000), 480, "failed", 4.6, 1.15);
    level.addBoss("rebelSorcerer", 2.2, {act("win")});
    level.addHorse(pass + 700, -60, true);
    level.add("ally",
              rt::record({{"type", "Master"}, {"name", scout}, {"showName", true}, {"gid", "g1002"}, {"url", "gm1000_level"},
                          {"groupID", "master"}, {"input", "GameUserAiInput"}, {"life", newcomer.life * 2},
                          {"attack", newcomer.attack * 0.7}, {"defence", newcomer.defence}, {"speed", 22}, {"isAttack", 1},
                          {"isBeAttacked", 1}, {"wushuangTime", 60}, {"heightArea", Level::circle(30)}}),
              {{"showType", "now"}, {"character", "charHLW1"}, {"guardDis", 2400}});

    level.following("gameInit", {}).append(rt::array({
        level.close(pass),
        talk("opening", {{scout, "将军，青石村起火了！末将随你同去。时辰一到还没斩下贼首，便是败了。", "ally"}})}));
    level.on("playScriptOver", {{"scriptID", "opening"}}, {title("暮色山道")});
    level.reach(500, level.wave({{"sspss", 1700, 0}}));
    level.reach(ambush, level.wave({{"hhhspsps", ambush + 800, 0, 4}, {"ssspsssb", ambush - 1100, 0, 4}}) + Actions{title("有埋伏！")});
    level.beaten(7, level.wave({{"shhspspsbb", pass - 600, 0, 4}}));
    level.beaten(0, Level::open(pass) + Actions{title("前有战马，近身即可骑乘")} +
                        level.wave({{"ssssspssss", pass + 2400, 0, 5}, {"sspssssspsss", pass + 3200, 0, 4}}, false));
    level.beaten(0, {});

    const auto burning = flames();
    burning.set("methodArr", fog(0x2E1A22, 200, 4700));
    level.reach(roadEnd, {act("removeObject", {{"id", "horse"}}), act("setMap", {{"className", village}, {"strong", burning}})});
    level.following("setMap", {{"className", village}}).append(rt::array({
        act("camerafightlookatoffset", {{"lookAtOffset", 130}}), show("uid", 3050, -60), act("setCamera"), show("ally", 3000, 150),
        show("buns", 3350, -60), level.close(marketEnd), level.close(laneEnd), title("火烧青石村")}));
    level.reach(4000, level.wave({{"hhhhspsp", 4900, -60, 4}, {"bbb", terraceLeft, terraceDepth, 1}, {"bb", terraceRight, terraceDepth, 1}}));
    level.beaten(9, level.wave({{"sspshpssssps", 5300, 0, 4}, {"sspsshsss", 2950, 0}}));
    level.beaten(0, Level::open(marketEnd) + Actions{show("wine", 5650, -100)});
    level.reach(6300, level.wave({{"hhhpspbb", 7450, -100, 4}, {"sspsss", thirdAlley - 115, alleyDepth, 2}, {"sspsssps", 5200, 0, 4}}));
    level.beaten(0, Level::open(laneEnd) + Actions{show("buns", 7900, -100)});

    level.reach(8500, {show("rebelSorcerer", 9400, 200),
                       after(2, talk("boss", {{sorcerer, "这一把火，是贫道替天行道。将军也一并化了吧！", "rebelSorcerer"}}))});
    level.on("playScriptOver", {{"scriptID", "boss"}}, level.wave({{"hsps", 9600, -350, 2}, {"hsps", 9600, 450, 2}}) + Actions{title(sorcerer)});
    level.count();
    level.beaten(2, level.wave({{"sspsb", 8200, 0, 5}, {"sspsb", 9750, 0, 5}}));
    return level;
}

Value ride()
{
    Level level(road, fog(0xF0E3C8, 1800, 7000), 180, "win", 2.5);
    level.addHorse(100, -60, true);
    level.leadTo(roadLength - 5000);

    // Who stands still is found all the same, and by more of them with each minute.
    const auto patrol = [](std::string_view kinds, int z, int interval) {
        const auto timer = act("timer", {{"interval", interval}, {"repeat", everLasting}, {"action", rt::array(placed({kinds, 1800, z}, false, true))}});
        return act("addEvent", {{"event", rt::array({timer})}});
    };
    level.on("gameInit", {}, Actions{title("单骑突围"), after(48, title("撑过三分钟便是得胜")), patrol("spb", 0, 150), after(600, patrol("ssps", -200, 170)), after(1500, patrol("sspssh", 200, 190))} +
                                 placed({"ssss", 1900, 0, 4}, false) + placed({"ssssss", 4200, 0}, false) + placed({"sspsss", 7000, 0}, false));

    const auto sections = rt::array();
    for (const std::string_view crowd : {"ssss", "sspss", "ssspsss", "sspsssps", "spsshsssps", "sspsshspssbs", "spsshsspsshssbs", "sphsspsshspssshsbb"})
        sections.push(rt::array(placed({crowd, -2400, -120, 4}, false) + placed({crowd, -400, 150, 4}, false) +
                                placed({crowd, 1600, 0, 6}, false) + Actions{show("buns", 2700, 0)}));
    level.record["gameLevel"].set("section", sections);
    return level.record;
}
// clang-format on

Files files()
{
    return {{"fight/gamelevel/village/data", dataFile(villageByDay().record)},
            {"fight/gamelevel/nightRaid/data", dataFile(nightRaid().record)},
            {"fight/gamelevel/ride/data", dataFile(ride())}};
}

} // namespace

int villageFoes() { return villageByDay().foes(); }
int nightRaidFoes() { return nightRaid().foes(); }

extern const Feature levels;
const Feature levels{.name = "levels", .files = &files};

} // namespace content
