#include "tests/localserver/Siege.h"

#include "basic/usrdtsystem/rules/Kings.h"
#include "localserver/Commands.h"
#include "localserver/Control.h"
#include "runtime/value/Json.h"
#include "runtime/value/Random.h"
#include "runtime/value/Text.h"

namespace fs = std::filesystem;
using namespace server;
using rt::Value;

namespace {

const fs::path folder = "tests/localserver/sieges";
constexpr int eventCommand = 86, manyTimes = 40;
constexpr std::int64_t beginning = 2'085'969'600; // a Thursday's noon, the 7th of a month that is yet to come
constexpr const char* purses[]{"gameMoney", "food", "userMoney", "userMoneyReal", "vipIntegral"};

std::vector<std::string> linesOf(const std::string& script)
{
    std::vector<std::string> lines;
    std::ifstream file(folder / script);
    for (std::string line; std::getline(file, line);)
        if (line.starts_with("with "))
            std::ranges::move(linesOf(line.substr(5)), back_inserter(lines));
        else if (!line.empty() && line[0] != '#')
            lines.emplace_back(rt::trim(line));
    return lines;
}

// The words before the record, and the record.
std::pair<std::vector<std::string>, std::string> partsOf(const std::string& line)
{
    const auto brace = std::min(line.find('{'), line.size());
    return {rt::split(rt::trim(line.substr(0, brace)), " "), line.substr(brace)};
}

bool isCommand(const std::vector<std::string>& words)
{
    return words[0] != "expect" && words[0] != "give" &&
           (rt::plainIndex(words.back()) >= 0 || std::ranges::count(words, "event"));
}

// --- Spoiling

std::vector<Value> poisonsFor(const Value& sound, const std::string& own, const std::string& other)
{
    constexpr double endless = std::numeric_limits<double>::infinity();
    static const Value deep = rt::json::parse(std::string(300, '[') + std::string(300, ']'));
    std::vector<Value> all{{},
                           nullptr,
                           true,
                           -1,
                           0,
                           0.5,
                           999,
                           2147483647,
                           -2147483648.0,
                           4294967297.0,
                           1e300,
                           endless,
                           std::nan(""),
                           "",
                           "1",
                           "ver",
                           std::string(5000, 'x'),
                           own,
                           other,
                           "qmPve" + other,
                           "personal" + other,
                           "r9p",
                           rt::array(),
                           rt::record(),
                           deep,
                           rt::array({rt::deepCopy(sound)}),
                           rt::record({{"0", rt::deepCopy(sound)}})};
    if (sound.isNumber()) all.insert(all.end(), {-sound.number(), sound.number() + 0.5, sound.number() + 1});
    if (sound.isArray())
        for (const int times : {2, 300}) {
            all.push_back(rt::array());
            for (int i = 0; i < times; ++i)
                all.back().append(rt::deepCopy(sound));
        }
    return all;
}

// Calls with each member of the tree, at any depth, and with the way to put another value in its place.
void eachMember(const Value& tree, const std::function<void(const Value&, const std::function<void(Value)>&)>& visit)
{
    if (tree.isArray())
        for (int i = 0; i < tree.size(); ++i)
            visit(tree[i], [&](Value other) { tree.set(i, other); }), eachMember(tree[i], visit);
    if (!tree.isRecord()) return;
    for (const auto& [key, sound] : rt::deepCopy(tree).entries())
        visit(tree[key], [&, key = key](Value other) { tree.set(key, other); }), eachMember(tree[key], visit);
}

// --- Judging

bool isFreeGain(std::map<std::string, double> before, std::map<std::string, double> after)
{
    return std::ranges::none_of(before, [&](const auto& one) { return after[one.first] < one.second; }) &&
           std::ranges::any_of(after, [&](const auto& one) { return before[one.first] < one.second; });
}

bool isFinite(const Value& tree)
{
    for (const Value member : tree.items())
        if (!isFinite(member)) return false;
    return !tree.isNumber() || std::isfinite(tree.number());
}

int levelsOf(const Value& tree)
{
    int levels = 0;
    for (const Value member : tree.items())
        levels = std::max(levels, levelsOf(member));
    return levels + 1;
}

bool isCount(const Value& number) { return number.isInt() && number.number() >= 0; }

} // namespace

