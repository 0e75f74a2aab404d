// A desktop of the test's own, with a window manager, on which games run in real windows and in real time. They get
// their input as a person's would come: from the X server's pointer and keyboard.
//
//     Desktop desktop("pictures");         // first of all, since it gives up the rights of root
//     Play realm;
//     Seat one(realm, "one", 0);
//     one.play("tap LoginMainUI_quick\nscreen worldMap\nkey Escape\ntext 设置");
#pragma once

#include "tests/play/Play.h"

bool comes(const std::function<bool()>& holds, std::chrono::seconds patience = std::chrono::seconds(90));

// It ends with this object at the latest, and never outlives the test.
class Process
{
public:
    explicit Process(const std::function<int()>& run);
    ~Process();
    Process(const Process&) = delete;

    std::optional<int> result(); // once it has ended: 0 when that went well

private:
    int id_;
    std::optional<int> result_;
};

class Desktop
{
public:
    static constexpr int seatWidth = 1284, seatHeight = 750; // two stand side by side

    explicit Desktop(const std::filesystem::path& pictures);

    void shoot(const std::string& name) const; // all of it

private:
    std::filesystem::path pictures_;
    std::optional<Folders> frames_;
    std::optional<Process> screen_, manager_;
};

// One player's game. It is only asked what it shows, and where.
class Seat
{
public:
    Seat(const Play& realm, const std::string& data, int column);
    ~Seat();

    // Throws when a line does not hold. Names are those of play scripts, and also "city KEY".
    //
    //     tap NAME          waits until it stands still, and clicks it
    //     wheel NAME N      so many notches towards the player; away from him below 0
    //     type TEXT         key by key; xdotool loses letters that are on no key
    //     key Escape        as X calls it; "alt+F4" closes the window
    //     resize W H        and "minimise", "restore"
    //     screen NAME       waits until it is the current one
    //     text TEXT         waits until he can read it
    void play(std::string_view lines);

    void tapIfThere(const std::string& name);
    rt::Point placeOf(const std::string& name); // on the desktop, once it stands still
    // {screen, texts, uid, dpi}, and the place of what is named; for "?" the touches, for "season" its secondsLeft.
    rt::Value ask(const std::string& name = "");
    bool hasEndedWell(); // waits for it

private:
    void playLine(const std::string& verb, const std::string& rest);
    void point(const std::string& name);
    void waitUntil(const std::function<bool(const rt::Value& sight)>& holds, const std::string& name = "");

    std::array<int, 2> line_; // its ends: ours, and the game's
    std::optional<Process> game_;
    std::string window_;
};
