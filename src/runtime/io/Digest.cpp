/*
 * Computes checksums and digests with zlib and libcrypto, and makes and checks Ed25519 signatures.
 * Digests run through a Digester: construction, any number of add() calls, one finish(). Files are
 * fed to it in pieces, buffers in one go. Keys and signatures come in through fromHex(), which
 * rejects a wrong length or digit, and go out through hex(). Refusals by libcrypto throw through
 * need(), except in isSigned(), where they mean false.
 */
#include "runtime/io/Digest.h"

#include "runtime/io/FileStream.h"

#include <openssl/evp.h>
#include <zlib.h>

namespace rt::digest {

namespace {

constexpr std::size_t keyLength = 32, signatureLength = 64;

template <auto free>
struct Freed
{
    void operator()(auto* object) const { free(object); }
};
using Context = std::unique_ptr<EVP_MD_CTX, Freed<EVP_MD_CTX_free>>;
using Key = std::unique_ptr<EVP_PKEY, Freed<EVP_PKEY_free>>;

void need(bool done)
{
    if (!done) throw Error("libcrypto refused an operation");
}

class Digester
{
public:
    explicit Digester(const EVP_MD* kind) : context_(EVP_MD_CTX_new())
    {
        need(context_ && EVP_DigestInit_ex(context_.get(), kind, nullptr));
    }
    void add(ByteView bytes) { need(EVP_DigestUpdate(context_.get(), bytes.data(), bytes.size())); }
    std::string finish()
    {
        std::array<std::uint8_t, EVP_MAX_MD_SIZE> digest;
        unsigned length = 0;
        need(EVP_DigestFinal_ex(context_.get(), digest.data(), &length));
        // Only the first length bytes of the buffer are the digest: 16 for MD5, 32 for SHA-256.
        return hex({digest.data(), length});
    }

private:
    Context context_;
};

std::string digestOf(ByteView bytes, const EVP_MD* kind)
{
    Digester digester(kind);
    digester.add(bytes);
    return digester.finish();
}

// Passes the file to add in order, in pieces of at most 1 MiB (1 << 20), so memory use does not
// grow with the file. The size is taken once at the start. add may already have seen some pieces
// when this returns false.
template <class Add>
bool readInPieces(const File& file, Add add)
{
    return attempt(
        [&] {
            FileStream stream(file, FileStream::Mode::read);
            for (auto left = stream.size(); left > 0;) {
                const Bytes piece = stream.readBytes(std::min<std::uint64_t>(left, 1 << 20));
                add(piece);
                left -= piece.size();
            }
            return true;
        },
        false);
}

std::optional<std::string> digestOfFile(const File& file, const EVP_MD* kind)
{
    Digester digester(kind);
    // A failure midway leaves a half-fed digester, which is dropped here instead of finished.
    if (!readInPieces(file, [&](ByteView piece) { digester.add(piece); })) return {};
    return digester.finish();
}

int digitOf(char sign)
{
    if (sign >= '0' && sign <= '9') return sign - '0';
    // Capitals are refused, so each byte has just one accepted spelling, the one hex() writes.
    if (sign >= 'a' && sign <= 'f') return sign - 'a' + 10;
    return -1;
}

// Nothing unless the text is exactly so many bytes.
std::optional<Bytes> fromHex(std::string_view text, std::size_t length)
{
    if (text.size() != 2 * length) return {};
    Bytes bytes(length);
    for (std::size_t i = 0; i < text.size(); ++i) {
        const int digit = digitOf(text[i]);
        if (digit < 0) return {};
        // The first digit moves up when the second arrives: for "a7" the byte is 10, then 10 << 4
        // | 7 = 167.
        bytes[i / 2] = std::uint8_t(bytes[i / 2] << 4 | digit);
    }
    return bytes;
}

} // namespace

std::string hex(ByteView bytes)
{
    constexpr std::string_view digits = "0123456789abcdef";
    std::string text;
    text.reserve(2 * bytes.size());
    for (const auto byte : bytes) {
        text += digits[byte >> 4];
        text += digits[byte & 15];
    }
    return text;
}

std::uint32_t crc32(ByteView bytes, std::uint32_t before)
{
    if (bytes.empty()) return before; // zlib takes an empty view's null pointer for a question about its start value
    return std::uint32_t(crc32_z(before, bytes.data(), bytes.size()));
}

std::string md5(ByteView bytes) { return digestOf(bytes, EVP_md5()); }
std::string sha256(ByteView bytes) { return digestOf(bytes, EVP_sha256()); }

std::optional<std::string> sha256OfFile(const File& file) { return digestOfFile(file, EVP_sha256()); }

bool isSigned(ByteView bytes, std::string_view signature, std::string_view publicKey)
{
    const auto signatureBytes = fromHex(signature, signatureLength), keyBytes = fromHex(publicKey, keyLength);
    if (!signatureBytes || !keyBytes) return false;
    const Key key(EVP_PKEY_new_raw_public_key(EVP_PKEY_ED25519, nullptr, keyBytes->data(), keyLength));
    const Context context(EVP_MD_CTX_new());
    // Ed25519 does its own hashing, so no digest kind is given. Verification answers 1 for a match
    // and 0 or a negative number otherwise, hence the comparison with 1.
    return key && context && EVP_DigestVerifyInit(context.get(), nullptr, nullptr, nullptr, key.get()) == 1 &&
           EVP_DigestVerify(context.get(), signatureBytes->data(), signatureLength, bytes.data(), bytes.size()) == 1;
}

std::string sign(ByteView bytes, std::string_view secretKey)
{
    const auto keyBytes = fromHex(secretKey, keyLength);
    if (!keyBytes) throw Error("the secret key for signing is malformed");
    const Key key(EVP_PKEY_new_raw_private_key(EVP_PKEY_ED25519, nullptr, keyBytes->data(), keyLength));
    const Context context(EVP_MD_CTX_new());
    need(key && context && EVP_DigestSignInit(context.get(), nullptr, nullptr, nullptr, key.get()) == 1);
    Bytes signature(signatureLength);
    std::size_t length = signatureLength;
    need(EVP_DigestSign(context.get(), signature.data(), &length, bytes.data(), bytes.size()) == 1);
    return hex(signature);
}

KeyPair makeKeys()
{
    const Key key(EVP_PKEY_Q_keygen(nullptr, nullptr, "ED25519"));
    Bytes secret(keyLength), open(keyLength);
    // Serves both calls: each reads it as the room available and sets it to the key's 32 bytes, so
    // it still fits the second.
    std::size_t length = keyLength;
    need(key && EVP_PKEY_get_raw_private_key(key.get(), secret.data(), &length) == 1 &&
         EVP_PKEY_get_raw_public_key(key.get(), open.data(), &length) == 1);
    return {hex(secret), hex(open)};
}

} // namespace rt::digest