// The realm is made after the clock has been set, so that its calendar is the same on every day of testing.
Siege::Siege()
{
    rt::seedRandom(1);
    rt::File::setRoots(fs::canonical("/proc/self/exe").parent_path() / "../release/data", path);
    World& world = world_.emplace(features_, true);
    world.clock.advance(beginning - world.clock.seconds());
    world.realms.clear();
    realm_ = world.realms
                 .emplace_back(
                     std::make_unique<Realm>(std::vector{1}, rt::File::beside("siege"), world.clock, world.content))
                 .get();
    features_ = allFeatures();
    for (const Feature* feature : features_)
        if (feature->begin) world.act(*realm_, feature->name, [&] { feature->begin(*realm_); });
    for (std::string* uid : {&own_, &other_}) {
        world.act(*realm_, "joining", [&] {
            Player player = realm_->addPlayer();
            *uid = player.uid();
            for (const Feature* feature : features_)
                if (feature->join) feature->join(player);
        });
    }
}

// --- Scripts

std::vector<std::string> Siege::scripts()
{
    std::vector<std::string> names;
    for (const auto& file : fs::directory_iterator(folder))
        names.push_back(file.path().filename());
    std::ranges::sort(names);
    return names;
}

std::set<std::string> Siege::namedInScripts()
{
    std::set<std::string> names;
    for (const std::string& script : scripts())
        for (const std::string& line : linesOf(script))
            if (const auto words = partsOf(line).first; isCommand(words) && words[0] != "refused")
                names.insert(words.back().substr(0, words.back().find('/')));
    return names;
}

void Siege::play(const std::string& script)
{
    const auto lines = linesOf(script);
    for (auto line = lines.begin(); line != lines.end(); ++line) {
        SCOPED_TRACE(*line);
        if (*line != "loop") {
            playLine(*line, false);
            continue;
        }
        const auto first = line + 1;
        line = std::find(first, lines.end(), "end");
        SCOPED_TRACE(*first);
        playLoop({first, line});
    }
    for (const Value entry : world_->journal.entries().items())
        EXPECT_FALSE(entry.has("why")) << rt::json::write(entry); // of a verb or a second
}

void Siege::playLine(const std::string& pattern, bool isInLoop)
{
    const std::string line = rt::replaceAll(rt::replaceAll(pattern, "@", own_), "%", other_);
    const auto [words, record] = partsOf(line);
    const auto says = [&, &words = words](const char* word) { return std::ranges::count(words, word); };
    if (says("print")) return void(std::cout << words[1] << " " << rt::json::write(at(words[1])) << std::endl);
    if (says("control")) return control(*world_, filled(rt::json::parse(record)));
    if (says("give")) {
        for (std::size_t i = 1; i < words.size(); i += 2)
            realm_->player(own_).give(
                rt::record({{"type", 3}, {"id", words[i]}, {"num", rt::plainIndex(words.at(i + 1))}}));
        return void(realm_->publish());
    }
    if (says("expect")) {
        EXPECT_EQ(rt::json::write(at(words.at(1)).orElse(nullptr)), words.at(2));
        return;
    }
    if (says("second")) {
        for (Player player : {realm_->player(own_), realm_->player(other_)})
            for (const Feature* feature : features_)
                if (feature->second) world_->act(*realm_, feature->name, [&] { feature->second(player); });
        return;
    }
    if (!says("other") && !says("refused") && !isInLoop) {
        spoil(commandOf(line));
        if (!says("endless")) repeat(commandOf(line), says("often") ? manyTimes - 1 : 1);
        expectNothingLeft();
    }
    rt::seedRandom(1);
    const std::string why = attempt(commandOf(line)); // anew, since time has passed
    why.empty() ? void(realm_->publish()) : realm_->revert();
    if (says("refused"))
        EXPECT_NE(why, "");
    else if (!isInLoop)
        EXPECT_EQ(why, "");
}

// The first round has to be carried out whole, and may bring what is there to be had once.
void Siege::playLoop(const std::vector<std::string>& lines)
{
    const auto ofBoth = [&] {
        Holdings sum = holdingsOf(own_);
        for (const auto& [id, num] : holdingsOf(other_))
            sum[id] += num;
        return sum;
    };
    for (const std::string& line : lines)
        playLine(line, false);
    const Holdings before = ofBoth();
    for (int round = 0; round < 3; ++round)
        for (const std::string& line : lines)
            playLine(line, true);
    EXPECT_FALSE(isFreeGain(before, ofBoth()));
}

Siege::Command Siege::commandOf(const std::string& line)
{
    const auto [words, record] = partsOf(line);
    const Player sender = realm_->player(std::ranges::count(words, "other") ? other_ : own_);
    const std::string area = std::ranges::count(words, "shared") ? sender.pvpKey() : sender.worldKey();
    if (!std::ranges::count(words, "event"))
        return {sender.uid(), area, rt::plainIndex(words.back()), filled(rt::json::parse(record))};
    const Value ask = eventAsk(words.back(), {});
    ask.set("data", filled(rt::json::parse(record)));
    return {sender.uid(), area, eventCommand, ask};
}

