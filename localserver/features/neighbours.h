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

} // namespace server
