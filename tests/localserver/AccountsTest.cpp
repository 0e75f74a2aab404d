// Accounts, passwords, codes by telephone, and what a player owns.
#include "localserver/Accounts.h"
#include "localserver/Stock.h"
#include "runtime/value/Convert.h"
#include "runtime/value/Json.h"

#include <filesystem>

using namespace server;
using rt::Value;

namespace {

std::string codeSentTo(Accounts& accounts, const std::string& phone, bool mustBeNew = false)
{
    testing::internal::CaptureStdout();
    EXPECT_FALSE(accounts.sendCode(phone, mustBeNew));
    const auto said = testing::internal::GetCapturedStdout();
    return said.substr(said.size() - 7, 6);
}

Passwords worked(Passwords asked)
{
    asked.work();
    return asked;
}

} // namespace

TEST(Accounts, TelephoneAndTakingOver)
{
    const std::string folder = "/tmp/vermilion-accounts-" + std::to_string(::getpid()), phone = "13800000000";
    rt::File::setRoots(folder, folder);
    const auto file = rt::File::beside("accounts.json");
    Accounts accounts(file);
    const auto trying = [&](const Accounts& from, const std::string& name, const char* password,
                            const char* fresh = "") {
        return worked({.tried = password, .kept = from.hashOf(name), .fresh = fresh});
    };
    EXPECT_FALSE(accounts.add("auto@kiv.sys", hashPassword("old"), "", ""));
    accounts.addPlayer("auto@kiv.sys", "AA1f10000001");

    const auto code = codeSentTo(accounts, phone, true);
    const std::string hash = hashPassword("new");
    EXPECT_TRUE(accounts.add("1380000000", hash, "", "") && accounts.add("1380000000o", hash, "", code)) << "mistyped";
    EXPECT_TRUE(accounts.add(phone, hash, "", "wrong"));
    EXPECT_TRUE(accounts.add(phone, hash, "", code)); // one try a code
    EXPECT_FALSE(accounts.add(phone, hash, "", codeSentTo(accounts, phone, true)));
    EXPECT_TRUE(accounts.sendCode(phone, true)); // the number is taken now

    accounts.takeOver(phone, "auto@kiv.sys", trying(accounts, "auto@kiv.sys", "guessed"));
    EXPECT_FALSE(accounts.owns(phone, "AA1f10000001"));
    accounts.takeOver(phone, "auto@kiv.sys", trying(accounts, "auto@kiv.sys", "old"));
    EXPECT_TRUE(accounts.owns(phone, "AA1f10000001"));
    EXPECT_TRUE(accounts.owns("auto@kiv.sys", "AA1f10000001")) << "he may have missed the answer";

    EXPECT_TRUE(accounts.changePassword(phone, trying(accounts, phone, "wrong", "x")));
    const Passwords before = trying(accounts, phone, "new");
    EXPECT_FALSE(accounts.resetPassword(phone, hashPassword("newer"), codeSentTo(accounts, phone)));
    EXPECT_TRUE(accounts.logIn(phone, before).isUndefined()) << "it was compared with the former one";
    accounts.save();

    Accounts again(file);
    EXPECT_TRUE(again.logIn(phone, trying(again, phone, "new")).isUndefined());
    EXPECT_EQ(again.logIn(phone, trying(again, phone, "newer"))["slaveAccount"], "auto@kiv.sys");
    EXPECT_TRUE(again.logIn("auto@kiv.sys", trying(again, "auto@kiv.sys", "old")).isUndefined()) << "he has a new one";
    EXPECT_EQ(again.logIn("Auto@kiv.sys", trying(again, "Auto@kiv.sys", "newer"))["players"][0], "AA1f10000001");
    EXPECT_TRUE(again.add("Auto@kiv.sys", hash, "", "")) << "it is the same in capitals";
    again.addPlayer(phone, "AA3f10000001");
    EXPECT_TRUE(again.owns(phone, "AA1f10000001") && again.owns("auto@kiv.sys", "AA3f10000001"));
    EXPECT_EQ(rt::textIn(*file.read()).find("newer"), std::string::npos);
    EXPECT_NE(hashPassword("same"), hashPassword("same"));

    const rt::Bytes good = *file.read();
    for (std::size_t i = 0; i < good.size(); i += 5) {
        rt::Bytes damaged = good;
        damaged[i] ^= 1;
        file.write(damaged);
        EXPECT_THROW(Accounts{file}, rt::Error) << i;
    }
    const std::string_view first = rt::textIn(good);
    file.write(rt::bytesOf(first.substr(0, first.find('\n')))); // as it was before it had a digest
    EXPECT_TRUE(Accounts(file).owns(phone, "AA1f10000001"));

    // His players had moved, so that he began anew when he came by the address.
    const Value left = rt::record({{"password", hash}, {"players", rt::array({"new"})}});
    const auto bound = [&](const std::string& number, const char* uid, const char* replaced = "lu@example.org") {
        return rt::record(
            {{"password", hash}, {"players", rt::array({uid})}, {"masterAccount", number}, {"slaveAccount", replaced}});
    };
    const std::string other = "13900000000", another = "13700000000";
    file.write(rt::bytesOf(rt::json::write(rt::record({{"lu@example.org", left},
                                                       {phone, bound(phone, "old")},
                                                       {other, bound(other, "of another time")},
                                                       {"auto@kiv.sys", rt::deepCopy(left)},
                                                       {another, bound(another, "his", "auto@kiv.sys")}}))));
    for (const char* name : {"lu@example.org", phone.c_str()})
        EXPECT_EQ(Accounts(file).playersOf(name), (std::vector<std::string>{"old", "new"})) << name;
    EXPECT_FALSE(Accounts(file).owns("auto@kiv.sys", "his")) << "whoever shares the device would come in as that guest";
    std::filesystem::remove_all(folder);
}

