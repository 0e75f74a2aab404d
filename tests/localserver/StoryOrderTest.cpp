// The story as it is told to players who go their own ways. The most hurried has every city as soon as it can be taken,
// and every general as soon as he can be won. Whatever it tells them has to be true.
#include "basic/net/NetCCmdType.h"
#include "basic/usrdtsystem/GRwdCost.h"
#include "basic/usrdtsystem/rules/Cities.h"
#include "basic/usrdtsystem/rules/Missions.h"
#include "basic/usrdtsystem/story/Story.h"
#include "localserver/Campaign.h"
#include "localserver/Control.h"
#include "localserver/Missions.h"
#include "localserver/features/cities.h"
#include "localserver/features/generals.h"
#include "localserver/features/recruiting.h"
#include "tests/localserver/StoryPlayer.h"

#include <gtest/gtest.h>
#include <set>

using namespace server;
using rt::Key;
using rt::Value;
namespace rules = game::rules;

namespace {

// What a line takes for granted: a city or a general that he has, or does not have yet.
struct Claim
{
    const char *words, *what;
    bool isHis;
};
constexpr auto aGuild = "guild";
constexpr Claim claims[]{
    {"请主公发兵樊城", "cC4_6", false},
    {"樊城，守将两人", "cC4_6", false},
    {"主公倒是先去过了", "cC4_6", true},
    {"舞阴无主，请主公", "cC5_5", false},
    {"邓县那边来了火把", "cC3_5", false},
    {"襄阳那边来了火把", "cC3_6", false},
    {"取了邓县，看看", "cC3_5", false},
    {"邓县已在我们手里", "cC3_5", true},
    {"邓县必取", "cC3_5", false},
    {"邓县已得", "cC3_5", true},
    {"安众无主", "cC5_6", false},
    {"舞阴空着", "cC5_5", false},
    {"襄阳，墙高四丈", "cC3_6", false},
    {"上庸是韩彻的退路", "cC2_5", false},
    {"退路已断，该打襄阳", "cC3_6", false},
    {"那城门我踹过", "cC3_6", false},
    {"冲襄阳去的", "cC3_6", true},
    {"老夫守城三十年", "cC3_6", true},
    {"经安众过手", "cC5_6", false},
    {"安众已在手里，再取宛城", "cC5_4", false},
    {"宛城的铁，是我军定下的", "cC5_4", true},
    {"一个卖艺的姑娘走得熟", "g1014", false},
    {"冯笛走得熟", "g1014", true},
    {"鲁阳的守军只看着大路", "cC5_3", false},
    {"俘虏怀里都有一张纸", "cC5_3", true},
    {"请主公结一个盟", aGuild, false},
    {"去帮里借盐", aGuild, true},
    {"叶县是骑兵", "cC6_4", false},
    {"奉命守到午时", "cC6_4", true},
    {"田弘的总账房在陈留", "cC7_4", false},
    {"老夫在谯郡都觉得暖和", "cC7_7", false},
    {"许昌是最后一座", "cC7_5", false},
    {"谯郡的门票可不便宜", "cC7_7", false},
};

enum class Way
{
    asTold,
    another, // he takes what is asked for, but other cities where he may choose
    ahead,
};

class Reader : public test::Novice
{
public:
    Reader(Way way, int answer) : Novice(1), way_(way), answer_(answer) {}

    void play()
    {
        const Value chapters = realm_->content().table("chapterMiss")["list"];
        for (int index = 0; index < chapters.size(); ++index) {
            for (const Value row : chapters[index]["missList"].items())
                for (const Value id : row["missKeys"].items())
                    playMission(rules::keyOf(id));
            act([&](Player& he) { claimChapterPrize(he, index); });
        }
    }

    std::set<std::string> heard; // the claims that came up

private:
    void playMission(const Key& id)
    {
        if (way_ == Way::ahead) takeAll();
        const Value config = realm_->content().table("storyConfigMerge")[id];
        act([](Player& he) { settleMissions(he); });
        if (!rules::Missions(player().standing()).isComplete(id)) {
            const Value choices = listen(id);
            expectNewcomers(config["rewardId"]);
            fulfil(id);
            act([&](Player& he) {
                settleMissions(he);
                if (!rules::Missions(he.standing()).isComplete(id)) completeMission(he, id, choices);
            });
        }
        expectNobodyOnBothSides(id);
    }

    // --- He runs ahead

