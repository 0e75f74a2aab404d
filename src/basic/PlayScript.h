// Plays the game from a file of plain lines, on a hidden window and the driver's clock:
//
//     until screen Login          # waits for it, 600 frames at most
//     tap 640 400
//     tap LoginWindow::enter      # the touch area of these names
//     type liubei
//     shot login.png
//
// Verbs are entered by those who know what they act on; the ones of the driver itself stand here.
#pragma once

#include "runtime/app/Driver.h"

namespace game {

class PlayScript
{
public:
    explicit PlayScript(rt::Driver& driver) : driver_(driver) {}

    // 0 when every line held and no error was reported. Otherwise says which line failed.
    int play(const std::string& file);

    using Words = std::vector<std::string>;
    using Verb = std::function<void(rt::Driver&, const Words& words)>; // throws when the line does not hold
    static void add(const std::string& name, int words, Verb verb);    // a verb may be two words: "until screen"
    static int whole(const std::string& word);                         // the number that it is, or throws

private:
    void playLine(const std::string& line);

    rt::Driver& driver_;
};

} // namespace game
