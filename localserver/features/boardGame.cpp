// The board game. A move only names its path; the general arrives, and has his box, when the client takes it.
#include "basic/usrdtsystem/rules/BoardGame.h"

#include "basic/net/NetCCmdType.h"
#include "basic/net/command/EventCommands.h"
#include "basic/usrdtsystem/GRwdCost.h"
#include "basic/usrdtsystem/rules/Wealth.h"
#include "localserver/Feature.h"
#include "localserver/Missions.h"
#include "localserver/features/luckyDraw.h"
#include "runtime/value/Random.h"

namespace server {

namespace {

namespace rules = game::rules;
using game::GRwdCost;
using rt::Value;

constexpr int firstArrows = 10, noMove = -1;

Value configOf(const Player& player) { return player.realm().content().table("choujiang"); }

bool isMoving(const Value& board) { return rt::toInt(board["step"]) > 0; }

// So many boxes of each worth as the table says, in any order.
void lay(const Player& player, const Value& board)
{
    const Value config = configOf(player), boxes = rt::array(), taken = rt::array();
    std::vector<rt::Key> laid;
    for (int worth = 0; const Value count : config["laid"].items()) {
        std::vector<rt::Key> kinds;
        for (const auto& [id, box] : config["boxes"].entries())
            if (box["worth"] == worth) kinds.push_back(id);
        for (int i = 0; i < rt::toInt(count); ++i) {
            const rt::Key kind = kinds[std::size_t(rt::randomIndex(int(kinds.size())))];
            laid.insert(laid.begin() + rt::randomIndex(int(laid.size()) + 1), kind);
        }
        ++worth;
    }
    for (const rt::Key& id : laid) {
        boxes.push(id);
        taken.push(false);
    }
    board.set("choujiangRwdList", boxes);
    board.set("choujiangRwdRecordList", taken);
    board.set("maxBox", boxes.size());
    board.set("getBox", 0);
}

Value boardOf(const Player& player)
{
    if (!player.main().has("choujiang")) {
        player.main().set("choujiang", rt::record({{"nowPos", 0}, {"step", noMove}, {"stepList", rt::array()}}));
        lay(player, player.main()["choujiang"]);
    }
    return player.main()["choujiang"];
}

Value pathFrom(int start, int steps, int direction, bool mayCross)
{
    std::vector<int> path{start};
    while (rules::countedSteps(path, path.size()) < steps) {
        const int partner = rules::junctionPartner(path.back());
        const bool hasCrossed = path.size() > 1 && path[path.size() - 2] == partner;
        const bool crosses = mayCross && partner >= 0 && !hasCrossed && rt::randomIndex(2);
        path.push_back(crosses ? partner : rules::cellAhead(path.back(), direction));
    }
    return rt::array({path.begin(), path.end()});
}

// {costType, directStep}
void move(Player& player, const Value& board, const Value& ask)
{
    requireOpen(player, "boardGame"); // its day may have passed since he opened it
    const Value config = configOf(player),
                allowed = rules::vipValue(player.tables(), "useLingJianNum", player.vipLevel());
    const int kind = wholeNumber(ask["costType"]);
    const bool isChosen = kind == rules::MOVE_CHOSEN;
    const int steps = wholeNumber(isChosen ? ask["directStep"]
                                           : player.hidden()["roll"].orElse(1 + rt::randomIndex(rules::highestRoll)));
    if (kind < rules::MOVE_ROLLED || kind > rules::MOVE_BACKWARDS || steps < 1 || steps > rules::highestRoll)
        refuse("no such move");
    if (isMoving(board)) refuse("a move is pending");
    if (player.today(rules::boardMovesCounter) >= rt::toInt(allowed))
        refuse("no more moves today", "refusal_doneToday");

    player.pay(GRwdCost::addPropToParam(rt::toText(config["costId"]), rt::toInt(config["costNum"][kind])));
    player.countToday(rules::boardMovesCounter);
    board.set("step", steps);
    board.set("stepList",
              pathFrom(rt::toInt(board["nowPos"]), steps, kind == rules::MOVE_BACKWARDS ? -1 : 1, !isChosen));
    tryLuck(player);
}

void take(Player& player, const Value& board)
{
    if (!isMoving(board)) refuse("no move is pending");
    const int cell = rt::toInt(board["stepList"][board["stepList"].size() - 1]);
    board.set("nowPos", cell);
    board.set("step", noMove);
    if (!board["choujiangRwdList"][cell].truthy() || board["choujiangRwdRecordList"][cell].truthy()) return;

    board["choujiangRwdRecordList"].set(cell, true);
    board.set("getBox", rt::toInt(board["getBox"]) + 1);
    const Value rewards = rolledPackage(player.realm(), board["choujiangRwdList"][cell]);
    handOut(player, rewards);
}

// The new board that follows a full one does not use up the day's free refresh. Whoever is on his way goes on, and
// finds what the new one has there.
void refresh(Player& player, const Value& board)
{
    const int taken = rt::toInt(board["getBox"]), boxes = rt::toInt(board["maxBox"]);
    if (!rules::isHalfTaken(taken, boxes) && player.today(rules::boardRefreshCounter)) {
        requireOpen(player, "boardGame");
        player.pay(rolledPackage(player.realm(), configOf(player)["refreshCostMoney"]));
    }
    if (taken < boxes) player.countToday(rules::boardRefreshCounter);
    lay(player, board);
}

// {doType, ...}. Asking for the data leaves a full board as it is: the window follows with a refresh, which would
// otherwise throw the new board away at the player's cost.
void play(Player& player, const Value& ask)
{
    using Action = game::DoChoujiangAction;
    const Value board = boardOf(player);
    switch (wholeNumber(ask["doType"])) {
    case Action::GETDATA: return;
    case Action::STEPCMD: return move(player, board, ask);
    case Action::RWDCMD: return take(player, board);
    case Action::REFRESHDATA: return refresh(player, board);
    default: refuse("no such request");
    }
}

void giveArrows(Player& player)
{
    if (const Value id = configOf(player)["costId"]; id.isText())
        player.give(GRwdCost::addPropToParam(rt::toText(id), firstArrows));
}

// {uid, roll, nowPos, left}: what he rolls from now on, where he stands, and the only cells that still have their
// boxes.
void arrange(Realm& realm, const Value& ask)
{
    const Player player = realm.player(rt::toText(ask["uid"]));
    const Value board = boardOf(player);
    if (ask.has("roll")) player.hidden().set("roll", ask["roll"]);
    if (ask.has("nowPos")) board.set("nowPos", ask["nowPos"]);
    if (!ask.has("left")) return;
    for (int cell = 0; rules::isBoardCell(cell); ++cell)
        board["choujiangRwdRecordList"].set(cell, true);
    for (const Value cell : ask["left"].items())
        board["choujiangRwdRecordList"].set(rt::toInt(cell), false);
    board.set("getBox", rt::toInt(board["maxBox"]) - ask["left"].size());
}

} // namespace

extern const Feature boardGame;
const Feature boardGame{.name = "boardGame",
                        .join = &giveArrows,
                        .commands = {{game::NetCCmdType::DO_CHOUJIANG_ACTION, &play}},
                        .verbs = {{"boardGame", &arrange}}};

} // namespace server