TEST(Stock, GivesAndTakes)
{
    const Value all = rt::json::parse(R"({"basicPub":{"barn":{"foodLmtArr":[50]},"coffer":{"gameMoneyLmtArr":[20]}},
        "propCon":{"heap":{},"sword":{"mainType":1},"pass":{"stackType":1,"stackingTime":100}}})");
    const game::rules::Tables table([&](const rt::Key& name) { return all[name]; });
    const struct
    {
        const char *costs, *left; // left: wealth, pieces and counts of items, or "lacking"
    } cases[] = {
        {R"([])", "10 5 50 / 3 / heap 7, heap 1, sword 1, sword 1, pass 1200"},
        {R"([[9,"userMoney",12]])", "3 0 50 / 3 / heap 7, heap 1, sword 1, sword 1, pass 1200"},
        {R"([[3,"heap",7],[3,"heap",1,{"lv":2}],[300,"g1",3]])", "10 5 50 / 0 / sword 1, sword 1, pass 1200"},
        {R"([[3,"heap",8]])", "lacking"}, // the raised one is not given away as a plain one
        {R"([[3,"sword",1],[3,"heap",2]])", "10 5 50 / 3 / heap 5, heap 1, sword 1, pass 1200"},
        {R"([[3,"pass",1]])", "10 5 50 / 3 / heap 7, heap 1, sword 1, sword 1, pass 1100"},
        {R"([[3,"pass",50]])", "lacking"},
        {R"([[9,"food",30],[9,"food",30]])", "lacking"},
        {R"([[9,"food",-1]])", "lacking"},
        {R"([[9,"userMoneyReal",1]])", "lacking"},
        {R"([[301,"g1",1]])", "lacking"},
    };
    for (const auto& [costs, left] : cases) {
        const Stock stock{rt::record(), rt::record(), table, 1000};
        const auto record = [](const Value& row) {
            return rt::record({{"type", row[0]}, {"id", row[1]}, {"num", row[2]}, {"data", row[3]}});
        };
        const Value gifts = rt::json::parse(R"([[9,"userMoney",10],[9,"userMoneyReal",5],[9,"food",70],[300,"g1",3],
            [3,"heap",3],[3,"heap",4],[3,"heap",1,{"lv":2}],[3,"sword",2],[3,"pass",1],[3,"pass",1]])");
        for (const Value gift : gifts.items())
            stock.add(record(gift), Caps::hold);
        bool isPaid = true;
        for (const Value cost : rt::json::parse(costs).items())
            isPaid = isPaid && stock.take(record(cost));

        std::string now = rt::textOf(stock.main["userMoney"], " ", stock.main["userMoneyReal"], " ", stock.main["food"],
                                     " / ", rt::toInt(stock.things["genPieces"]["g1"]), " /");
        const char* before = " ";
        for (const auto& [key, item] : stock.things["props"].entries()) {
            now += rt::textOf(std::exchange(before, ", "), item["id"], " ",
                              item["data"]["endTimeStamp"].orElse(item["num"]));
        }
        EXPECT_EQ(isPaid ? now : "lacking", left) << costs;
    }

    const Stock rich{rt::record(), rt::record(), table, 0};
    const auto money = [](double num) { return rt::record({{"type", 9}, {"id", "gameMoney"}, {"num", num}}); };
    rich.add(money(30), Caps::ignore);
    rich.add(money(5), Caps::hold);
    EXPECT_EQ(rich.main["gameMoney"], 30); // above the coffer's cap, and not lowered to it
    rich.add(money(3e9), Caps::ignore);
    EXPECT_EQ(rich.main["gameMoney"], std::numeric_limits<int>::max());
    EXPECT_THROW(rich.add(rt::record({{"type", 9}, {"id", "luck"}}), Caps::hold), rt::Error);
}
