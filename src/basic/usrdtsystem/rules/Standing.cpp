/*
 * Tells by form alone whether a player's accounts are phone numbers, and hands out the blocks of
 * his own data by number.
 */
#include "basic/usrdtsystem/rules/Standing.h"

namespace game::rules {

bool isPhoneNumber(std::string_view account)
{
    const auto isDigit = [](char sign) { return sign >= '0' && sign <= '9'; };
    // The length is tested first, so an empty account never reaches account[0].
    return account.size() == 11 && account[0] == '1' && std::ranges::all_of(account, isDigit);
}

PhoneType phoneTypeOf(std::string_view account, std::string_view masterAccount, std::string_view slaveAccount)
{
    // The master account is asked first, as a phone number there outranks one in the other two.
    if (isPhoneNumber(masterAccount)) return PhoneType::IS_ACCOUNT;
    return isPhoneNumber(account) || isPhoneNumber(slaveAccount) ? PhoneType::LINKED : PhoneType::NONE;
}

rt::Value Standing::block(int number) const
{
    static const rt::Key keys[] = {"0", "1", "2", "3", "4", "5", "6", "7", "8", "9"}; // no term reaches the others
    return number >= 0 && number < int(std::size(keys)) ? blocks[keys[number]] : rt::Value();
}

} // namespace game::rules
