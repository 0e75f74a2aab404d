// One player's game, from the first tap to the last city. It stands in the ".play" files of this folder, in the lines
// of basic/play/PlayVerbs.h and those below. The server is asked for nothing but time.
//
// A paragraph is one use of one feature. It begins on the map, and ends with what it must have brought about since:
//
//     more gameMoney          # waits until there is more of it; also "less" and "other"
//     gains                   # anything at all: wealth, an item, a piece, a general
//
// What can be measured: a path in block 9 ("any.drinkWine"), or in another ("7.manual"), of which a list or record
// counts its entries; an item ("prop1008"); a field of a general ("g1000.frc"), or his "power"; "generals" and their
// "power"; "cities", "sharedCities", and a path into the record of one ("world.cC4_5.lv"); the "wars" that he has
// declared; his "account"; what the forge has done to a piece in the bag ("marks.prop20112.gy").
//
//     at 12                   # the clock goes on to that hour of the day
//     minutes 11              # or by so many minutes
//     told m1101 只回一个字：来  # the story that begins by itself, with that answer
//     go m1108                # by the story's button to a mission that stands in a city
//     prize 1                 # of the chapter to which the last story has led
//     visit cC4_5 升级          # a button of a city's pop-up
//     call cC4_5              # the strongest march to that city
//     feast                   # all wine and pills go to the strongest, who then sleep it off
//     send                    # the strongest of the open picker; then as "fight"
//     fight                   # to its end, as the lessons ask or left to the generals
//     take cC3_5              # that city; after a defeat he feasts, and leads the next fight himself
//     win m1404 cC4_5         # the fight of that mission in the same way, from that city if he is asked for one
//     hero g9999              # leads him against a horde, again if he falls
//     battle bat1001_1        # on its small map, which has opened, until it is won
//     seek icon_g1001         # drags the list of cards until one whose name holds that shows, and taps it
//     fair                    # the day's draws, while the lantern fair is on; he has to win there by its last day
//     page 聊天条              # as soon as the open page of the help or a log shows that, taps it
//     code                    # types the security code that the server's terminal has shown last
//     maybe tap 确定            # if it is there
#pragma once

#include "tests/play/worldmap/SmallMap.h"

struct Campaign : smallMap::SmallMap
{
    Campaign();

    void play(const std::string& name); // of a file, without its ending

    static std::int64_t now(); // the server's
    void wait(std::int64_t seconds);
    std::filesystem::path terminal() const { return path / "terminal"; } // what the server prints

private:
    using Words = game::PlayScript::Words;

    // --- Measures.cpp
    void enterMeasures();
    void beginUse();
    void expectChange(const std::string& what, bool (*isAsAsked)(const rt::Value& before, const rt::Value& after));

    // --- Deeds.cpp
    void enterDeeds();
    void awaitStory();
    void told(const rt::Key& id, std::string_view answer);
    void meetNewcomers();
    void goTo(const rt::Key& id);
    void takePrize(int chapter);
    void visit(const rt::Key& cityKey, const std::string& button);
    static std::vector<rt::Ref<game::General>> strongestFirst();                // of this map
    void choose(const std::vector<rt::Ref<game::General>>& generals, int most); // in the open picker
    void call(const rt::Key& cityKey);
    void feast();
    void send();
    void fight();
    void swapTwo();
    void orderRound();
    void take(const rt::Key& cityKey);
    void win(const rt::Key& id, const std::string& from);
    void leadHero(const std::string& general);
    bool playLevel(); // false when he has lost
    void winBattle(const rt::Key& batId);
    void seek(const std::string& name);
    void drawAtTheFair();
    void tapOnPage(const std::string& words);
    void typeCode();

    bool hasWon_ = false, hasWonAtTheFair_ = false;
    bool leadsHimself_ = false; // as after a defeat
    rt::Value before_;          // what he had when the paragraph began
};
