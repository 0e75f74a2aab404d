// Plays the game from a file of plain lines, on a hidden window and the driver's clock:
//
//     until screen Login
//     frames 15                   # lets the game run for a second
//     tap 640 400                 # a place on the stage
//     tap TopBar_help             # a button by its name; these three wait until a player could reach it
//     tap LoginAccountUI::account # any touch area by its two names
//     tap KivMltUiItem::icon_*    # the first whose name begins so
//     tap 确定                     # a text that he can read
//     back                        # the back key
//     drag 600 300 200 300 10     # from one place to another, in so many frames
//     type liubei                 # into the field that has the focus
//     key 13                      # Enter: runtime/app/Input.h has the numbers
//     wheel -2                    # notches towards the player
//     resize 900 700              # the window
//     minimise                    # and "restore", "close", "lose gpu", or "kill" for a crash
//     say so far                  # prints it
//     shot login.png              # what the player sees now; "draw" draws it and keeps nothing
//     sheet all.png a.png b.png   # puts such pictures on one, two in a row
//
// PlayVerbs.h has those that know the game, as "until" does. The file "-" is the standard input: each line is answered
// at once, with "ok" or "failed" at its end, and a failure ends nothing.
#pragma once

#include "runtime/app/Driver.h"

namespace game {

class PlayScript
{
public:
    explicit PlayScript(rt::Driver& driver) : driver_(driver) {}

    // 0 when every line held and no error was reported. Otherwise says which line failed.
    int play(const std::string& file);
    void playLine(const std::string& line); // throws when it does not hold

    using Words = std::vector<std::string>;
    using Verb = std::function<void(rt::Driver&, const Words& words)>; // throws when the line does not hold
    static void add(const std::string& name, int words, Verb verb);    // a verb may be two words: "until screen"
    static int whole(const std::string& word);                         // the number that it is, or throws

private:
    rt::Driver& driver_;
};

} // namespace game
