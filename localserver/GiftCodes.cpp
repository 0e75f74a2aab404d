#include "localserver/GiftCodes.h"

#include "localserver/Missions.h"
#include "localserver/features/mail.h"
#include "runtime/media/WebPage.h"
#include "runtime/value/Text.h"

namespace server {

namespace {

constexpr auto redeemed = "giftCode_done";

rt::Value textsFor(World& world, const std::string& uid, const char* table)
{
    Realm* realm = world.realmOf(uid);
    return realm ? realm->player(uid).texts(table) : world.content.table(table);
}

// Gives the key of what he is told.
const char* redeem(World& world, const std::string& uid, const std::string& typed)
{
    Realm* realm = world.realmOf(uid);
    if (!realm) return "giftCode_noPlayer";
    const std::string code = rt::lowerCase(rt::trim(typed));
    const rt::Value row = textsFor(world, uid, "giftCodes")[code];
    if (!row.isRecord()) return "giftCode_unknown";
    const bool isSent = world.act(*realm, "gift code", [&] {
        const rt::Value used = realm->hidden(uid).ensure("giftCodes");
        if (used.has(code)) refuse("he has had the code " + code);
        used.set(code, 1);
        sendMail(*realm, {.to = uid,
                          .title = row["title"].text(),
                          .text = row["text"].text(),
                          .rewards = rolledPackage(*realm, row["rwdId"])});
    });
    return isSent ? redeemed : "giftCode_used";
}

} // namespace

std::string giftCodePage(World& world, const std::string& uid, const std::optional<std::string>& code)
{
    const auto text = [&](const char* key) { return rt::escapeHtml(textsFor(world, uid, "language")[key].text()); };
    std::string answer;
    if (code) {
        const char* outcome = redeem(world, uid, *code);
        answer = rt::textOf("<p class=\"", outcome == std::string_view(redeemed) ? "good" : "bad", "\">", text(outcome),
                            "</p>");
    }
    const rt::Bytes styles = world.content.asset("pages/page.css").value_or(rt::Bytes());
    return rt::textOf("<html><head><meta charset=\"utf-8\"><style>", rt::textIn(styles),
                      "</style></head><body><div class=\"sheet\"><h1>", text("giftCode_title"),
                      "</h1><form method=\"post\"><img src=\"gift.png\" class=\"emblem\"><p>", text("giftCode_intro"),
                      "</p><input type=\"hidden\" name=\"uid\" value=\"", rt::escapeHtml(uid),
                      "\"><input name=\"code\" maxlength=\"16\"> <button>", text("giftCode_submit"), "</button>",
                      answer, "</form></div></body></html>");
}

} // namespace server
