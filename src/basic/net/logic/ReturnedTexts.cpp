#include "basic/net/logic/ReturnedTexts.h"

#include "utils/Notice.h"
#include "utils/user/UserData.h"

namespace game {

namespace {

rt::Value& kept()
{
    static auto& texts = *new rt::Value(rt::record());
    return texts;
}

rt::Key own(const rt::Key& field) { return rt::textOf(UserData::uid(), " ", field); } // another player has his own

} // namespace

void ReturnedTexts::put(const rt::Value& texts)
{
    for (const auto& [field, text] : texts.entries())
        kept().set(own(field), text);
    Notice::dispatchEvent(EVENT, texts);
}

std::string ReturnedTexts::take(const rt::Key& field)
{
    const std::string text(kept()[own(field)].text());
    kept().erase(own(field));
    return text;
}

} // namespace game
