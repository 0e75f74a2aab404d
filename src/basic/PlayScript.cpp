/*
 * Reads a script line by line and carries out each line through a table of verbs. play strips
 * comments and counts lines, playLine splits a line into a verb and its words, and the verb acts
 * on the driver or the stage. A verb that cannot do its work throws rt::Error, which ends the play
 * at that line. Other files enter their verbs with PlayScript::add, and have to do so before a
 * line uses them.
 */
#include "basic/PlayScript.h"

#include "runtime/value/Convert.h"
#include "runtime/value/Text.h"
#include "utils/events/TouchObjects.h"

#include <csignal>
#include <fstream>
#include <iostream>

namespace game {

namespace {

using Words = PlayScript::Words;

double number(const std::string& word)
{
    // Words that give NaN or an infinity are refused here, so that no such value gets to the
    // driver.
    const double value = rt::toNumber(std::string_view(word));
    if (!std::isfinite(value)) throw rt::Error("\"" + word + "\" is no number");
    return value;
}

int whole(const std::string& word) { return rt::toInt(number(word)); }

void tap(rt::Driver& driver, const Words& words)
{
    // The table asks for one word only, since a name is enough; two words or more are read as x
    // and y.
    if (words.size() > 1) return driver.tap(number(words[0]), number(words[1]));
    const auto names = words[0].find("::");
    if (names == std::string::npos) throw rt::Error("tap takes a place, or MODULE::KEY");
    // "LoginWindow::enter" splits into "LoginWindow" and "enter". The place is looked up when the
    // line is played, so the area must be reachable by then.
    const auto place = TouchObjects::whereToTap(words[0].substr(0, names), words[0].substr(names + 2));
    if (!place) throw rt::Error("there is no such touch area that a player could reach now");
    driver.tap(place->x, place->y);
}

struct Row
{
    // The least number; further words are let through, which is how a verb gets optional ones.
    int words; // behind the name
    PlayScript::Verb verb;
};

std::map<std::string, Row>& verbs()
{
    // Made at the first call, so verbs may be entered from elsewhere before any line is played,
    // and never deleted.
    static auto& all = *new std::map<std::string, Row>{
        {"frames", {1, [](auto& driver, const Words& w) { driver.step(whole(w[0])); }}},
        {"tap", {1, tap}},
        {"drag",
         {5,
          [](auto& driver, const Words& w) {
              driver.drag({number(w[0]), number(w[1])}, {number(w[2]), number(w[3])}, whole(w[4]));
          }}},
        {"type", {1, [](auto& driver, const Words& w) { driver.type(w[0]); }}},
        {"key", {1, [](auto& driver, const Words& w) { driver.key(whole(w[0])); }}},
        {"wheel", {1, [](auto& driver, const Words& w) { driver.wheel(number(w[0])); }}},
        {"resize", {2, [](auto&, const Words& w) { rt::Stage::instance().setWindow(0, 0, whole(w[0]), whole(w[1])); }}},
        {"minimise", {0, [](auto& driver, const Words&) { driver.minimise(); }}},
        {"restore", {0, [](auto& driver, const Words&) { driver.restore(); }}},
        {"close", {0, [](auto& driver, const Words&) { driver.close(); }}},
        {"kill", {0, [](auto&, const Words&) { std::raise(SIGKILL); }}}, // ends the program as a crash does
        {"lose gpu", {0, [](auto& driver, const Words&) { driver.loseGpu(); }}},
        {"shot", {1, [](auto& driver, const Words& w) { driver.savePicture(w[0]); }}},
    };
    return all;
}

} // namespace

// A name that exists already is replaced, the driver's own verbs included.
void PlayScript::add(const std::string& name, int words, Verb verb) { verbs()[name] = {words, std::move(verb)}; }

void PlayScript::playLine(const std::string& line)
{
    Words words;
    // Several blanks in a row count as one, since empty pieces are dropped.
    for (auto& word : rt::split(line, " "))
        if (!word.empty()) words.push_back(std::move(word));
    if (words.empty()) return;

    std::string name = words[0];
    std::size_t named = 1;
    // The longer name wins: "lose gpu" is found as two words, named becomes 2, and both are taken
    // off before the verb sees the rest.
    if (words.size() > 1 && verbs().contains(name + " " + words[1])) name += " " + words[named++];
    const auto row = verbs().find(name);
    if (row == verbs().end()) throw rt::Error("nothing is called \"" + name + "\"");
    words.erase(words.begin(), words.begin() + std::ptrdiff_t(named));
    if (int(words.size()) < row->second.words) throw rt::Error(name + " needs more words");
    // Skips "type" and one blank, so "type liu  bei" types both inner blanks. The count above has
    // made sure that a word follows, which keeps the start within the line.
    if (name == "type") words = {line.substr(line.find("type") + 5)}; // blanks belong to the text
    row->second.verb(driver_, words);
}

// Gives 2 when the file cannot be read, 1 when a line fails or errors were reported, else 0.
int PlayScript::play(const std::string& file)
{
    std::ifstream lines(file);
    if (!lines) {
        std::cerr << file << " cannot be read\n";
        return 2;
    }
    rt::echoReports();
    int number = 0;
    for (std::string line; std::getline(lines, line);) {
        ++number;
        // A "#" starts a comment anywhere, even within the text of "type".
        if (const auto comment = line.find('#'); comment != std::string::npos) line.erase(comment);
        try {
            playLine(line);
        } catch (const rt::Error& error) {
            std::cerr << file << ":" << number << ": " << rt::trim(line) << ": " << error.text() << '\n';
            return 1;
        }
    }
    // Errors may be reported without any line failing; they still make the play fail.
    const int errors = rt::reportedErrors();
    if (errors) std::cerr << file << ": every line held, but " << errors << " errors were reported\n";
    return errors ? 1 : 0;
}

} // namespace game