    void takeAll()
    {
        const rules::War war = warOf(player(), player().worldKey());
        std::vector<Key> open;
        do {
            open.clear();
            for (const auto& [key, city] : player().cities().entries())
                if (war.typeOf(key) == rules::CITY_ORDINARY && !war.whyNotTarget(key)) open.push_back(key);
            for (const Key& key : open)
                act([&](Player& he) { takeCity(he, key); });
        } while (!open.empty());

        // First those of whom the story speaks, then as many others as he has room for
        const auto callAll = [&](const Value& ids) {
            for (const auto& [id, row] : ids.entries())
                if (id != Key("ver") && !player().hasGeneral(id) && answersCalls(player(), id) &&
                    freePlaces(player()) > 1)
                    act([&](Player& he) { recruit(he, id); });
        };
        callAll(realm_->content().tables().settings("recruit")["after"]);
        for (const char* lord : {"g1010", "g1011", "g1012", "g1016", "g1017", "g1280"})
            callAll(rt::record({{lord, 1}}));
        callAll(realm_->content().table("genCon"));
        if (!player().hasGeneral(test::piper) && freePlaces(player()) > 0) compose(test::piper);
        runErrand("m1802");
    }

    // What it asks for, by the shortest way.
    void fulfil(const Key& id)
    {
        const Value rule = realm_->content().table("storyConfigMerge")[id]["ruleObj"];
        for (const Key& term : rules::termKeys(rules::TermKind::FINISH))
            if (rule[term]["handleData"][1] == "hasOwnCityIdArrFun") {
                const Key city = rules::keyOf(rule[term]["mainPar"]);
                EXPECT_TRUE(owns(city) || !warOf(player(), player().worldKey()).whyNotTarget(city))
                    << id.text() << " asks for " << city.text() << ", which is closed";
                act([&](Player& he) { takeCity(he, city), settleMissions(he); });
                if (!rules::Missions(player().standing()).isComplete(id)) listen(id); // what is left to do
            }
        const bool isAsTold = way_ == Way::asTold;
        if (id == Key("m1004")) act([&](Player& he) { takeCity(he, isAsTold ? "cC5_5" : "cC5_6"); });
        if (id == Key("m1102")) act([&](Player& he) { takeCity(he, isAsTold ? "cC2_5" : "cC5_5"); });
        if (id == Key("m1702")) act([](Player& he) { he.cities()["cC4_5"].set("lv", 1); });
        runErrand(id.text());
    }

    // --- He listens

    bool has(std::string_view what) const
    {
        if (what == aGuild) return player().block(9)["gang"]["id"].truthy();
        return what.starts_with('g') ? player().hasGeneral(what) : owns(what);
    }

    // Gives his answers, for the server.
    Value listen(const Key& id)
    {
        const auto standing = player().standing();
        const rules::Missions missions(standing);
        const Value story = realm_->content().table("storyListMerge")[rt::textOf("st_", id.text())],
                    choices = rt::array();
        for (int index = 0; story.isRecord() && index >= 0;) {
            const Key partId = rt::textOf("s", index);
            const Value part = story[partId];
            if (!part.isRecord()) return ADD_FAILURE() << id.text() << " has no part " << index, choices;
            if (part["type"] == int(game::StPart::BRANCH)) {
                bool holds = true;
                for (const Value term : part["termList"].items())
                    holds &= missions.judgeTerm(id, rules::keyOf(term)) == rules::YES;
                const Value next = part[holds ? "winGotoIndex" : "lostGotoIndex"];
                index = rt::toInt(next.isArray() ? next[0] : next);
                continue;
            }
            hear(id, part["sText"].text());
            const bool isChoice = part["gotoIndex0"].isArray();
            if (isChoice) choices.push(rt::record({{"sId", partId}, {"optIndex", answer_}}));
            index = rt::toInt(part[isChoice ? rt::textOf("gotoIndex", answer_) : "gotoIndex"][0]);
        }
        return choices;
    }

    void hear(const Key& id, const std::string& line)
    {
        for (const auto& [words, what, isHis] : claims)
            if (line.find(words) != line.npos) {
                EXPECT_EQ(has(what), isHis) << id.text() << ": " << line;
                heard.insert(words);
            }
    }

    // --- People

