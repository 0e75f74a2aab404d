// A logged-in player without a server: the test gives the tables, plays the pushes, sets the clock and reads what the
// client would have sent.
#pragma once

#include "basic/usrdtsystem/GConDtSystem.h"
#include "basic/usrdtsystem/GTimer.h"
#include "basic/usrdtsystem/Now.h"
#include "basic/usrdtsystem/UsrDtSystem.h"
#include "runtime/app/Driver.h"
#include "runtime/value/Text.h"
#include "tests/client/user/GameFolders.h"
#include "utils/Log.h"
#include "utils/Notice.h"
#include "utils/SystemTime.h"
#include "utils/configure/Configures.h"
#include "utils/user/UserData.h"

#include <iostream>
#include <sstream>

struct Lord : rt::Counted
{
    static constexpr auto uid = "AA1f10000001";

    // Tables by name, as JSON.
    explicit Lord(std::string_view tables, std::string_view now = "2036-09-10 09:00:00") // a Wednesday
    {
        game::Configures::doLoginPrepareConfig();
        setNow(now);
        game::UserData::setUser("1", uid, "", "");
        const rt::Value changed = rt::record();
        for (const auto& [name, table] : json(tables).entries()) {
            game::Configures::forceWriteConfig(name, table);
            changed.set(name, 1);
        }
        game::GConDtSystem::instance().init();
        game::Notice::dispatchEvent(game::Configures::CONFIG_REFRESH, changed);
        game::Log::run = true;
    }
    ~Lord() override { std::cerr.rdbuf(console_); }

    static void enter() { game::UsrDtSystem::instance().init(); }
    static void leave() { game::UsrDtSystem::instance().dispose(); }

    // "ME" stands for his uid.
    static rt::Value json(std::string_view text) { return rt::json::parse(rt::replaceAll(text, "ME", uid)); }

    // --- The server
    static void push(int block, std::string_view value)
    {
        merge(game::UserData::personalKey(), rt::textOf(block), value);
    }
    static void merge(const rt::Key& area, const rt::Key& root, std::string_view value)
    {
        game::UserData::update({.area = area, .rootKey = root, .value = json(value)}, {.timeStamp = false});
    }
    // What was sent under that number since the last question, each with a space behind it.
    std::string sent(int command)
    {
        const std::string mark = rt::textOf(" command:", command, " info:");
        std::string all;
        for (const auto& line : rt::split(log_.str(), "\n"))
            if (const auto found = line.find(mark); found != line.npos) all += line.substr(found + mark.size()) + " ";
        log_.str({});
        return all;
    }

    // --- Time
    static std::int64_t at(std::string_view time) { return game::GTimer::instance().getTimeStampFromLocalDtStr(time); }
    static void setNow(std::string_view time) { game::SystemTime::setTimestamp(double(at(time)) * 1000); }
    void frames(int count = 1)
    {
        for (int i = 0; i < count; ++i)
            driver.step();
    }
    void pass(int seconds) // at once, and then a few frames
    {
        game::SystemTime::setTimestamp(double(game::now() + seconds) * 1000);
        frames(3);
    }

    // --- What he sees
    void note(const std::string& what) { seen += what + "; "; }
    std::string take() { return std::exchange(seen, {}); }

    const GameFolders folders;
    rt::Driver driver;
    std::string seen;

private:
    std::ostringstream log_;
    std::streambuf* console_ = std::cerr.rdbuf(log_.rdbuf());
};
