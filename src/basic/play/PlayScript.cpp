#include "basic/play/PlayScript.h"

#include "basic/component/button/ButtonBase.h"
#include "basic/play/Pace.h"
#include "basic/play/Sight.h"
#include "runtime/media/Picture.h"
#include "runtime/value/Convert.h"
#include "runtime/value/Text.h"
#include "utils/events/KeptPlace.h"

#include <csignal>
#include <fstream>
#include <iostream>
#include <sstream>

namespace game {

namespace {

using Words = PlayScript::Words;

double number(const std::string& word)
{
    const double value = rt::toNumber(std::string_view(word));
    if (!std::isfinite(value)) throw rt::Error("\"" + word + "\" is no number");
    return value;
}

// A comment begins with its line or after a blank, since a password may hold the sign.
std::string withoutComment(const std::string& line)
{
    const auto comment = line.starts_with('#') ? 0 : line.find(" #");
    return comment == std::string::npos ? line : std::string(rt::trim(line.substr(0, comment)));
}

// As a player does, it waits for what is still on its way, and taps again where nothing answers.
void tap(rt::Driver& driver, const Words& words)
{
    constexpr int patience = 150, mostPresses = 8, pressesEachSecond = 5;
    static std::pair<std::string, std::int64_t> last; // a name, and when it was tapped
    const auto isResting = [&] {                      // a button takes no second tap at once
        return words[0] == last.first && rt::App::instance().now() - last.second < ButtonBase::autoRunDownTimeInterval;
    };
    std::optional<rt::Point> place;
    if (words.size() > 1) place = {number(words[0]), number(words[1])};
    const auto isThere = [&] {
        if (words.size() == 1) place = play::whereIs(words[0]); // it may still be moving
        return place && (words.size() > 1 || !isResting());
    };
    for (int presses = 1;; ++presses) {
        if (!play::waitFor(driver, isThere, patience))
            throw rt::Error("there is nothing of that name that a player could reach now");
        const bool counts = !KeptPlace::holds(*place);
        driver.tap(place->x, place->y);
        if (counts) break;
        if (presses == mostPresses) throw rt::Error("no press counts there");
        driver.step(int(rt::App::instance().frameRate()) / pressesEachSecond);
    }
    if (words.size() == 1) last = {words[0], rt::App::instance().now()};
    driver.step();
}

void back(rt::Driver& driver, const Words&)
{
    constexpr int escape = 27;
    driver.key(escape);
    driver.step(2);
}

void sheet(rt::Driver&, const Words& words)
{
    std::vector<rt::Ref<rt::Bitmap>> pictures;
    for (const std::string& name : std::span(words).subspan(1)) {
        std::ostringstream bytes;
        bytes << std::ifstream(name, std::ios::binary).rdbuf();
        pictures.push_back(rt::decodeNow(rt::bytesOf(bytes.view())));
        if (!pictures.back()) throw rt::Error(name + " is no picture");
    }
    const int width = pictures[0]->width(), height = pictures[0]->height(), count = int(pictures.size());
    rt::Bitmap all(std::min(count, 2) * width, (count + 1) / 2 * height, 0xFF000000);
    for (int i = 0; i < count; ++i)
        all.draw(*pictures[std::size_t(i)], 1, 1, i % 2 * width, i / 2 * height);
    std::ofstream file(words[0], std::ios::binary);
    if (!(file << rt::textIn(rt::encodePng(all))).flush())
        throw rt::Error("no picture could be written to " + words[0]);
}

struct Row
{
    int words; // behind the name
    PlayScript::Verb verb;
};

std::map<std::string, Row>& verbs()
{
    static auto& all = *new std::map<std::string, Row>{
        {"frames", {1, [](auto& driver, const Words& w) { driver.step(PlayScript::whole(w[0])); }}},
        {"tap", {1, tap}},
        {"back", {0, back}},
        {"drag",
         {5,
          [](auto& driver, const Words& w) {
              driver.drag({number(w[0]), number(w[1])}, {number(w[2]), number(w[3])}, PlayScript::whole(w[4]));
          }}},
        {"type", {1, [](auto& driver, const Words& w) { driver.type(w[0]); }}},
        {"key", {1, [](auto& driver, const Words& w) { driver.key(PlayScript::whole(w[0])); }}},
        {"wheel", {1, [](auto& driver, const Words& w) { driver.wheel(number(w[0])); }}},
        {"resize",
         {2,
          [](auto&, const Words& w) {
              rt::Stage::instance().setWindow(0, 0, PlayScript::whole(w[0]), PlayScript::whole(w[1]));
          }}},
        {"minimise", {0, [](auto& driver, const Words&) { driver.minimise(); }}},
        {"restore", {0, [](auto& driver, const Words&) { driver.restore(); }}},
        {"close", {0, [](auto& driver, const Words&) { driver.close(); }}},
        {"kill", {0, [](auto&, const Words&) { std::raise(SIGKILL); }}}, // ends the program as a crash does
        {"lose gpu", {0, [](auto& driver, const Words&) { driver.loseGpu(); }}},
        {"say", {1, [](auto&, const Words& w) { std::cout << w[0] << std::endl; }}},
        {"draw", {0, [](auto& driver, const Words&) { driver.picture(); }}},
        {"shot", {1, [](auto& driver, const Words& w) { driver.savePicture(std::string(rt::trim(w[0]))); }}},
        {"sheet", {2, sheet}},
    };
    return all;
}

} // namespace

int PlayScript::whole(const std::string& word)
{
    const int value = rt::plainIndex(word);
    if (value < 0) throw rt::Error("\"" + word + "\" is no whole number");
    return value;
}

void PlayScript::add(const std::string& name, int words, Verb verb) { verbs()[name] = {words, std::move(verb)}; }

void PlayScript::playLine(const std::string& line)
{
    Words words;
    for (auto& word : rt::split(line, " "))
        if (!word.empty()) words.push_back(std::move(word));
    if (words.empty()) return;

    std::string name = words[0];
    std::size_t named = 1;
    if (words.size() > 1 && verbs().contains(name + " " + words[1])) name += " " + words[named++];
    const auto row = verbs().find(name);
    if (row == verbs().end()) throw rt::Error("nothing is called \"" + name + "\"");
    words.erase(words.begin(), words.begin() + std::ptrdiff_t(named));
    if (int(words.size()) < row->second.words) throw rt::Error(name + " needs more words");
    if (name == "type" || name == "say" || name == "shot")
        words = {line.substr(line.find(name) + name.size() + 1)}; // blanks belong to the text
    row->second.verb(driver_, words);
}

int PlayScript::play(const std::string& file)
{
    const bool isTyped = file == "-";
    std::ifstream stored(isTyped ? "" : file);
    std::istream& lines = isTyped ? std::cin : stored;
    if (!lines) {
        std::cerr << file << " cannot be read\n";
        return 2;
    }
    rt::echoReports();
    int number = 0, failed = 0;
    for (std::string line; std::getline(lines, line);) {
        ++number;
        line = withoutComment(line);
        try {
            playLine(line);
            if (isTyped) std::cout << "ok" << std::endl;
        } catch (const std::exception& error) {
            std::cerr << file << ":" << number << ": " << rt::trim(line) << ": " << error.what() << play::scene()
                      << '\n';
            if (!isTyped) return 1;
            std::cout << "failed" << std::endl;
            ++failed;
        }
    }
    const int errors = rt::reportedErrors();
    if (errors) std::cerr << file << ": every line held, but " << errors << " errors were reported\n";
    return errors || failed ? 1 : 0;
}

} // namespace game
