#include "basic/usrdtsystem/gcondt/ConResortUsrValue.h"

#include "basic/usrdtsystem/gcondt/ConLanguageBase.h"

namespace game {

namespace {

constexpr struct
{
    std::int64_t from, unit;
    const char* word;
} steps[] = {{100'000'000, 100'000'000, "num_yiWenZi"}, {100'000, 10'000, "coffBa_liangci"}};

} // namespace

std::string ConResortUsrValue::getSortedNumTxt(std::int64_t number)
{
    for (const auto& [from, unit, word] : steps)
        if (number >= from || number <= -from)
            return rt::textOf(double(number / (unit / 10)) / 10, ConLanguageBase::getLanguage(word));
    return rt::textOf(number);
}

} // namespace game
