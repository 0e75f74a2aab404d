// What players ask about guilds. No window tests money or limits, so every one of them is tested here.
#include "basic/net/NetCCmdType.h"
#include "basic/net/command/DoGangAction.h"
#include "basic/usrdtsystem/GGangList.h"
#include "basic/usrdtsystem/GRwdCost.h"
#include "basic/usrdtsystem/gcondt/ConPropBase.h"
#include "basic/usrdtsystem/rules/Government.h"
#include "basic/usrdtsystem/rules/Guilds.h"
#include "basic/usrdtsystem/rules/Mails.h"
#include "localserver/Feature.h"
#include "localserver/Missions.h"
#include "localserver/Names.h"
#include "localserver/PlayDays.h"
#include "localserver/features/guilds.h"
#include "localserver/features/mail.h"
#include "runtime/value/Charset.h"
#include "runtime/value/Text.h"

namespace server {

namespace {

namespace rules = game::rules;
using game::DoGangAction;
using game::Gang;
using game::GGangList;
using game::GRwdCost;
using rt::Key;
using rt::Value;

constexpr std::string_view featureName = "guilds";
constexpr int longestMail = 1000, daysOfInvitation = 3;

Value settingsFor(const Player& player) { return guildSettings(player.realm()); }

void payGold(Player& player, int price)
{
    if (price > 0) player.pay(GRwdCost::addUMoneyToParam(price));
}

// --- What is named in a request

Key listedGuild(const Player& player, const Value& named)
{
    const Key id = rules::keyOf(named);
    if (!guildsOf(player.realm()).has(id)) refuseAloud("refusal_guildGone");
    return id;
}

Player fellowOf(const Player& player, const Value& ask)
{
    const std::string uid = rt::toText(ask["uid"]);
    if (uid == player.uid() || !guildOf(player).members().has(uid)) refuseAloud("refusal_noFellow");
    return player.realm().player(uid);
}

std::string guildNameIn(const Player& player, const Value& ask)
{
    std::vector<std::string> taken;
    for (const rules::GuildRecord guild : guildsOf(player.realm()).items())
        taken.push_back(guild.name());
    const std::string name = freeName(player, ask["name"], rt::toInt(settingsFor(player)["gangNmMaxChar"]), taken);
    if (!rules::guilds::isNameWidthRight(settingsFor(player), name)) refuseAloud("refusal_noName");
    return name;
}

std::string emblemOf(const Value& ask)
{
    if (!rules::guilds::Emblem::read(ask["icon"].text())) refuse(rt::textOf("there is no emblem ", ask["icon"]));
    return rt::toText(ask["icon"]);
}

// --- Reading

// {gangList: {id: stamp}}: the guilds that are new or changed, and for one that is gone the very stamp that he holds.
void list(Player& player, const Value& ask)
{
    const Value held = ask["gangList"], all = guildsOf(player.realm()), news = rt::record();
    for (const auto& [id, guild] : all.entries())
        if (!(held[id] == guild["timeStamp"])) news.set(id, guildEntry(guild));
    for (const auto& [id, stamp] : held.entries())
        if (!all.has(id) && stamp.isNumber()) news.set(id, stamp);
    player.signal(game::NetCCmdType::DISPATCH_GANG_ACTION, rt::record({{"data", news}}));
}

// {gangId}: the log of his own guild.
void readLog(Player& player, const Value& ask)
{
    const Key id = listedGuild(player, ask["gangId"]);
    if (id != guildIdOf(player)) refuse("the log is for members");
    const Value log = rt::deepCopy(guildPapers(player.realm(), id)["log"].orElse(rt::array()));
    player.signal(game::NetCCmdType::DISPATCH_GANG_ACTION,
                  rt::record({{"isLog", 1}, {"data", rt::record({{id, log}})}}));
}

// --- Coming

// {name, icon}
void create(Player& player, const Value& ask)
{
    const Value byVipLevel = player.realm().content().table("vipInfo")["creatGangLim"]["data"];
    if (player.vipLevel() < rules::guilds::foundingVipLevel(settingsFor(player), byVipLevel))
        refuse("his VIP level is too low", "refusal_vip");
    const std::string name = guildNameIn(player, ask);
    payGold(player, rules::guilds::foundingPrice);
    foundGuild(player, name, emblemOf(ask));
}

void needSeat(const Player& player, const Key& id)
{
    if (freeSeatsOf(player.realm(), guildsOf(player.realm())[id]) <= 0)
        refuse("the guild is full", "refusal_guildFull");
}

// {gangId}
void apply(Player& player, const Value& ask)
{
    const Key id = listedGuild(player, ask["gangId"]);
    needSeat(player, id);
    if (hasApplied(guildsOf(player.realm())[id], player.uid())) refuse("he has applied already", "refusal_applied");
    applyTo(player, id);
    notify(player, "guild_applied", rt::record({{"name", rules::GuildRecord(guildsOf(player.realm())[id]).name()}}));
}

// {uid or uidArr, type: 0 accepts, 1 refuses}. Those for whom no seat is left go on waiting.
void dealApply(Player& player, const Value& ask)
{
    const Value guild = guildOf(player), uids = ask.has("uidArr") ? ask["uidArr"] : rt::array({ask["uid"]});
    const bool isAccepted = choiceAmong(ask["type"], 2) == 0;
    int answered = 0;
    for (const Value uid : uids.items()) {
        if (!hasApplied(guild, uid.text()) || (isAccepted && freeSeatsOf(player.realm(), guild) <= 0)) continue;
        answerApplication(player.realm().player(rt::toText(uid)), guildIdOf(player), isAccepted);
        ++answered;
    }
    if (answered == 0)
        refuseAloud(isAccepted && freeSeatsOf(player.realm(), guild) <= 0 ? "refusal_guildFull"
                                                                          : "refusal_noApplicant");
}

// {uid, gangId}: an invitation by mail, to a player without a guild.
void invite(Player& player, const Value& ask)
{
    Realm& realm = player.realm();
    const Key id = listedGuild(player, ask["gangId"]);
    if (id != guildIdOf(player) || !realm.has(rt::toText(ask["uid"]))) refuse("he cannot invite so");
    Player guest = realm.player(rt::toText(ask["uid"]));
    const Value invitations = guest.hidden().ensure("guildInvitations");
    if (guildIdOf(guest) || player.now() < rt::toInt64(invitations[id]["until"]))
        refuse("he needs no invitation", "refusal_noInvitation");
    needSeat(player, id);
    if (Realm::isResident(guest.uid())) return joinGuild(guest, id); // he reads no letters
    const Key mail = sendMail(
        realm, {.to = guest.uid(),
                .title = plainLine(guest, "gangMail_invite"),
                .text = plainLine(guest, "gangMail_inviteText", rt::record({{"gang", guildOf(player).name()}})),
                .sender = player.uid(),
                .days = daysOfInvitation,
                .type = Letter::INVITATION,
                .buttons = {{.name = "Gang_btnAcceptInvite"}},
                .feature = featureName,
                .notes = rt::record({{"invitedTo", id}})});
    invitations.set(id,
                    rt::record({{"mail", mail}, {"until", player.now() + daysOfInvitation * rules::Calendar::day}}));
}

void followInvitation(Player& player, const Key& id)
{
    const Value invitations = player.hidden().ensure("guildInvitations"), invitation = invitations[id];
    if (player.now() > rt::toInt64(invitation["until"]) || !guildsOf(player.realm()).has(id) || guildIdOf(player))
        refuse("the invitation holds no more", "refusal_invitationOver");
    needSeat(player, id);
    withdrawMail(player, rt::toText(invitation["mail"]));
    invitations.erase(id);
    joinGuild(player, id);
}

// {EmailId}
void agreeInvite(Player& player, const Value& ask)
{
    for (const auto& [id, invitation] : player.hidden()["guildInvitations"].entries())
        if (invitation["mail"] == ask["EmailId"]) return followInvitation(player, Key(id));
    refuse("that mail is no invitation of his");
}

// {gangId}: asks its master to take in the whole of his guild. Once a day; the request of an earlier day ends.
void askToJoin(Player& player, const Value& ask)
{
    Realm& realm = player.realm();
    const Key host = listedGuild(player, ask["gangId"]), id = guildIdOf(player);
    const auto guild = guildOf(player);
    if (positionOf(player) != Gang::MASTER || host == id) refuse("only a master asks, and only another guild");
    if (player.isToday(guild.request()["sendTime"])) refuse("the guild has asked today", "refusal_doneToday");
    closeRequest(realm, id);
    guild.set("joinGang", rt::record({{"sendTime", player.now()}, {"gangId", host}}));

    const std::string master = masterOf(guildsOf(realm)[host]);
    const Letter::Button button{"Gang_btnTakeIn", rules::Mails::BTN_ACT_TYPE_ACCEPT_BATCH_JOIN_GANG, "Gang_AskTakeIn"};
    const Key mail =
        sendMail(realm, {.to = master,
                         .title = plainLine(realm.player(master), "gangMail_join"),
                         .text = plainLine(realm.player(master), "gangMail_joinText",
                                           rt::record({{"gang", guild.name()}, {"num", guild.members().size()}})),
                         .sender = player.uid(),
                         .days = 1,
                         .buttons = {button},
                         .feature = featureName,
                         .notes = rt::record({{"askedBy", id}})});
    guildPapers(realm, id).set("request", rt::record({{"to", master}, {"id", mail}}));
}

void withdrawRequest(Player& player, const Value&)
{
    if (!hostAskedBy(guildOf(player))) refuse("the guild has asked nobody");
    closeRequest(player.realm(), guildIdOf(player));
}

void onMailButton(Player& player, int, const Value& notes)
{
    if (notes.has("invitedTo")) return followInvitation(player, rules::keyOf(notes["invitedTo"]));
    const Key id = rules::keyOf(notes["askedBy"]);
    if (positionOf(player) != Gang::MASTER || hostAskedBy(guildsOf(player.realm())[id]) != guildIdOf(player))
        refuse("the request is not his to answer", "refusal_invitationOver");
    if (!takeInGuild(player.realm(), id)) refuse("there is no room for them all", "refusal_guildFull");
}

// --- Going

void needRight(const Player& player, const char* right)
{
    if (!rules::guilds::allows(settingsFor(player), right, positionOf(player)))
        refuse("that one does not stand below him", "refusal_noRight");
}

void dissolve(Player& player, const Value&) { dissolveGuild(player.realm(), guildIdOf(player)); }

void leave(Player& player)
{
    needRight(player, GGangList::EXITPOW);
    if (guildOf(player).members().size() == 1) return dissolveGuild(player.realm(), guildIdOf(player));
    if (positionOf(player) == Gang::MASTER) refuse("a master hands over before he leaves", "refusal_handOverFirst");
    leaveGuild(player);
}

// {uid}: he himself, or somebody below him.
void expelOrLeave(Player& player, const Value& ask)
{
    if (ask["uid"] == player.uid()) return leave(player);
    needRight(player, GGangList::KICKMEM);
    Player fellow = fellowOf(player, ask);
    if (positionOf(fellow) <= positionOf(player)) refuse("that one does not stand below him", "refusal_noRight");
    const auto guild = guildOf(player);
    const int expelled = player.isToday(guild["expelTime"]) ? rt::toInt(guild["expelNum"]) : 0;
    if (expelled >= rules::guilds::expelLimit(settingsFor(player), guild.level()))
        refuse("no more may be expelled today", "refusal_doneToday");
    guild.set("expelNum", expelled + 1);
    guild.set("expelTime", player.now());
    leaveGuild(fellow, &player);
}

// --- Positions

void place(const Player& member, int position) { guildOf(member).member(member.uid()).set("type", position); }

bool lacksDeputy(const Player& member)
{
    int deputies = 0;
    for (const Value each : guildOf(member).members().items())
        deputies += each["type"] == int(Gang::DEPUTY);
    return deputies < rt::toInt(settingsFor(member)["deputyLimit"]);
}

void writeAppointment(const Player& member, const char* kind, const Player& by)
{
    writeLog(member, kind, rt::record({{"other", by.name()}, {"post", positionOf(member)}}));
}

// {uid, targetPov: 1 deputy, 2 member}
void appoint(Player& player, const Value& ask)
{
    const Player fellow = fellowOf(player, ask);
    const int from = positionOf(fellow), to = wholeNumber(ask["targetPov"]);
    const bool rises = from == Gang::MEMBER && to == Gang::DEPUTY, falls = from == Gang::DEPUTY && to == Gang::MEMBER;
    if (!rises && !falls) refuse("there is no such appointment");
    if (rises && !lacksDeputy(player)) refuse("the guild has all its deputies", "refusal_deputies");
    place(fellow, to);
    writeAppointment(fellow, rises ? "GangLog_UpPos" : "GangLog_DownPos", player);
}

// The master so far becomes a deputy, if that place is free.
void makeMaster(const Player& heir)
{
    const Player master = heir.realm().player(masterOf(guildOf(heir)));
    if (master.uid() == heir.uid()) refuse("he is the master already");
    place(heir, Gang::MASTER);
    place(master, lacksDeputy(heir) ? Gang::DEPUTY : Gang::MEMBER);
}

// {uid}
void handOver(Player& player, const Value& ask)
{
    const Player heir = fellowOf(player, ask);
    makeMaster(heir);
    writeAppointment(heir, "GangLog_UpPos", player);
}

// {uid}: of a master who stays away. Only for a deputy.
void retake(Player& player, const Value& ask)
{
    const Player master = fellowOf(player, ask);
    if (positionOf(player) != Gang::DEPUTY || positionOf(master) != Gang::MASTER)
        refuse("only a deputy takes a master's place");
    const auto play = playOf(master);
    if (!rules::guilds::hasStayedAway(play.lastLogin(), play.lastLogout(), player.now()))
        refuse("the master has not been away for long", "refusal_masterAround");
    makeMaster(player);
    writeLog(player, "GangLog_Retake", rt::record({{"other", master.name()}}));
}

// --- Its face

// {name}
void rename(Player& player, const Value& ask)
{
    const std::string name = guildNameIn(player, ask);
    payGold(player, rules::guilds::renamingPrice(settingsFor(player)));
    guildOf(player).set("gangName", name);
    guildOf(player).set("changeNameTime", player.now());
    writeLog(player, "GangLog_ChangeName", rt::record({{"text", name}}));
}

// {icon}
void changeIcon(Player& player, const Value& ask)
{
    payGold(player, rt::toInt(settingsFor(player)["changeIconPrice"]));
    guildOf(player).set("icon", emblemOf(ask));
    guildOf(player).set("changeIconTime", player.now());
    writeLog(player, "GangLog_ChangeIcon");
}

// {notice}: measured as the field in which it is typed measures it.
void changeNotice(Player& player, const Value& ask)
{
    const int longest = rt::toInt(settingsFor(player)["noticeMaxChars"]);
    const std::string notice = decentText(player, ask["notice"], longest);
    if (int(rt::encode(notice, rt::Charset::gbk).size()) > longest) refuse("the text is too long", "refusal_tooLong");
    payGold(player, rt::toInt(settingsFor(player)["changeNoticePrice"]));
    guildOf(player).set("notice", notice);
    writeLog(player, "GangLog_ChangeNotice", rt::record({{"text", notice}}));
}

// --- Building it up

void donate(Player& player, const Value&)
{
    const Value settings = settingsFor(player);
    if (isReadyToRise(player.realm(), guildOf(player))) refuse("the guild has to rise first", "refusal_riseFirst");
    if (player.today(rules::guilds::donationCounter) >=
        rules::guilds::donationsADay(player.tables(), player.vipLevel()))
        refuse("he has donated enough today", "refusal_doneToday");
    player.pay(GRwdCost::addPropToParam(game::ConPropBase::SOUL_MONEY_PROP_ID, rt::toInt(settings["donatePrice"])));
    player.give(GRwdCost::addPropToParam(game::ConPropBase::GANG_MONEY_PROP_ID, rt::toInt(settings["donateGain"])));
    player.count(rules::guilds::donationCounter);
    contribute(player, player.now());
}

void raise(Player& player, const Value&)
{
    if (!isReadyToRise(player.realm(), guildOf(player)))
        refuse("the guild is not ready to rise", "refusal_notReadyToRise");
    payGold(player, rules::guilds::risingPrice(settingsFor(player)));
    raiseGuild(player, player.now());
}

// --- To all members

void writeToAll(const Player& player, Letter letter)
{
    letter.sender = player.uid();
    for (const Player& member : membersOf(player.realm(), guildOf(player))) {
        letter.to = member.uid();
        if (!Realm::isResident(member.uid())) sendMail(player.realm(), letter);
    }
}

// {mailMsg}
void mailAll(Player& player, const Value& ask)
{
    const std::string text = decentText(player, ask["mailMsg"], longestMail);
    if (text.empty()) refuse("the mail is empty");
    payGold(player, rules::guilds::mailPrice(settingsFor(player)));
    writeToAll(player, {.title = plainLine(player, "Title_Email"), .text = text});
}

// {type: which of the gifts, msg}
void sendWelfare(Player& player, const Value& ask)
{
    const Value settings = settingsFor(player), guild = guildOf(player);
    const int type = wholeNumber(ask["type"]), price = rt::toInt(settings["welfarePriceArr"][type]);
    const std::string message = decentText(player, ask["msg"], rules::guilds::longestWelfareMessage);
    if (price <= 0) refuse(rt::textOf("there is no gift ", type));
    payGold(player, price);
    guild.set("welfareTodayTimes",
              1 + (player.isToday(guild["welfareLastTime"]) ? rt::toInt(guild["welfareTodayTimes"]) : 0));
    guild.set("welfareTimes", rt::toInt(guild["welfareTimes"]) + 1);
    guild.set("welfareLastTime", player.now());
    writeLog(player, "GangLog_Welfare", rt::record({{"num", price}}));
    writeToAll(player, {.title = plainLine(player, "Title_Welfare"),
                        .text = message.empty() ? plainLine(player, "gangMail_welfare") : message,
                        .rewards = rolledPackage(player.realm(), settings["welfareRwdArr"][type])});
}

// --- The requests

enum Asker
{
    anybody,
    stranger, // in no guild
    member
};
struct Act
{
    DoGangAction::Act number;
    Asker asker;
    const char* right; // none: the handler knows who may
    Feature::Command handler;
};
constexpr Act acts[] = {
    {DoGangAction::GET_LIST, anybody, nullptr, &list},
    {DoGangAction::CREATE, stranger, GGangList::CREATEPOW, &create},
    {DoGangAction::DISSOLVE, member, GGangList::DISPOW, &dissolve},
    {DoGangAction::CHANGE_NAME, member, GGangList::CHANGENAMEPOW, &rename},
    {DoGangAction::CHANGE_ICON, member, GGangList::CHANGEICONPOW, &changeIcon},
    {DoGangAction::APPLY, stranger, GGangList::APPLYPOW, &apply},
    {DoGangAction::INVITE, member, GGangList::DEALAPPLYPOW, &invite},
    {DoGangAction::AGREE_INVITE, stranger, nullptr, &agreeInvite},
    {DoGangAction::DEAL_APPLY, member, GGangList::DEALAPPLYPOW, &dealApply},
    {DoGangAction::APPOINT, member, GGangList::APPOINTPOW, &appoint},
    {DoGangAction::TRAN_MASTER, member, GGangList::TRANMASTERPOW, &handOver},
    {DoGangAction::CHANGE_NOTICE, member, GGangList::CHANGENOTICEPOW, &changeNotice},
    {DoGangAction::MAIL_TO_ALL, member, GGangList::MAILPOW, &mailAll},
    {DoGangAction::UP_LEVEL, member, GGangList::LVUPPOW, &raise},
    {DoGangAction::WELFARE, member, GGangList::WELFAREPOW, &sendWelfare},
    {DoGangAction::DONATE, member, GGangList::DONATEPOW, &donate},
    {DoGangAction::GET_LOG, member, nullptr, &readLog},
    {DoGangAction::KICK_OR_EXIT, member, nullptr, &expelOrLeave},
    {DoGangAction::RETAKE_MASTER, member, nullptr, &retake},
    {DoGangAction::SEND_JOIN_MAIL, member, nullptr, &askToJoin},
    {DoGangAction::CANCEL_JOIN_MAIL, member, nullptr, &withdrawRequest},
};

// {act, data}
void act(Player& player, const Value& ask)
{
    const auto* row = std::ranges::find_if(acts, [&](const Act& each) { return ask["act"] == int(each.number); });
    if (row == std::end(acts)) refuse(rt::textOf("no such request about guilds: ", ask["act"]));
    const Asker asker = guildIdOf(player) ? member : stranger;

    if (row->asker != anybody && row->asker != asker)
        refuseAloud(asker == member ? "refusal_hasGuild" : "refusal_noGuild");
    if (row->right) needRight(player, row->right);
    row->handler(player, ask["data"]);
}

// {uid, id, position, with}: puts him into that guild, or without an id into a new one of his own, and writes over the
// guild's fields. Whoever is in one already stays there.
void enrol(Realm& realm, const Value& ask)
{
    Player player = realm.player(rt::toText(ask["uid"]));
    if (!guildIdOf(player)) {
        if (ask.has("id"))
            joinGuild(player, listedGuild(player, ask["id"]));
        else
            foundGuild(player, "试剑山庄", "0_0");
    }
    if (ask["position"] == int(Gang::MASTER) && positionOf(player) != Gang::MASTER) makeMaster(player);
    if (ask.has("position")) place(player, rt::toInt(ask["position"]));
    for (const auto& [key, value] : ask["with"].entries())
        guildOf(player).set(key, value);
}

// {uid, act, data}: a request of somebody whom nobody plays.
void actAs(Realm& realm, const Value& ask)
{
    Player player = realm.player(rt::toText(ask["uid"]));
    act(player, ask);
}

} // namespace

extern const Feature guilds;
const Feature guilds{.name = featureName,
                     .mailButton = &onMailButton,
                     .commands = {{game::NetCCmdType::GANG_ACTION, &act}},
                     .verbs = {{"guild", &enrol}, {"guildAct", &actAs}}};

} // namespace server
