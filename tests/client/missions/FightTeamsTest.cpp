// Who may go into the fight of a mission.
#include "basic/usrdtsystem/rules/fight/MissionFights.h"

#include "runtime/value/Json.h"
#include "runtime/value/Text.h"

#include <gtest/gtest.h>

using namespace game::rules;
using rt::json::parse;

namespace {

GenIds lettersOf(std::string_view letters)
{
    GenIds ids;
    for (const char letter : letters)
        ids.emplace_back(1, letter);
    return ids;
}

std::string said(const std::optional<Objection>& objection)
{
    if (!objection) return "yes";
    std::string words = objection->text ? rt::replaceFirst(objection->text, "trainFight_", "") : "no";
    for (const std::string& name : objection->names)
        words += " " + name;
    return words;
}

constexpr auto twoOfThree = R"({"fixedGen": ["A", "B", "C"], "fightGenMax": 2})";
constexpr auto twoAndOne = R"({"fixedGen": ["A", "B"], "fightGenMax": 3})";
constexpr auto twins = R"({"fixedGen": ["A", "A"], "fightGenMax": 2})";

} // namespace

TEST(FightTeams, FixedGeneralsKeepTheirPlaces)
{
    const std::tuple<const char*, const char*, const char*, const char*> joining[]{
        {twoOfThree, "", "X", "no"},
        {twoOfThree, "A", "A", "MustGen_Gou A"},
        {twoOfThree, "A", "C", "yes"},
        {twoAndOne, "", "X", "yes"},
        {twoAndOne, "X", "Y", "MustGen_tip A B"},
        {twoAndOne, "X", "A", "yes"},
        {twoAndOne, "XA", "A", "MustGen_tip B"},
        {twoAndOne, "XAB", "Y", "yes"}, // the picker says that it is full
        {twins, "A", "A", "yes"},
        {R"({"fixedGen": ["A"]})", "XY", "Z", "yes"}};
    for (const auto& [entry, fighters, newcomer, answer] : joining)
        EXPECT_EQ(said(whyNotJoin(parse(entry), lettersOf(fighters), newcomer)), answer)
            << entry << fighters << newcomer;

    const std::tuple<const char*, const char*, const char*> teams[]{{twoOfThree, "C", "yes"},
                                                                    {twoOfThree, "ABC", "moregenEx"},
                                                                    {twoOfThree, "AA", "cuogen A"},
                                                                    {twoAndOne, "BXA", "yes"},
                                                                    {twoAndOne, "AX", "donotgen B"},
                                                                    {twins, "A", "donotgen A"},
                                                                    {R"({"fightGenMax": 0})", "XYZ", "yes"}};
    for (const auto& [entry, fighters, answer] : teams)
        EXPECT_EQ(said(whyNotFighters(parse(entry), lettersOf(fighters))), answer) << entry << fighters;
}

TEST(FightTeams, KingsAreOfferedUnlessTheStepKeepsThemOut)
{
    const auto offered = [](const char* choice) {
        const rt::Value entry = parse(twoOfThree);
        entry.set("action", rt::array({rt::record({{"aType", "chooseGen"}, {"param", parse(choice)}})}));
        std::string letters;
        for (const std::string& id : lettersOf("ACXKL"))
            if (isOffered(entry, id, id == "C" || id == "K" || id == "L")) letters += id;
        return letters;
    };
    EXPECT_EQ(offered("{}"), "ACKL");
    EXPECT_EQ(offered(R"({"sltNoGenStar": 1})"), "AC");
    EXPECT_EQ(offered(R"({"genStarArr": ["L"]})"), "ACL");
}
