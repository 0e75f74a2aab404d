// Chat, online levels, teams and duels: what the tables make of the bytes, above all where each message has a rule of
// its own.
#include "stream/message/LevelMessages.h"

#include "runtime/value/Json.h"
#include "runtime/value/Text.h"
#include "stream/message/Registered.h"

using namespace game;

namespace {

// Goes through the four tables in turn and returns the entry itself, not a copy; if two entries
// bore the same event, the first would win. A name that none of them has throws, so a typing
// mistake in a case ends the test and cannot pass for a dropped message.
const MessageType& find(std::string_view event)
{
    for (const auto types : {chatMessages(), levelMessages(), fightWorldMessages(), teamMessages()})
        for (const MessageType& type : types)
            if (type.event == event) return type;
    throw rt::Error("no such message: " + std::string(event));
}

// "|" ends a text, "=" begins a number of four bytes.
std::string bytes(std::string_view text)
{
    // The bodies below are C strings, which end at their first zero byte, so zeros have to be
    // spelled by signs. "L|=7" becomes 4C 00 00 00 00 07. Other characters, escapes such as \2 and
    // \xFF included, pass through as they are.
    std::string all;
    for (std::size_t i = 0; i < text.size(); ++i) {
        if (text[i] == '|')
            all += '\0';
        else if (text[i] == '=')
            all += std::string(3, '\0') + char(text[++i] - '0');
        else
            all += text[i];
    }
    return all;
}

} // namespace

TEST(LevelMessages, AreReadByTheirOwnRules)
{
    // Rows for one event belong together and differ by one detail. An empty name drops gcChatWorld
    // but not gcChatTeam. scLockLevel may end after its result, and then copyID is 0 and onlineNum
    // -1. One byte too many behind the number of scOfflinePVP turns a waitTime of 9 into 30. wcHit
    // keeps the fields that came before its bytes ran out, while wcPlayAction is dropped when its
    // last text has no end.
    const struct
    {
        const char *event, *body;
        const char* read; // as JSON; none: dropped
    } cases[] = {
        {"gcChatWorld", "|Lu|\2hi|", R"({"playerID":"","playerName":"Lu","vip":2,"message":"hi"})"},
        {"gcChatWorld", "a||\2hi|", nullptr},
        {"gcChatTeam", "a||\2hi|", R"({"playerID":"a","playerName":"","vip":2,"message":"hi"})"},
        {"gcChatGroupRespond", "=3", R"({"result":3,"allowTime":0})"},
        {"gcChatPersonRespond", "a|=0\xFF\xFF\xFF\xFF", R"({"targetID":"a","result":0,"allowTime":4294967295})"},
        {"gcChatRecord", "\1||no JSON|", R"({"channel":1})"},
        {"gcChatRecord", "\1x|[{}]|", R"({"channel":1,"target":"x","record":[{}]})"},
        {"scLockLevel", "L|=0", R"({"levelID":"L","result":0,"copyID":0,"onlineNum":-1})"},
        {"scLockLevel", "L|=0=7=2p|", R"({"levelID":"L","result":0,"copyID":7,"onlineNum":2,"param":"p"})"},
        {"scLockLevel", "|=0", nullptr},
        {"scInitPlayer", "=0|", R"({"result":0,"levelID":""})"},
        {"scInitPlayer", "=0", nullptr},
        {"scPVELevelReady", "p|\xFF", R"({"playerID":"p","result":-1})"},
        {"wcGameDriver", "=5", R"({"result":5})"},
        {"wcEnterLevel", R"({"critFactor":1.5,"critHit":2,"crit":3}|)",
         R"({"obj":{"crit":3,"crit2Factor":1.5,"crit_factor":2}})"},
        {"wcEnterLevel", "[]|", nullptr},
        {"wcPlayAction", "p|=0=0=0hit|=0=1=2=3=0\2|",
         R"({"playerID":"p","x":0,"y":0,"z":0,"action":"hit","angle":0,"beginFrame":1,"times":2,"endFrame":3,"angleOnce":0,"forcePlay":true,"isContinue":false})"},
        {"wcPlayAction", "p|=0=0=0hit|=0=1=2=3=0\2", nullptr}, // ends inside its fields
        {"wcChangeProp", "p|{}|", nullptr},
        {"wcChangeRole", R"(p|{"critHitFactor":1.2,"maxLifeFactor":1.1}|)",
         R"({"playerID":"p","obj":{"critFactor_factor":1.2,"maxLife_factor":1.1}})"},
        {"wcVIPUp", "p|\x80", R"({"playerID":"p","vip":-128})"},
        {"wcHit", "|", R"({"sourceID":""})"},
        {"wcHit", "", R"({})"},
        {"wcHit", R"(a|b|=5{"isCrit":true}|=0=0=0)",
         R"({"sourceID":"a","targetID":"b","blood":5,"attackInfo":{"isCrit":1},"sourceX":0,"sourceY":0,"sourceZ":0})"},
        {"wcBuffer", R"(|{"life":3}|)", R"({"playerID":"","obj":{"life":3}})"},
        {"wcBuffer", "||", nullptr},
        {"wcLevelUp", "|=1", nullptr},
        {"scOfflinePVP", "p|=9", R"({"offlineID":"p","waitTime":9})"},
        {"scOfflinePVP", "p|=9!", R"({"offlineID":"p","waitTime":30})"},
        {"wcPVPOver", "w||=2=2", R"({"winID":"w","prize":"","winType":0})"},
        {"scTeamSendInvite", "=4", R"({"result":4})"},
        {"scTeamSendInvite", "=4p", nullptr},
        {"scTeamEnter", "p|", nullptr},
        {"scEnterPVP", "|p|\xFF\1", R"({"levelID":"","targetID":"p","automate":-1,"index":1})"},
        {"scAutomatePVP", "p|no|", R"({"targetID":"p"})"},
        {"scTeamEnterSelf", "{}|", R"({})"},
        {"scTeamEnterSelf", "no|", nullptr},
        {"scTeamExpandR", "behind", R"({})"},
    };
    for (const auto& [event, body, expected] : cases) {
        // The signs are turned into bytes only here, so a failure prints the body as it is written
        // in the table.
        const auto read = readBody(find(event), rt::bytesOf(bytes(body)));
        // Comparing JSON text also checks the order of the fields and the kind of each value, for
        // instance that isCrit comes out as 1 and not as true. A message that was read begins with
        // "{", so it cannot be mistaken for the word "dropped".
        EXPECT_EQ(read ? rt::json::write(*read) : "dropped", expected ? expected : "dropped") << event << " " << body;
    }
}

