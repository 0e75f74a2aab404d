#include "localserver/Password.h"

#include "runtime/io/Digest.h"
#include "runtime/value/Error.h"
#include "runtime/value/Random.h"
#include "runtime/value/Text.h"

#include <bit>
#include <openssl/crypto.h>
#include <openssl/evp.h>

namespace server {

namespace {

constexpr int blockSize = 8, rounds = 1;
constexpr std::size_t saltLength = 32, hashLength = 64; // as hexadecimal digits

bool isHex(std::string_view text, std::size_t length)
{
    return text.size() == length && text.find_first_not_of("0123456789abcdef") == text.npos;
}

std::string derive(std::string_view password, const std::string& salt, std::uint64_t cost)
{
    rt::Bytes hash(hashLength / 2);
    const auto* salty = reinterpret_cast<const unsigned char*>(salt.data());
    if (EVP_PBE_scrypt(password.data(), password.size(), salty, salt.size(), cost, blockSize, rounds, 64 << 20,
                       hash.data(), hash.size()) != 1)
        throw rt::Error("a password could not be hashed");
    return rt::digest::hex(hash);
}

} // namespace

std::string hashPassword(std::string_view password)
{
    const auto salt = rt::digest::hex(rt::secureBytes(saltLength / 2));
    return "scrypt$" + std::to_string(passwordCost) + "$" + salt + "$" + derive(password, salt, passwordCost);
}

bool isHash(std::string_view text)
{
    const auto parts = rt::split(text, "$");
    if (parts.size() != 4 || parts[0] != "scrypt") return false;
    const int cost = rt::plainIndex(parts[1]);
    return cost > 1 && std::has_single_bit(unsigned(cost)) && isHex(parts[2], saltLength) &&
           isHex(parts[3], hashLength);
}

bool isPassword(std::string_view password, std::string_view hash)
{
    if (!isHash(hash)) return false;
    const auto parts = rt::split(hash, "$");
    const auto derived = derive(password, parts[2], std::uint64_t(rt::plainIndex(parts[1])));
    return CRYPTO_memcmp(derived.data(), parts[3].data(), hashLength) == 0;
}

void Passwords::work()
{
    if (!fits && !kept.empty()) fits = isPassword(tried, kept);
    if (!fresh.empty()) hash = hashPassword(fresh);
}

} // namespace server
