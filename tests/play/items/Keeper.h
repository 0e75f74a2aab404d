// A player in the running game, and the things that he is given.
#pragma once

#include "basic/language/Languages.h"
#include "basic/play/Sight.h"
#include "basic/usrdtsystem/GTimer.h"
#include "basic/usrdtsystem/MainBlock.h"
#include "basic/usrdtsystem/UPropList.h"
#include "basic/usrdtsystem/UsrDtSystem.h"
#include "core/Sections.h"
#include "tests/play/LiveGame.h"

struct Keeper : testing::Test, LiveGame
{
    void SetUp() override
    {
        start(720, 1280);
        act("enter");
    }

    // "prop20011*3 g1115*10 gameMoney*500": items, pieces of generals and wealth. It waits until they are there.
    void give(std::string_view things)
    {
        const rt::Value list = rt::array();
        for (const std::string& thing : rt::split(things, " ")) {
            const auto parts = rt::split(thing + "*1", "*");
            const int type = thing.starts_with("prop") ? 3 : std::isdigit(thing[1]) ? 300 : 9;
            list.push(rt::record({{"type", type}, {"id", parts[0]}, {"num", std::stoi(parts[1])}}));
        }
        const auto before = rt::json::write(rt::array({block(3), block(9)["gameMoney"], block(9)["userMoney"]}));
        act(rt::textOf(R"(control {"give": {"uid": "@", "rewards": )", rt::json::write(list), "}}"));
        await([&] {
            return before != rt::json::write(rt::array({block(3), block(9)["gameMoney"], block(9)["userMoney"]}));
        });
    }
    void await(const std::function<bool()>& isSo, const Place& here = Place::current())
    {
        LiveGame::await(isSo, 900, here);
        driver.step(3);
    }

    static rt::Value block(int number)
    {
        return number == 3 ? game::UsrDtSystem::instance().data3() : game::mainBlock();
    }
    static int money() { return rt::toInt(block(9)["gameMoney"]); }
    static int held(const rt::Key& propId) { return game::UPropList::instance().getPropNum(propId); }
    static rt::Ref<game::Prop> item(const rt::Key& propId)
    {
        auto& bag = game::UPropList::instance();
        return bag.getProp("test", bag.getPropKeyFromId(propId));
    }
    static bool reads(std::string_view words)
    {
        return std::ranges::any_of(game::play::look(),
                                   [&](const auto& one) { return one.text.find(words) != std::string::npos; });
    }
    void expectText(const rt::Key& key, const rt::Value& filling = {})
    {
        act("until text " + game::Languages::getLanguage(key, filling));
    }
    void cool() { act(R"(control {"clock": "+5s"})"); }

    // What the server has been asked under that number since the last call, as "{goodId:s1,times:1}".
    std::string asked(int number)
    {
        act("frames 10");
        std::string all;
        const rt::Value entries = log();
        for (int& next = read[number]; next < entries.size(); ++next)
            if (entries[next]["what"] == "command" && entries[next]["number"] == number)
                all += rt::replaceAll(rt::json::write(entries[next]["ask"]), "\"", "");
        return all;
    }
    std::map<int, int> read;

    void tapCard(std::string_view id) { act(rt::textOf("tap KivMltUiItem::icon_", id)); }
};