    void expectNewcomers(const Value& rewardId) const
    {
        for (const Value part : realm_->content().table("consumeCon")[rewardId]["package"].items())
            if (part["type"] == int(game::GRwdCost::TYPE_GENERAL))
                EXPECT_FALSE(player().hasGeneral(rules::keyOf(part["id"]))) << part["id"].text() << " joins twice";
    }

    void expectNobodyOnBothSides(const Key& after) const
    {
        for (const auto& [side, generals] : player().world()["roles"].entries())
            for (const auto& [key, general] : generals.entries())
                if (side.text() != "uR" + uid_)
                    EXPECT_FALSE(player().hasGeneral(rules::keyOf(general["id"])))
                        << after.text() << ": " << general["id"].text() << " also serves " << side.text();
    }

    const Way way_;
    const int answer_;
};

} // namespace

TEST(StoryOrder, ItsLinesAreTrueWhateverHeHasTakenAlready)
{
    std::set<std::string> heard;
    for (const Way way : {Way::asTold, Way::another, Way::ahead})
        for (const int answer : {0, 1}) {
            Reader reader(way, answer);
            reader.play();
            heard.merge(reader.heard);
        }
    for (const Claim& claim : claims)
        EXPECT_TRUE(heard.contains(claim.words)) << "nobody says " << claim.words;
}

TEST(Garrisons, ThoseWhoJoinHimLeaveTheirPlacesToOthersAndNobodyStandsInTwoOfACity)
{
    struct Lord : test::Novice
    {
        Lord() : Novice(1) {}
        using Novice::act, Novice::player;
    } lord;
    for (const char* id : {"g1020", "g1005", "g1004", "g1009"}) { // of one garrison
        lord.act([&](Player& he) { recruit(he, id); });
        std::set<std::string> places;
        for (const auto& [side, generals] : lord.player().world()["roles"].entries())
            for (const Value general : generals.items())
                EXPECT_TRUE(places.insert(rt::textOf(general["id"], " in ", general["cityId"])).second)
                    << general["id"].text() << " stands twice in " << general["cityId"].text() << " after " << id;
    }
}

// Whoever serves another or is in the shared world is still his. Who is gone for good is not waited for.
TEST(StoryOrder, GoesOnWhateverHasBecomeOfThoseWhomItNeeds)
{
    struct Lord : test::Novice
    {
        Lord() : Novice(1) {}
        using Novice::act, Novice::compose, Novice::player;
        void hear(const char* id)
        {
            control(*world_, rt::record({{"finish", rt::record({{"uid", uid_}, {"missIds", rt::array({id})}})}}));
        }
        void hearChapters(int num)
        {
            control(*world_, rt::record({{"chapters", rt::record({{"uid", uid_}, {"num", num}})}}));
        }
        bool runs(const Key& id)
        {
            act([](Player& he) { settleMissions(he); });
            return player().main().runs(id);
        }
        Key keyOf(const Key& genId)
        {
            for (const auto& [key, general] : player().generals().entries())
                if (general["id"] == genId.text()) return key;
            return {};
        }
        Value generalsIn(const std::string& area) { return realm_->area(area).ensureGeneralsOf(uid_); }
        void dismiss(const Key& genId)
        {
            send(game::NetCCmdType::GEN_DESTORY,
                 rt::record({{"area", player().worldKey()}, {"gids", rt::array({keyOf(genId)})}}));
        }
    } lord;

    lord.compose(test::piper);
    lord.dismiss(test::piper);
    lord.hear("m1401");
    EXPECT_TRUE(lord.runs("m1403")) << "she had come, and knows the way";
    EXPECT_TRUE(answersCalls(lord.player(), test::piper));

    const Key officer = "g1115";
    lord.hearChapters(6);
    EXPECT_TRUE(lord.runs("m1601"));
    const Key key = lord.keyOf(officer);
    lord.act([&](Player& he) { he.generals()[key].set("chiefKey", he.main().king()); });
    lord.hear("m1603");
    EXPECT_TRUE(lord.runs("m1604")) << "he can be called from his master";
    lord.act([&](Player& he) {
        lord.generalsIn(he.pvpKey()).set(key, he.generals()[key]);
        he.generals().erase(key);
    });
    EXPECT_TRUE(lord.runs("m1604")) << "he can come home";
    lord.act([&](Player& he) { lord.generalsIn(he.pvpKey()).erase(key); });
    EXPECT_FALSE(lord.runs("m1604"));
    EXPECT_TRUE(lord.runs("m1605"));
}
