// The players whom nobody plays take part in the chat.
#pragma once

#include "localserver/Realm.h"

namespace server {

enum class Answer
{
    toLine,
    toRequest
};
void answerLater(Realm& realm, Answer kind, const std::string& resident, const std::string& player); // within a minute

// The next of his voice's lines of that kind, with its holes. Nothing is heard again before all the rest.
std::string nextLine(const Player& resident, const rt::Key& kind);
void sayLater(const Player& resident, int channel, const std::string& text, const std::string& receiver = "");

// When somebody asks on that channel for what is known. A private question is answered by its receiver, any other by
// one who is here. False: nothing is known.
bool answerQuestion(const Player& asker, int channel, const std::string& text, const std::string& receiver = "");

} // namespace server
