// Lines that generals speak, and texts of notifications. A module has groups of lines in the configuration "talkText";
// of those that suit a general best one is picked at random and filled with names and numbers.
//
//     TalkText::getLanguage("CityTax", "0", general)
//
// Generals and cities are given as their views or as records: only what a line asks for is read.
#pragma once

#include "runtime/value/Handler.h"
#include "runtime/value/Value.h"

namespace game {

struct TalkScene // who and what a line may speak of beside the speaker
{
    rt::Value sourceCity{}, targetCity{};
    rt::Value boxGeneral{}; // whose head is shown beside the line
};

class TalkText
{
public:
    static constexpr auto NAME = "TalkText";

    // What cannot be found gives a text that says so.
    static std::string getLanguage(const rt::Key& module, const rt::Key& group, const rt::Value& general,
                                   const TalkScene& scene = {});
    static void addMsgToBox(const rt::Key& module, const rt::Key& group, const rt::Value& general,
                            const TalkScene& scene = {});

    // --- The message box, which stands above
    static inline rt::Handler<void(const rt::Key& module, const std::string& text, const rt::Value& headGeneral)>
        showMsg;
};

} // namespace game