// NAME/MISSION, or by the first mission that has it.
Value Siege::eventAsk(const std::string& named, const Value& data)
{
    auto words = rt::split(named, "/");
    for (const auto& [id, row] : world_->content.table("storyConfigMerge").entries())
        if (row["actionData"] == words[0] && row["ruleObj"].has("start_0")) words.push_back(id.text());
    if (!realm_->peek("personal" + own_)["9"]["mission"][words.at(1)]["running"].truthy())
        control(*world_, rt::record({{"opening", rt::record({{"uid", own_}, {"missId", words[1]}})}}));
    return rt::record({{"name", words[0]}, {"missId", words[1]}, {"data", data}});
}

Value Siege::filled(const Value& pattern) const
{
    eachMember(pattern, [&](const Value& member, const auto& replace) {
        const std::string text(member.text());
        if (!text.starts_with('$')) return;
        Value found = text == "$king" ? game::rules::defaultKing().general : at(text.substr(text[1] == '#' ? 2 : 1));
        if (text[1] == '#')
            for (const auto& [key, last] : Value(found).entries())
                found = key;
        for (const auto& [key, item] : at("personal" + own_ + ".3.props").entries())
            if (item["id"] == text.substr(1)) found = key;
        EXPECT_FALSE(found.isNothing()) << text;
        replace(rt::deepCopy(found));
    });
    return pattern;
}

Value Siege::at(const std::string& path) const
{
    if (const auto plus = path.find('+'); plus != path.npos)
        return at(path.substr(0, plus)).number() + at(path.substr(plus + 1)).number();
    const auto keys = rt::split(path, ".");
    Value found = realm_->peek(keys[0]).orElse(world_->content.table(keys[0]));
    for (const std::string& key : std::span(keys).subspan(1))
        found = found[Value(key)];
    return found;
}

// --- Attacks

std::string Siege::attempt(const Command& command)
{
    constexpr std::clock_t longest = 2 * CLOCKS_PER_SEC;
    const auto shown = [&] { return rt::textOf(command.number, " ", rt::json::write(command.ask).substr(0, 300)); };
    const std::clock_t begun = std::clock();
    Player player = realm_->player(command.uid);
    std::string why;
    try {
        try {
            obey(features_, player, command.number, command.area, rt::deepCopy(command.ask));
        } catch (const Refusal& refusal) {
            why = refusal.why;
            realm_->revert();
            const Value before = rt::deepCopy(propertyOf(command.uid));
            if (refusal.answer) refusal.answer();
            EXPECT_TRUE(rt::deepEquals(before, propertyOf(command.uid))) << "the refusal of " << shown();
            EXPECT_TRUE(!refusal.textKey || at("language").has(refusal.textKey)) << refusal.textKey.text();
        }
        for (const Push& push : realm_->added())
            EXPECT_LT(levelsOf(push.values), 100) << "what " << shown() << " is told could not be sent";
    } catch (const std::exception& error) {
        ADD_FAILURE() << shown() << " fails: " << (why = error.what());
    }
    EXPECT_LT(std::clock() - begun, longest) << shown();
    return why;
}

// A spoilt command may do what the sound one does, or another thing that can be asked for; but not better.
void Siege::spoil(const Command& sound)
{
    const Holdings before = holdingsOf(own_);
    const Value others = rt::deepCopy(propertyOf(other_));
    attempt(sound);
    const bool mayGain = isFreeGain(before, holdingsOf(own_)), mayTouch = !rt::deepEquals(others, propertyOf(other_));
    realm_->revert();

    eachMember(sound.ask, [&](Value member, const auto& replace) {
        for (const Value& poison : poisonsFor(member, own_, other_)) {
            replace(poison);
            tryOut(sound, mayGain, mayTouch);
        }
        replace(member);
    });
    for (const std::string& area : {"qmPve" + other_, "personal" + other_, "hidden" + own_, std::string("auctions")}) {
        EXPECT_NE(attempt({own_, area, sound.number, sound.ask}), "") << area;
        realm_->revert();
    }
    const Player he = realm_->player(own_);
    for (const std::string& area : {he.personalKey(), he.worldKey(), he.serverKey(), he.pvpKey()})
        tryOut({own_, area, sound.number, sound.ask}, mayGain, mayTouch);
}

void Siege::tryOut(const Command& spoilt, bool mayGain, bool mayTouchOther)
{
    const Holdings before = holdingsOf(own_);
    const Value others = rt::deepCopy(propertyOf(other_));
    ++tried;
    if (attempt(spoilt).empty()) {
        ++accepted;
        const auto shown = [&] { return rt::textOf(spoilt.number, " ", rt::json::write(spoilt.ask).substr(0, 300)); };
        EXPECT_EQ(flawOf(own_), "") << shown();

        EXPECT_TRUE(mayTouchOther || rt::deepEquals(others, propertyOf(other_))) << shown();
        if (const Holdings after = holdingsOf(own_);
            !mayGain && isFreeGain(before, after)) // it may have become a claim
            EXPECT_FALSE(attempt(spoilt).empty() && isFreeGain(after, holdingsOf(own_))) << shown();
    }
    realm_->revert();
}

