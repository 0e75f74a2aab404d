#include "localserver/Reception.h"

#include "basic/net/NetCCmdType.h"
#include "localserver/Commands.h"
#include "localserver/Fights.h"
#include "localserver/PlayDays.h"
#include "runtime/io/Digest.h"
#include "runtime/value/Convert.h"
#include "runtime/value/Random.h"
#include "stream/message/AreaMessages.h"
#include "stream/message/SessionMessages.h"

namespace server {

using rt::Value;

namespace {

constexpr std::string_view ok = "OK", loggedInElsewhere = "您的账号已在别处登录", noSuchPlayer = "该角色不存在",
                           tooOften = "操作过于频繁，请稍后再试";
constexpr int forceLogout = game::NetCCmdType::DISPATCH_FORCE_LOGOUT,
              checkVersion = game::NetCCmdType::DISPATCH_CHECK_VER;

enum LoginType
{
    again = 0,     // after a lost connection
    listing = 4,   // only shows the account's players
    withPlayer = 8 // makes one where there is none
};

Value answer(Accounts::Reason reason) { return rt::record({{"result", reason.value_or(ok)}}); }

std::string field(const Value& message, std::string_view name) { return std::string(message[name].text()); }

} // namespace

struct Reception::Reaction
{
    const game::MessageType& message;
    Session::Stage least;
    void (Reception::*react)(Session&, const Value&);
};

const Reception::Reaction Reception::reactions[] = {
    {game::CGVersion, Session::ready, &Reception::version},
    {game::CGLoginAccount, Session::checked, &Reception::loginAccount},
    {game::CGLoginPlayer, Session::account, &Reception::loginPlayer},
    {game::CGRegister, Session::checked, &Reception::registerAccount},
    {game::CGSecurtiyCode, Session::checked, &Reception::securityCode},
    {game::CGResetPassword, Session::checked, &Reception::resetPassword},
    {game::CGModifyPassword, Session::account, &Reception::modifyPassword},
    {game::CGArea, Session::player, &Reception::command},
};

void Reception::take(Session& session, const game::Block& block)
{
    const auto typeOf = [](const Reaction& row) { return row.message.type; };
    const auto* reaction = std::ranges::find(reactions, int(block.type), typeOf);
    if (reaction == std::end(reactions)) return; // heartbeats, and what no feature of the game listens to
    const auto message = readBody(reaction->message, block.body);
    if (!message || session.stage < reaction->least) {
        world_.journal.add("refusal", rt::record({{"of", reaction->message.event}, {"why", "out of turn or damaged"}}));
        return;
    }
    if (reaction->react != &Reception::command) {
        const Fault fault = world_.faults.ofMessage();
        if (fault == Fault::drop) session.hangUp();
        if (fault != Fault::none) return;
    }
    (this->*reaction->react)(session, *message);
}

Value Reception::updateFor(const Session& session) const
{
    const Value update =
        rt::deepCopy(world_.offers.update.orElse(world_.content.update(rt::toText(session.client["ver"].orElse("")))));
    if (update.size()) {
        update.set("update", 1);
        update.set("updateUrl", rt::textOf(downloads, update["updateName"].orElse("")));
    }
    return update;
}

void Reception::version(Session& session, const Value& message)
{
    session.client = message["client"].orElse(rt::record());
    const Value update = updateFor(session);
    const bool isTooOld = update["forced"].truthy(); // any other update may be declined
    if (!isTooOld && session.stage < Session::checked) session.stage = Session::checked;
    session.send(game::GCVersion, rt::record({{"result", isTooOld}, {"data", update}}));
}

// --- Accounts

// The session takes no more messages until the answer is there, so that all are obeyed in their order.
void Reception::hash(Session& session, Passwords asked, Hashing::Then then)
{
    session.isHeld = true;
    hashing.add(std::move(asked), [&session, then = std::move(then)](const Passwords& found) {
        session.isHeld = false;
        then(found);
    });
}

void Reception::registerAccount(Session& session, const Value& message)
{
    const auto replaced = field(message, "replaceAccount");
    hash(session,
         {.tried = field(message, "replacePassword"),
          .kept = world_.accounts.hashOf(replaced),
          .fresh = field(message, "password")},
         [=, this, &session](const Passwords& found) {
             const auto name = field(message, "account");
             const auto refused =
                 world_.accounts.add(name, found.hash, field(message, "source"), field(message, "securityCode"));
             if (!refused) world_.accounts.takeOver(name, replaced, found);
             const auto isHis = [&] { // also on his way back into the game
                 return session.who ? world_.accounts.owns(name, session.who->uid())
                                    : found.fits && session.accountName == replaced;
             };
             if (!refused && isHis()) noteBinding(session, name);
             session.send(game::GCRegister, answer(refused));
         });
}

// He has bound the account in the game: its password is the one that he may change now, and missions may ask for it.
void Reception::noteBinding(Session& session, const std::string& name)
{
    session.accountName = name;
    session.phoneType = game::rules::phoneTypeOf(name, "", "");
    if (!session.who) return;
    world_.act(session.realm(), "binding", [&] { session.who->hidden().set("phoneType", session.phoneType); });
}

void Reception::securityCode(Session& session, const Value& message)
{
    const auto phone = field(message, "phone");
    const bool isTooOften = !codesTo_.take(phone, world_.clock.seconds());
    const auto refused = isTooOften ? tooOften : world_.accounts.sendCode(phone, message["notExist"].truthy());
    if (!refused) world_.journal.add("code", rt::record({{"phone", phone}, {"code", world_.accounts.sentCode(phone)}}));
    session.send(game::GCSecurityCodeRespond, answer(refused));
}

void Reception::resetPassword(Session& session, const Value& message)
{
    hash(session, {.fresh = field(message, "password")}, [=, this, &session](const Passwords& found) {
        const auto refused =
            world_.accounts.resetPassword(field(message, "account"), found.hash, field(message, "securityCode"));
        session.send(game::GCResetPassword, answer(refused));
    });
}

void Reception::modifyPassword(Session& session, const Value& message)
{
    hash(session,
         {.tried = field(message, "oldPassword"),
          .kept = world_.accounts.hashOf(session.accountName),
          .fresh = field(message, "password")},
         [=, this, &session](const Passwords& found) {
             const auto refused = world_.accounts.changePassword(session.accountName, found);
             session.send(game::GCModifyPassword, answer(refused));
         });
}

// --- Logging in

Value Reception::rolesOf(const Value& account) const
{
    const Value roles = rt::record();
    for (const Value uid : account["players"].items()) {
        Realm* realm = world_.realmOf(uid.text());
        if (!realm) continue;
        const Player player = realm->player(std::string(uid.text()));
        roles.set(uid.text(), rt::record({{"server", Realm::serverOf(uid.text())},
                                          {"icon", player.main()["iconId"].orElse("")},
                                          {"nick", player.name()},
                                          {"vipLv", player.vipLevel()}}));
    }
    return roles;
}

void Reception::loginAccount(Session& session, const Value& message)
{
    const auto name = field(message, "account");
    hash(session, {.tried = field(message, "password"), .kept = world_.accounts.hashOf(name)},
         [=, this, &session](const Passwords& found) {
             openAccount(session, message, world_.accounts.logIn(name, found));
         });
}

void Reception::openAccount(Session& session, const Value& message, const Value& account)
{
    if (account.isUndefined()) {
        session.send(game::GCLoginAccount, rt::record({{"result", wrongLogin}}));
        return;
    }
    leave(session);
    const auto name = field(message, "account");
    session.stage = Session::account;
    session.accountName = name;
    session.wasCutOff = message["loginType"] == int(again);
    session.device = field(message, "idfa");
    session.phoneType = game::rules::phoneTypeOf(name, account["masterAccount"].text(), account["slaveAccount"].text());

    Realm& realm = session.realm();
    bool hasPlayer = false;
    for (const Value uid : account["players"].items())
        hasPlayer |= realm.has(uid.text());
    const bool wantsOne = message["loginType"] == int(withPlayer) && !hasPlayer;
    const std::string made = wantsOne ? world_.addPlayer(realm, name, realm.id()) : "";
    const bool isNew = !made.empty();
    if (isNew) world_.accounts.setLastPlayer(name, made); // the one to play now
    session.send(game::GCLoginAccount, rt::record({{"result", ok},
                                                   {"uidInfo", rolesOf(account)},
                                                   {"sidInfo", rt::record()},
                                                   {"lastUid", account["lastUid"]},
                                                   {"newPlayer", isNew},
                                                   {"slaveAccount", account["slaveAccount"]},
                                                   {"createSource", account["createSource"]},
                                                   {"masterAccount", account["masterAccount"]},
                                                   {"isCheck", true}}));
}

namespace {

bool isShortAndPlain(const Value& told)
{
    return told.isText() ? told.text().size() <= 100 : told.isNumber() || told.isBoolean();
}

// The login record in block 4.
void noteLogin(const Player& player, const Value& client)
{
    const Clock& clock = player.realm().clock();
    const auto play = playOf(player);
    const std::int64_t now = clock.seconds();
    countDayOfPlay(player);
    if (!play.has("regTimeStamp")) play.set("regTimeStamp", now);
    play.setLastLogin(now);
    play.set("lastPlayTimeStamp", now);
    player.hidden().set("language", client["language"].text());
    player.block(4).set("webKey", rt::digest::hex(rt::secureBytes(16))); // proves that a web request is his
    constexpr std::pair<const char*, const char*> told[] = {{"clientSystem", "clientSystem"},
                                                            {"clientShareEnable", "clientShareEnable"},
                                                            {"clientType", "clientType"},
                                                            {"source", "clientSource"}};
    for (const auto& [from, to] : told)
        if (isShortAndPlain(client[from])) play.set(to, client[from]);
}

void noteLogout(const Player& player)
{
    countTimeOfPlay(player, true);
    playOf(player).setLastLogout(player.now());
}

} // namespace

void Reception::loginPlayer(Session& session, const Value& message)
{
    const auto uid = field(message, "uid");
    if (!session.realm().has(uid) || !world_.accounts.owns(session.accountName, uid)) {
        session.send(game::GCLoginPlayer, rt::record({{"result", noSuchPlayer}}));
        return;
    }
    // A client comes back by itself after each lost connection. It must not throw out who has gone on elsewhere since.
    if (session.wasCutOff && session.realm().hidden(uid)["device"].orElse(session.device) != session.device) {
        session.send(game::GCLoginPlayer, rt::record({{"result", loggedInElsewhere}}));
        return;
    }
    leave(session);
    release(uid);
    world_.act(session.realm(), "login", [&] {
        noteLogin(session.realm().player(uid), session.client);
        session.realm().hidden(uid).set("phoneType", session.phoneType);
        session.realm().hidden(uid).set("device", session.device);
    });
    world_.accounts.setLastPlayer(session.accountName, uid);
    session.who = session.realm().player(uid);
    session.who->wasCutOff = session.wasCutOff;
    session.stage = Session::player;
    session.send(game::GCLoginPlayer, rt::record({{"result", ok}}));
}

// Whoever plays this player now is told, and can do no more. His connection stays: he would only come back at once.
void Reception::release(const std::string& uid)
{
    Session* other = world_.sessionOf(uid);
    if (!other) return;
    world_.act(other->realm(), "login elsewhere",
               [&] { other->who->signal(forceLogout, rt::record({{"msg", loggedInElsewhere}})); });
    leave(*other);
}

void Reception::leave(Session& session)
{
    if (!session.who) return;
    Player player = *std::exchange(session.who, std::nullopt);
    session.stage = Session::account;
    world_.act(session.realm(), "logout", [&] {
        noteLogout(player);
        leaveFights(player); // his client comes back to the map, not to a city that he defends
    });
}

// --- Playing

void Reception::command(Session& session, const Value& message)
{
    const int number = rt::toInt(message["dataType"]);
    const auto area = field(message, "area");
    const Value ask = message["info"].orElse(rt::record());
    const std::string what = rt::textOf("command ", number);
    Player& player = *session.who;

    const Fault fault = world_.faults.ofCommand(number);
    world_.journal.add("command",
                       rt::record({{"number", number}, {"uid", player.uid()}, {"area", area}, {"ask", ask}}));
    if (fault == Fault::drop) session.hangUp();
    if (fault == Fault::drop || fault == Fault::silence) return;

    world_.act(
        session.realm(), what,
        [&] {
            if (number == checkVersion) return player.signal(checkVersion, updateFor(session));
            obey(world_.features, player, number, area, ask);
        },
        fault);
}

} // namespace server
