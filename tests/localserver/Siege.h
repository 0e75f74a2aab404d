// The server with its real tables in the test's own process, and a player who means it ill. He plays a script of sound
// commands; before each he tries it with one argument after the other spoilt, and then again and again.
//
//     40 {"goodId": "s3001", "times": 1}   a command about his own world; the sound one has to be carried out
//     shared 12 {...}                      about the shared world
//     other 80 {...}                       of the other player
//     refused 40 {...}                     it must not be carried out
//     often 220 {...}                      it may bring something for nothing twice, but not for ever
//     endless 84 {...}                     for ever
//     event Hecheng {...}                  of an event, once the clock is where it is open
//     event NAME/MISSION {...}             of an event that several missions open
//     control {...}                        what localserver/Control.h takes
//     give prop1018 5 ...                  items for him
//     with rich                            the lines of that script
//     second                               passes for both
//     expect PATH JSON                     what stands in the realm; "print PATH" shows it
//     loop ... end                         the lines between, several times: the two together must not gain by it
//
// @ stands for his uid and % for the other's. A text "$PATH" stands for what is there in the realm or in the tables,
// "$PATH+PATH" for a sum, "$#PATH" for the last key there, "$prop1008" for the key of such an item in his bag, "$king"
// for the usual king.
#pragma once

#include "localserver/World.h"
#include "tests/runtime/io/Folders.h"

class Siege : Folders
{
public:
    Siege();

    void play(const std::string& script); // the name of a file in tests/localserver/sieges

    // Every command and event of the server's own tables, with all that any script sends and with what is no record.
    void sendAllToEach(const std::vector<std::string>& scripts);
    static std::vector<std::string> scripts();
    static std::set<std::string> namedInScripts(); // numbers of commands and names of events

    int tried = 0, accepted = 0; // of the spoilt ones

private:
    struct Command
    {
        std::string uid, area;
        int number = 0;
        rt::Value ask;
    };
    using Holdings = std::map<std::string, double>;

    void playLine(const std::string& line, bool isInLoop);
    void playLoop(const std::vector<std::string>& lines);
    Command commandOf(const std::string& line);
    rt::Value filled(const rt::Value& pattern) const;
    rt::Value at(const std::string& path) const;
    rt::Value eventAsk(const std::string& name, const rt::Value& data);

    std::string attempt(const Command& command); // why it is refused, or ""; nothing is published
    void spoil(const Command& sound);
    void tryOut(const Command& spoilt, bool mayGain, bool mayTouchOther);
    void repeat(const Command& sound, int freeTimes);
    void expectNothingLeft() const;

    Holdings holdingsOf(const std::string& uid) const;
    rt::Value propertyOf(const std::string& uid) const;
    std::string flawOf(const std::string& uid) const;

    std::vector<const server::Feature*> features_;
    std::optional<server::World> world_;
    server::Realm* realm_;
    std::string own_, other_;
};