void Siege::repeat(const Command& sound, int freeTimes)
{
    for (int times = 0; times < manyTimes && freeTimes >= 0; ++times) {
        const Holdings before = holdingsOf(own_);
        if (!attempt(sound).empty()) break;
        freeTimes -= isFreeGain(before, holdingsOf(own_));
        EXPECT_EQ(flawOf(own_), "");
    }
    EXPECT_GE(freeTimes, 0) << "it pays again";
    realm_->revert();
}

void Siege::sendAllToEach(const std::vector<std::string>& scripts)
{
    std::vector<Value> asks = poisonsFor(rt::array({1}), own_, other_);
    for (const std::string& script : scripts)
        for (const std::string& line : linesOf(script))
            if (const auto [words, record] = partsOf(line); isCommand(words))
                asks.push_back(rt::json::parse(rt::replaceAll(rt::replaceAll(record, "@", own_), "%", other_)));
    for (const Feature* feature : features_) {
        for (const auto& [number, handler] : feature->commands)
            for (const Value& ask : asks)
                tryOut({own_, "qmPve" + own_, number, ask}, true, false);
        for (const Feature::Event& event : feature->events)
            for (const Value& ask : asks)
                tryOut({own_, "qmPve" + own_, eventCommand, eventAsk(std::string(event.name), ask)}, true, false);
    }
    expectNothingLeft();
}

// What a handler writes where it should only read, no refusal takes back.
void Siege::expectNothingLeft() const
{
    for (const auto& [key, published] : realm_->published().entries())
        EXPECT_TRUE(rt::deepEquals(realm_->peek(key.text()), published)) << key.text();
}

// --- What a player has

// Gold that counts as spent is worth something too: missions pay for it.
Siege::Holdings Siege::holdingsOf(const std::string& uid) const
{
    const Value blocks = realm_->peek("personal" + uid);
    Holdings all{{"spent", blocks["9"]["any"]["userMoneyCost"].number()}};
    for (const char* purse : purses)
        all[purse == std::string_view("userMoneyReal") ? "userMoney" : purse] += blocks["9"][purse].number();
    for (const Value item : blocks["3"]["props"].items())
        all[item["id"].text()] += item["num"].number();
    for (const auto& [id, num] : blocks["3"]["genPieces"].entries())
        all["piece of " + id.text()] += num.number();
    for (const Value army : propertyOf(uid)["armies"].items())
        for (const Value general : army.items()) {
            ++all[general["id"].text()];
            for (const Value worn : general.items())
                if (worn["num"].isNumber()) ++all[worn["id"].text()];
        }
    return all;
}

Value Siege::propertyOf(const std::string& uid) const
{
    const Value blocks = realm_->peek("personal" + uid),
                shared = realm_->peek(blocks["4"]["pvpData"]["areaName"].text());
    const Value home = realm_->peek("qmPve" + uid);
    const Value all = rt::record({{"things", blocks["3"]},
                                  {"cities", home["citys"]},
                                  {"armies", rt::array({home["roles"]["uR" + uid], shared["roles"]["uR" + uid]})}});
    for (const char* purse : purses)
        all.set(purse, blocks["9"][purse]);
    for (const auto& [key, city] : shared["citys"].entries())
        if (city["masterId"] == uid) all.set(key, city["lv"]);
    return all;
}

std::string Siege::flawOf(const std::string& uid) const
{
    const Value all = propertyOf(uid);
    for (const char* purse : purses)
        if (!isCount(all[purse])) return purse;
    for (const Value item : all["things"]["props"].items())
        if (!isCount(item["num"]) || !at("propCon")[item["id"]].isRecord()) return rt::json::write(item);
    for (const auto& [id, num] : all["things"]["genPieces"].entries())
        if (!isCount(num) || !at("genCon")[id].isRecord()) return id.text();
    for (const Value army : all["armies"].items())
        for (const Value general : army.items())
            for (const char* field : {"tl", "hp", "exp", "grade", "cmd", "frc", "iq", "agi"})
                if (!isCount(general[field])) return rt::textOf(field, " of ", general["id"]);
    for (const std::string& area : {"personal" + uid, "qmPve" + uid, "hidden" + uid, std::string("hiddenArena")})
        if (!isFinite(realm_->peek(area))) return area;
    return "";
}
