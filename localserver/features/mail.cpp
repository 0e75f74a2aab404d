// The post. Each player has a box, and the server one for letters to everybody:
//
//     list   the mails by id, as clients hold them
//     notes  by id: {feature, notes, newcomers}
//     marks  a player's only, by id of either box: {read, got, spent, gone, shown, changed}
//
// What a player has done to a mail stands in his marks, so one record serves all who get it.
#include "localserver/features/mail.h"

#include "basic/net/NetCCmdType.h"
#include "basic/net/command/PlayerCommands.h"
#include "basic/usrdtsystem/GRwdCost.h"
#include "basic/usrdtsystem/rules/Mails.h"
#include "localserver/Feature.h"
#include "localserver/Missions.h"
#include "localserver/PlayDays.h"

namespace server {

namespace {

namespace rules = game::rules;
using game::DoMailAction;
using rt::Key;
using rt::Value;
using rules::Mails;

constexpr int mostMails = 200; // in a box; beyond that the oldest without a reward give way
const Key timeStamp{"timeStamp"};
// Stays empty: a letter whose "to" is empty goes to the server's box, and sendMail() tells the two
// kinds apart by just that.
const std::string everybody;

// Use this one to write; peekBox() is for reading and takes a const realm.
Value boxOf(Realm& realm, const std::string& uid) { return realm.area("post" + uid); }
Value peekBox(const Realm& realm, const std::string& uid) { return realm.peek("post" + uid); }
Value marksOf(const Player& player, const Key& id) { return peekBox(player.realm(), player.uid())["marks"][id]; }
bool isPersonal(const Player& player, const Key& id) { return peekBox(player.realm(), player.uid())["list"].has(id); }
// An id that is in neither box leads to the server's, where looking it up finds no record. Ids are
// unique across both boxes, because sendMail() numbers them from one serial.
Value boxWith(const Player& player, const Key& id)
{
    return peekBox(player.realm(), isPersonal(player, id) ? player.uid() : everybody);
}

std::int64_t registered(const Player& player) { return seenPlayOf(player).registered(); }

// --- A mail as one player sees it

std::int64_t beginOf(const Player& player, const Key& id)
{
    // A notice for newcomers starts at his registration if that is later. Sent at 1000 and seen by
    // one who registered at 5000, it begins at 5000, so he has its whole duration.
    const Value box = boxWith(player, id);
    const std::int64_t sent = rt::toInt64(box["list"][id][timeStamp]);
    return box["notes"][id]["newcomers"].truthy() ? std::max(sent, registered(player)) : sent;
}

// The last second still counts: a mail that begins at 1000 and lasts 86400 is over from 87401 on.
bool isOver(const Player& player, const Key& id)
{
    return player.now() > beginOf(player, id) + rt::toInt64(boxWith(player, id)["list"][id]["dur"]);
}

bool isDue(const Realm& realm, const Value& mail)
{
    return realm.clock().seconds() >= rt::toInt64(mail["extLmtObj"]["showTime"]);
}

// Null for one that is not his, or no more.
Value viewOf(const Player& player, const Key& id)
{
    const Value stored = boxWith(player, id)["list"][id], marks = marksOf(player, id);
    if (!stored.isRecord() || isOver(player, id)) return nullptr;
    // Others' older letters to everybody are not for him. A notice for newcomers passes, since
    // beginOf() never puts it before his registration.
    if (!isPersonal(player, id) && beginOf(player, id) < registered(player)) return nullptr;

    // The stored record may serve many players, so his marks are worked into a copy.
    const Value mail = rt::deepCopy(stored);
    mail.set(timeStamp, beginOf(player, id));
    if (marks["spent"].truthy()) mail.erase("button");
    if (!marks["got"].truthy()) return mail;
    // Once claimed, the mail loses its claim button and passes for a normal one. Button list and
    // type have to change together, because press() counts the usual buttons by the type it finds
    // here. A mail whose buttons are spent has no list left to cut.
    if (mail.has("button")) mail["button"].removeAt(Mails::CLAIM_INDEX);
    mail.set("type", Mails::TYPE_NORMAL);
    mail.set("rwdArrGot", mail["extDt"]);
    return mail;
}

// Stricter than viewOf(): a mail whose showTime lies ahead can already be sent to the client, but
// cannot be read, claimed or pressed. Null stays null.
Value openMail(const Player& player, const Key& id)
{
    const Value mail = viewOf(player, id);
    return isDue(player.realm(), mail) ? mail : nullptr;
}

// First the server's, then his own, with no regard to whether he may see them or they are over.
// The ids are copied out, so callers may withdraw mails while they go through them.
std::vector<Key> idsFor(const Player& player)
{
    std::vector<Key> ids;
    for (const std::string& owner : {everybody, player.uid()})
        for (const auto& [id, mail] : peekBox(player.realm(), owner)["list"].entries())
            ids.push_back(id);
    return ids;
}

// --- Telling him

Value newsFor(const Player& player, int kind)
{
    const Value box = peekBox(player.realm(), player.uid()), read = rt::record();
    // The value of the mark is the time of reading, and that is what the client gets for each mail
    // read.
    for (const auto& [id, marks] : box["marks"].entries())
        if (marks["read"].truthy()) read.set(id, rt::record({{timeStamp, marks["read"]}}));
    const Value news = rt::record({{"type", kind}, {"usrMailRecord", rt::record({{"recordList", read}})}});
    // Only this kind carries the two mail lists, which start empty for the caller to fill. Both
    // bear the stamp of his own box, also the server's list, because changes to either are stamped
    // there.
    if (kind == Mails::REFRESH_TOTAL_MAIL_GROUP)
        for (const Key group : {"serverMail", "persionalMail"})
            news.set(group, rt::record({{timeStamp, box[timeStamp].orElse(0)}, {"mailList", rt::record()}}));
    return news;
}

Value listIn(const Value& news, bool isOwn) { return news[isOwn ? "persionalMail" : "serverMail"]["mailList"]; }

// For a mail that he no longer has, viewOf() gives null, and the entry of null tells the client to
// drop it.
void tell(Player player, const Key& id, bool isOwn)
{
    const Value news = newsFor(player, Mails::REFRESH_TOTAL_MAIL_GROUP);
    listIn(news, isOwn).set(id, viewOf(player, id));
    player.signal(game::NetCCmdType::DISPATCH_MAIL_ACTION, news);
}

// Stores the time, which also serves as a true flag. It leaves the box's stamp alone, so merely
// reading a mail does not make refresh() send it again.
void mark(const Player& player, const Key& id, const Key& what)
{
    boxOf(player.realm(), player.uid()).ensure("marks", id).set(what, player.now());
}

// The stamp lets a client that was cut off find out which of the mails that it holds have changed.
void change(const Player& player, const Key& id, const Key& what)
{
    const Value box = boxOf(player.realm(), player.uid());
    // Always later than the last stamp, even for two changes in one second: with the stamp at 500
    // and the clock at 500 it becomes 501. A client that holds 500 then sees that 501 is newer.
    box.set(timeStamp, std::max(player.now(), rt::toInt64(box[timeStamp]) + 1));
    // This makes the entry if there is none, so it comes before the line that writes "changed"
    // into it.
    mark(player, id, what);
    box["marks"][id].set("changed", box[timeStamp]);
    tell(player, id, isPersonal(player, id));
}

// --- Writing

Value buttonsOf(const Letter& letter, int type)
{
    if (letter.buttons.empty()) return {};
    // The letter's own buttons follow the usual ones of its type; press() relies on this order
    // when it takes the number of usual ones from the index.
    const Value all = Mails::usualButtons(type);
    for (const auto& [name, actType, question, webUrl] : letter.buttons) {
        const Value button = rt::record({{"actType", actType}, {"name", name}});
        if (question) button.set("btnActAskMsg", *question);
        if (!webUrl.empty()) button.set("anything", rt::record({{"webUrl", webUrl}}));
        all.push(button);
    }
    return all;
}

Value recordOf(const Letter& letter, std::int64_t now)
{
    // Only a plain letter turns into a reward mail because it carries something; any other type is
    // kept, with rewards or without.
    const int type = letter.type == Letter::PLAIN && letter.rewards.size() ? int(Mails::TYPE_RWD) : int(letter.type);
    // The time stamp is the later of now and showTime, so the duration does not run while the mail
    // waits. Sent at 1000 with showTime 5000 and one day, it is over after 91400; realTimeStamp
    // keeps the 1000. Rewards and terms are copied, as one letter may be sent several times.
    return rt::record({{"type", type},
                       {"title", letter.title},
                       {"message", letter.text},
                       {"sender", letter.sender},
                       {"pow", letter.weight},
                       {"realTimeStamp", now},
                       {timeStamp, std::max(now, rt::toInt64(letter.terms["showTime"]))},
                       {"dur", letter.days * rules::Calendar::day},
                       {"extDt", letter.rewards.size() ? rt::deepCopy(letter.rewards) : Value()},
                       {"extLmtObj", rt::deepCopy(letter.terms)},
                       {"button", buttonsOf(letter, type)}});
}

// The server's box need not have marks, hence the test for each part. "written" is left out on
// purpose of the parts erased: it has to outlive the letters.
void forget(const Value& box, const Key& id)
{
    for (const Key part : {"list", "notes", "marks"})
        if (box.has(part)) box[part].erase(id);
}

void makeRoom(const Player& player)
{
    const Value list = peekBox(player.realm(), player.uid())["list"];
    for (const auto& [id, mail] : list.entries()) {
        // A reward already claimed no longer protects its mail.
        const bool holdsReward = mail.has("extDt") && !marksOf(player, id)["got"].truthy();
        // What is over goes in any case. From 200 mails on, those without an open reward go before
        // their time as well; mails with one stay, so a box full of them can grow beyond 200.
        if (isOver(player, id) || (list.size() >= mostMails && !holdsReward)) withdrawMail(player, id);
    }
}

// Those who still hold one of them lose it with their next request.
void dropOldNotices(Realm& realm)
{
    const Value box = boxOf(realm, everybody);
    for (const auto& [id, mail] : box["list"].entries()) {
        const bool hasEnded = realm.clock().seconds() > rt::toInt64(mail[timeStamp]) + rt::toInt64(mail["dur"]);
        // A notice for newcomers is kept although its first readers are done with it, because for
        // a player who registers later its time starts only then.
        if (hasEnded && !box["notes"][id]["newcomers"].truthy()) forget(box, id);
    }
}

// --- The court's own letters: rows {title, text, rwdId, days, cities} of "letters"

Letter letterOf(const Realm& realm, const Value& row)
{
    return {.title = rt::toText(row["title"]),
            .text = rt::toText(row["text"]),
            .rewards = rolledPackage(realm, row["rwdId"]),
            .days = rt::toInt(row["days"])};
}

void begin(Realm& realm)
{
    for (const Value row : realm.content().table("letters")["notices"].items()) {
        Letter notice = letterOf(realm, row);
        // So that those who register later get the notice too, for its full duration; it also
        // keeps dropOldNotices() from removing it.
        notice.isForNewcomersToo = true;
        sendMail(realm, notice);
    }
}

// Not when he joins: clients do not count what is older than his first login.
void writeWhatIsDue(Player& player)
{
    Realm& realm = player.realm();
    int cities = 0;
    // Counts the cities he holds in his world now, for letters that wait until he has enough of
    // them.
    for (const rules::CityRecord city : realm.peek(player.worldKey()).cities().items())
        cities += city.isOf(player.uid());
    for (const auto& [name, row] : player.texts("letters")["personal"].entries()) {
        // A letter is skipped while he has too few cities, or when its name is noted as written.
        if (cities < rt::toInt(row["cities"]) || peekBox(realm, player.uid())["written"].has(name)) continue;
        // Noted by name in his box and never erased with the mail, so each letter reaches him
        // once, even after he has lost or withdrawn it.
        boxOf(realm, player.uid()).ensure("written").set(name, 1);
        Letter letter = letterOf(realm, row);
        letter.to = player.uid();
        if (row["isGuide"].truthy()) letter.type = Letter::GUIDE;
        sendMail(realm, letter);
    }
}

void second(Player& player)
{
    if (!peekBox(player.realm(), player.uid()).has("written")) return; // he has never asked for his mail
    writeWhatIsDue(player);
    for (const Key& id : idsFor(player)) {
        const Value mail = boxWith(player, id)["list"][id], marks = marksOf(player, id);
        // His own mail is removed when it is over. The server's record belongs to others as well,
        // so he only gets the mark "gone", which also keeps him from being told again at the next
        // call.
        if (isOver(player, id)) {
            if (isPersonal(player, id))
                withdrawMail(player, id);
            else if (!marks.has("gone"))
                change(player, id, "gone");
        } else if (mail["extLmtObj"].has("showTime") && isDue(player.realm(), mail) && !marks.has("shown")) {
            // Tells him once that a mail with a showTime has come due; the mark "shown" stops a
            // repetition.
            change(player, id, "shown");
        }
    }
}

// --- Requests

// {server, personal}, each {mailList, timeStamp}: what he lacks or holds in an older form, and null for what is gone.
void refresh(Player& player, const Value& ask)
{
    const Value box = boxOf(player.realm(), player.uid());
    // From here on second() takes care of his box; before his first request it leaves him alone.
    box.ensure("written");
    writeWhatIsDue(player);
    // Drops marks whose mail is in neither box, such as those left behind when dropOldNotices()
    // removed a notice.
    for (const auto& [id, marks] : box["marks"].entries())
        if (!boxWith(player, id)["list"].has(id)) forget(box, id);

    // Taken after the writing and the clearing above, so that the answer reflects both.
    const Value news = newsFor(player, Mails::REFRESH_TOTAL_MAIL_GROUP);
    for (const bool isOwn : {false, true}) {
        const Value held = ask[isOwn ? "personal" : "server"], list = listIn(news, isOwn);
        // The client holds these, but they are over, withdrawn or were never for him.
        for (const auto& [id, one] : held["mailList"].entries())
            if (viewOf(player, id).isNull()) list.set(id, nullptr);
        for (const Key& id : idsFor(player)) {
            // New is what he does not hold, or what changed after the stamp he sends: with 500
            // held, a mail changed at 501 goes out again and one changed at 500 does not.
            const bool isNews =
                !held["mailList"].has(id) || marksOf(player, id)["changed"].number() > held[timeStamp].number();
            if (!isNews || isPersonal(player, id) != isOwn) continue;
            // Mails that are over or older than his registration are among the ids, but have no
            // view and are left out.
            if (const Value mail = viewOf(player, id); mail.isRecord()) list.set(id, mail);
        }
    }
    player.signal(game::NetCCmdType::DISPATCH_MAIL_ACTION, news);
}

// The caller must have found an unclaimed reward mail by openMail(). If it lies in his own box,
// its duration is cut to the time already passed plus the usual days of a letter, and never
// lengthened; the server's shared record stays untouched.
Value claim(Player& player, const Key& id, const Value& mail)
{
    // It need not outlast an absence any more.
    if (const Value own = boxOf(player.realm(), player.uid())["list"][id]; own.isRecord())
        own.set("dur", std::min(rt::toInt64(own["dur"]),
                                player.now() - rt::toInt64(own[timeStamp]) + Letter{}.days * rules::Calendar::day));
    // Marked before anything is given: from now on the view is a normal mail, so neither read()
    // nor press() can claim it a second time. The view passed in is a copy and still holds the
    // rewards.
    change(player, id, "got");
    return giveWhatFits(player, mail["extDt"]);
}

// {ids, all}: they are read. With all, their rewards are claimed as well.
void read(Player& player, const Value& ask)
{
    Value paid = rt::array();
    for (const Value key : ask["ids"].items()) {
        const Key id = rules::keyOf(key);
        const Value mail = openMail(player, id);
        // Ids that are gone or not yet due are passed over, so one stale id does not spoil the
        // request for the others.
        if (mail.isNull()) continue;
        // The time of the first reading is kept.
        if (!marksOf(player, id).has("read")) mark(player, id, "read");
        // An id listed twice is paid once, because after the claim its view is no longer of the
        // reward type.
        if (!ask["all"].truthy() || mail["type"] != Value(Mails::TYPE_RWD)) continue;
        paid = game::GRwdCost::getMixedParam(paid, claim(player, id, mail));
    }
    // Carries just the marks of reading; each claim has already sent its changed mail through
    // change().
    player.signal(game::NetCCmdType::DISPATCH_MAIL_ACTION, newsFor(player, Mails::MAIL_RECORD_CHANGED));
    showGain(player, paid);
}

// {mailId, index}
void press(Player& player, const Value& ask)
{
    const Key id = rules::keyOf(ask["mailId"]);
    const Value mail = openMail(player, id), notes = boxWith(player, id)["notes"][id];
    // These may be read from a null mail; the refusal follows before they are used.
    const int index = wholeNumber(ask["index"]), type = rt::toInt(mail["type"]);
    if (mail.isNull()) refuse("there is no mail " + id.text(), "refusal_invitationOver");
    // The claim button belongs to the mail itself and needs no feature behind it.
    if (type == Mails::TYPE_RWD && index == Mails::CLAIM_INDEX) return showGain(player, claim(player, id, mail));

    const int usual = Mails::usualButtons(type).size();
    const auto feature = std::ranges::find(allFeatures(), notes["feature"].text(), &Feature::name);
    // Only the letter's own buttons get through, not the usual ones nor those that open a web
    // page. The end of the list is tested before the feature is looked into. A mail whose buttons
    // are spent shows none, so a second press fails at the size.
    if (index < usual || index >= mail["button"].size() ||
        mail["button"][index]["actType"] == int(Mails::BTN_ACT_TYPE_GOTO_WEB) || feature == allFeatures().end() ||
        !(*feature)->mailButton)
        refuse(rt::textOf("mail ", id, " has no button ", index));
    // Marked before the feature acts. The feature then counts from its own first button: with two
    // usual ones, index 2 reaches it as 0.
    change(player, id, "spent");
    (*feature)->mailButton(player, index - usual, notes["notes"]);
}

void act(Player& player, const Value& ask)
{
    switch (wholeNumber(ask["type"])) {
    case DoMailAction::REFRESH: return refresh(player, ask);
    case DoMailAction::READ: return read(player, ask);
    case DoMailAction::BUTTON: return press(player, ask);
    }
    // Reached only by an unknown type, since each case returns.
    refuse(rt::textOf("no such request about mail: ", ask["type"]));
}

// {uid, all, title, text, sender, rewards, days, type, weight, terms, buttons: [{name, actType, question, webUrl}],
// times}
void post(Realm& realm, const Value& ask)
{
    Letter letter{.to = ask["all"].truthy() ? everybody : rt::toText(ask["uid"]),
                  .title = rules::textOrEmpty(ask["title"]),
                  .text = rules::textOrEmpty(ask["text"]),
                  .sender = rules::textOrEmpty(ask["sender"]),
                  .rewards = ask["rewards"],
                  .days = rt::toInt(ask["days"].orElse(15)),
                  .type = Letter::Type(rt::toInt(ask["type"])),
                  .weight = rt::toInt(ask["weight"]),
                  .terms = ask["terms"]};
    // A missing question stays absent rather than becoming an empty one, so buttonsOf() adds no
    // prompt to that button.
    for (const Value button : ask["buttons"].items())
        letter.buttons.push_back({rt::toText(button["name"]), rt::toInt(button["actType"]),
                                  button.has("question") ? std::optional(rt::toText(button["question"])) : std::nullopt,
                                  rules::textOrEmpty(button["webUrl"])});
    // Each round sends a mail with an id of its own; without "times" there is one, and with 0
    // none.
    for (int i = 0; i < rt::toInt(ask["times"].orElse(1)); ++i)
        sendMail(realm, letter);
}

} // namespace

Key sendMail(Realm& realm, const Letter& letter)
{
    // Room is made before the new mail is stored, so it cannot itself be taken for one that has to
    // go.
    if (letter.to.empty())
        dropOldNotices(realm);
    else
        makeRoom(realm.player(letter.to));

    const Value office = boxOf(realm, everybody), box = boxOf(realm, letter.to);
    // The serial stands in the server's box also for personal mail. This keeps ids unique across
    // all boxes, on which isPersonal() and the marks depend: after 41 the next id is mail42 for
    // whomever it is meant.
    office.set("serial", rt::toInt(office["serial"]) + 1);
    const Key id = rt::textOf("mail", office["serial"]);
    box.ensure("list").set(id, recordOf(letter, realm.clock().seconds()));
    // What only the server needs is kept apart from the list: viewOf() copies from the list alone,
    // so clients are not sent the feature or its notes.
    box.ensure("notes").set(id, rt::record({{"feature", letter.feature},
                                            {"notes", rt::deepCopy(letter.notes)},
                                            {"newcomers", letter.isForNewcomersToo}}));
    // Residents get the mail in their box but no signal.
    for (const Player& player : letter.to.empty() ? realm.players() : std::vector{realm.player(letter.to)})
        if (!Realm::isResident(player.uid())) tell(player, id, !letter.to.empty());
    return id;
}

// Does nothing for a letter to everybody, which others may still hold.
void withdrawMail(const Player& player, const Key& id)
{
    if (!isPersonal(player, id)) return;
    forget(boxOf(player.realm(), player.uid()), id);
    // After the erasure the view is null, which removes the mail at the client. It is named as his
    // own outright, since isPersonal() could not find it any more.
    tell(player, id, true);
}

Value claimGuideMail(Player& player, const Key& id)
{
    const Value mail = openMail(player, id);
    if (mail["type"] != Value(Mails::TYPE_SPECIAL_GUIDE_MISS_MAIL) || !isPersonal(player, id)) return {};
    // Withdrawn before the rewards are given, so it cannot be claimed twice; the view is a copy
    // and outlasts the record. A guide mail without rewards gives an empty array, whereas the
    // refusal above gives nothing at all.
    withdrawMail(player, id);
    const Value rewards = mail["extDt"].orElse(rt::array());
    player.give(rewards);
    return rewards;
}

bool isRewardMailWaiting(const Player& player)
{
    // Looks only into his own box, not at letters to everybody. The stored type remains that of a
    // reward mail after the claim, hence the test of the mark; openMail() leaves out what is over
    // or not yet due.
    for (const auto& [id, mail] : peekBox(player.realm(), player.uid())["list"].entries())
        if (mail["type"] == int(Mails::TYPE_RWD) && !marksOf(player, id).has("got") && openMail(player, id).isRecord())
            return true;
    return false;
}

// Declared extern first because a const object would otherwise be visible in this source file
// only.
extern const Feature mail;
const Feature mail{.name = "mail",
                   .begin = &begin,
                   .second = &second,
                   .commands = {{game::NetCCmdType::MAIL_ACTION, &act}},
                   .verbs = {{"mail", &post}}};

} // namespace server
