#include "localserver/Commands.h"

#include "basic/net/NetCCmdType.h"

namespace server {

using game::NetCCmdType;
using rt::Value;

namespace {

// Each entry of a list may cost much work and a large answer, and a long list of equal ones packs to nearly nothing.
// What is nested as deeply as a message can hold could not be saved or sent inside of something else, nor could a
// number that is not finite.
bool isOutOfBounds(const Value& ask, int depth = 0)
{
    constexpr int longestList = 1000, deepest = 64;
    if (depth > deepest || (ask.isArray() && ask.size() > longestList)) return true;
    if (ask.isNumber()) return !std::isfinite(ask.number());
    for (const Value member : ask.items())
        if (isOutOfBounds(member, depth + 1)) return true;
    return false;
}

// The windows of long texts let go of them as soon as they are sent. What is refused goes back there, and a line of the
// chat into the conversation in which he wrote it.
void returnTexts(Player& player, const Value& ask)
{
    const Value texts = rt::record();
    for (const Value& fields : {ask, ask["data"]})
        for (const char* typed : {"text", "notice", "mailMsg", "msg"})
            if (!fields[typed].text().empty())
                texts.set(rt::textOf(typed, fields["channel"].orElse(""), fields["uid"].orElse("")), fields[typed]);
    if (texts.size()) player.signal(NetCCmdType::WORLD_NOTICE, rt::record({{"returned", texts}}));
}

// Until it begins, the client that has asked for a fight takes no touches.
bool opensFight(int number) { return number == NetCCmdType::MAP_FIGHT || number == NetCCmdType::START_MISSION_KEY; }

Feature::Command handlerOf(const std::vector<const Feature*>& features, int number)
{
    for (const auto* feature : features)
        for (const auto& [known, handler] : feature->commands)
            if (known == number) return handler;
    refuse("no feature takes it");
}

} // namespace

void obey(const std::vector<const Feature*>& features, Player& player, int number, const std::string& area,
          const Value& ask)
{
    try {
        if (!player.sees(area)) refuse("not his area: " + area);
        if (isOutOfBounds(ask)) refuse("a list is too long or nested too deeply, or a number is none");
        player.area = area;
        player.price = ask["price"];
        handlerOf(features, number)(player, ask);
    } catch (Refusal& refusal) {
        if (refusal.textKey || opensFight(number))
            refusal.answer = [&player, number, ask, said = refusal] {
                if (said.answer) said.answer();
                if (opensFight(number)) player.signal(NetCCmdType::WORLD_NOTICE, rt::record({{"refused", number}}));
                if (!said.textKey) return;
                notify(player, said.textKey, said.names);
                returnTexts(player, ask);
            };
        throw;
    }
}

} // namespace server
