#include "localserver/Password.h"

#include "runtime/io/Digest.h"
#include "runtime/value/Error.h"
#include "runtime/value/Random.h"
#include "runtime/value/Text.h"

#include <openssl/crypto.h>
#include <openssl/evp.h>

namespace server {

namespace {

constexpr int blockSize = 8, rounds = 1;

std::string derive(std::string_view password, const std::string& salt, std::uint64_t cost)
{
    rt::Bytes hash(32);
    const auto* salty = reinterpret_cast<const unsigned char*>(salt.data());
    if (EVP_PBE_scrypt(password.data(), password.size(), salty, salt.size(), cost, blockSize, rounds, 64 << 20,
                       hash.data(), hash.size()) != 1)
        throw rt::Error("a password could not be hashed");
    return rt::digest::hex(hash);
}

} // namespace

std::string hashPassword(std::string_view password)
{
    const auto salt = rt::digest::hex(rt::secureBytes(16));
    return "scrypt$" + std::to_string(passwordCost) + "$" + salt + "$" + derive(password, salt, passwordCost);
}

bool isPassword(std::string_view password, std::string_view hash)
{
    const auto parts = rt::split(hash, "$");
    if (parts.size() != 4 || parts[0] != "scrypt") return false;
    const auto derived = derive(password, parts[2], std::uint64_t(std::max(rt::plainIndex(parts[1]), 2)));
    return derived.size() == parts[3].size() && CRYPTO_memcmp(derived.data(), parts[3].data(), derived.size()) == 0;
}

} // namespace server
