/*
 * Adds the verbs that look at screens and user data or speak to the local server. Those that wait
 * share waitFor, which steps the game frame by frame until a condition holds or the frames run
 * out. The data verbs share dataAt, which turns a path into encoded text, so that printed and
 * expected values have the same form. enterPlayVerbs has to run before a script uses any of these.
 */
#include "basic/PlayVerbs.h"

#include "basic/ApplicationConfigure.h"
#include "basic/PlayScript.h"
#include "basic/usrdtsystem/UsrDtSystem.h"
#include "core/Sections.h"
#include "runtime/io/Http.h"
#include "runtime/value/Text.h"
#include "utils/user/UserData.h"

#include <iostream>
#include <thread>

namespace game {

namespace {

using Words = PlayScript::Words;

// In frames: the limit wherever a line gives none.
constexpr int patience = 600;

// The longer it waits, the more real time a frame takes: the game gives up after some seconds of its own clock, and the
// services behind it may run on a busy machine.
bool waitFor(rt::Driver& driver, const std::function<bool()>& condition, int frames = patience)
{
    for (int waited = 0; waited < frames; ++waited) {
        if (driver.stepUntil(condition, 1)) return true;
        // Nothing for the first three frames, 30 ms after frame 90, and 60 ms from frame 180 on.
        // All 600 frames thus sleep for about 30 seconds.
        std::this_thread::sleep_for(std::chrono::milliseconds(std::min(waited / 3, 60)));
    }
    // Looks once more after the last sleep, and at least once when frames is 0.
    return condition();
}

void untilScreen(rt::Driver& driver, const Words& words)
{
    const auto current = [] {
        const auto section = Sections::nearActSection();
        // "until screen none" therefore waits until no screen is left.
        return section ? section->name().text() : "none";
    };
    // "until screen Login 1200" doubles the usual wait.
    const int frames = words.size() > 1 ? PlayScript::whole(words[1]) : patience;
    if (!waitFor(
            driver, [&] { return current() == words[0]; }, frames))
        throw rt::Error("the current screen is " + current());
}

void printStack(rt::Driver&, const Words&)
{
    std::cout << "stack";
    for (const auto& section : Sections::curSecVec())
        std::cout << ' ' << section->name().text();
    std::cout << std::endl;
}

std::string dataAt(const std::string& path)
{
    rt::Value value = UserData::allData();
    // With the uid 7, "users.@.gold" is followed through "users", "7" and "gold".
    for (const auto& key : rt::split(rt::replaceAll(path, "@", UserData::uid()), "."))
        value = value[key];
    return UsrDtSystem::getDtEncode(value);
}

void printData(rt::Driver&, const Words& words) { std::cout << words[0] << ' ' << dataAt(words[0]) << std::endl; }

void expect(rt::Driver& driver, const Words& words)
{
    std::string value = words[1];
    // playLine has split the value at its blanks; it is joined again with single ones, so a value
    // with two blanks in a row cannot be matched.
    for (std::size_t i = 2; i < words.size(); ++i)
        value += ' ' + words[i];
    // Compares the encoded text exactly, in each frame anew, and names the last value when it
    // gives up.
    if (!waitFor(driver, [&] { return dataAt(words[0]) == value; })) throw rt::Error("it is " + dataAt(words[0]));
}

// Speaks to the tests' door of the local server, when it is open: localserver/Control.h tells what it understands.
void control(rt::Driver& driver, const Words& words)
{
    std::string asked;
    for (const auto& word : words)
        asked += rt::replaceAll(word, "@", UserData::uid()) + ' ';
    const auto& servers = ApplicationConfigure::GET_SERVER_URLS.front();
    // The last part of the first server's address is exchanged: "a/b.php" becomes "a/control". The
    // deployment must name at least one server.
    rt::HttpRequest request{.address = servers.substr(0, servers.rfind('/')) + "/control", .method = "POST"};
    request.body.assign(asked.begin(), asked.end());
    std::optional<rt::HttpReply> reply;
    const auto keeper = rt::make<rt::Counted>();
    rt::http(request, rt::handler(keeper.get(), [&](const rt::HttpReply& given) { reply = given; }));
    // The frames have to go on for the reply to come in. The result is not needed, as reply itself
    // tells it.
    waitFor(driver, [&] { return reply.has_value(); });
    if (!reply) throw rt::Error("the server does not answer");
    if (!reply->ok) throw rt::Error(reply->error + ": " + reply->text());
}

} // namespace

void enterPlayVerbs()
{
    // The count leaves out the optional number of frames.
    PlayScript::add("until screen", 1, &untilScreen);
    PlayScript::add("print stack", 0, &printStack);
    PlayScript::add("print data", 1, &printData);
    PlayScript::add("expect", 2, &expect);
    PlayScript::add("control", 1, &control);
}

} // namespace game
