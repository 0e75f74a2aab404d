// Checksums, digests and signatures. Digests, keys and signatures are texts of two lower-case hexadecimal digits a
// byte.
#pragma once

#include "runtime/io/File.h"

namespace rt::digest {

std::string hex(ByteView bytes);

std::uint32_t crc32(ByteView bytes, std::uint32_t before = 0); // goes on from the checksum of what came before
std::string md5(ByteView bytes);
std::string sha256(ByteView bytes);

// Read piece by piece, however large it is; nothing when it cannot be read.
std::optional<std::string> sha256OfFile(const File& file);

// Ed25519. For a large file sign its SHA-256. A malformed signature or key is no signature.
bool isSigned(ByteView bytes, std::string_view signature, std::string_view publicKey);
std::string sign(ByteView bytes, std::string_view secretKey);

struct KeyPair
{
    std::string secretKey, publicKey;
};
KeyPair makeKeys();

} // namespace rt::digest
