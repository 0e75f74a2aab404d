#include "localserver/IdCheck.h"

#include "localserver/Missions.h"
#include "runtime/value/Text.h"

namespace server {

namespace {

bool isName(std::string_view name)
{
    const auto signs = rt::toCodePoints(name);
    const auto belongs = [](char32_t sign) { return sign == U'·' || (sign >= U'\u4E00' && sign <= U'\u9FA5'); };
    return signs.size() >= 2 && signs.size() <= 20 && std::ranges::all_of(signs, belongs);
}

bool isCardNumber(std::string_view number) // eighteen digits, of which the last may be an X
{
    constexpr std::size_t last = 17;
    return number.size() == last + 1 && number.find_first_not_of("0123456789") >= last &&
           std::string_view("0123456789Xx").find(number[last]) != number.npos;
}

void markPassed(World& world, const std::string& uid)
{
    Realm* realm = world.realmOf(uid);
    if (!realm) return;
    world.act(*realm, "real-name check", [&] {
        Player player = realm->player(uid);
        if (!player.deeds().total("realNameChecked")) player.count("realNameChecked");
        settleMissions(player);
    });
}

} // namespace

// An unknown account is answered like any other, so that nobody can try out which ones there are.
rt::Value checkIdentity(World& world, const std::string& account, const std::string& realName,
                        const std::string& cardNo, const std::string& key)
{
    const auto answer = [&](int result, const char* text) {
        return rt::record({{"result", result}, {"message", world.content.table("language")[text]}});
    };
    if (!isName(rt::trim(realName))) return answer(1, "renzheng_badName");
    if (!isCardNumber(rt::trim(cardNo))) return answer(2, "renzheng_badNumber");
    for (const std::string& uid : world.accounts.playersOf(account))
        if (const Session* session = world.sessionOf(uid); session && session->who->block(4)["webKey"] == key)
            markPassed(world, uid);
    return answer(0, "renzheng_passed");
}

} // namespace server