TEST(LevelMessages, ClientSpeaksForItsRole)
{
    // Every zero byte is shown as "|", those inside numbers too. In the hit below, the five bars
    // after "t" are the end of that text and four more zero bytes.
    const auto text = [](const MessageType& type, const rt::Value& fields) {
        return rt::replaceAll(rt::textIn(writeBody(type, fields)), std::string_view("\0", 1), "|");
    };
    const auto player = text(CSInitPlayer, rt::record({{"level", 3}, {"roleExtend", rt::record({{"a", "b"}})}}));
    // Fields nobody gave are still written, as null or 0. roleExtend goes out as a text that
    // itself holds JSON, hence its escaped quotes.
    for (const char* part : {R"("url":null)", R"("level":3)", R"("attack":0)", R"("loser":null)", R"({\"a\":\"b\"})"})
        EXPECT_NE(player.find(part), std::string::npos) << part;

    // Without a param its text is empty, but its end is still written.
    EXPECT_EQ(text(CSLockLevel, rt::record({{"levelID", "L"}})), "L||");
    EXPECT_EQ(text(CSLockLevel, rt::record({{"levelID", "L"}, {"param", rt::record({{"n", 1.5}})}})),
              R"(L|{"n":1.5}|)");
    // str is JSON text already and goes out as it is; written as JSON once more, it would gain
    // quotes and backslashes.
    EXPECT_EQ(text(CWRoleState, rt::record({{"str", R"({"SetPropVisible":0})"}})), R"(|{"SetPropVisible":0}|)");
    EXPECT_EQ(text(CWBufferValue, rt::record({{"life", 2}, {"attackerID", "x"}})),
              R"(|{"life":2,"killScore":0,"extEffect":0,"attackerID":"x","fightPos":null,"bufferHitParram":null,)"
              R"("otherAttri":{}}|)");

    const auto hit = rt::record({{"targetID", "t"}, {"attackInfo", rt::record({{"isCrit", true}})}});
    const auto first = text(CWHit, hit);
    EXPECT_TRUE(first.starts_with(R"(|t|||||{"isCrit":true}|)"));
    // The const holds the handle, not the record behind it, so this changes the very attackInfo
    // that was just sent. The second body must still equal the first: a change made after the
    // first writing does not reach the wire.
    hit["attackInfo"].set("isCrit", false);
    EXPECT_EQ(text(CWHit, hit), first);
}
