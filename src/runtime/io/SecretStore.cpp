/*
 * Keeps names and secrets in a map and writes the whole map, encrypted, after each change. The
 * constructor derives the key from a stored random part and the machine's id, and load() then
 * fills the map from the disk. An empty key_ switches the disk off: load() and save() return at
 * once, while the map goes on working. Damaged content is copied aside before anything may
 * overwrite it, and where that fails the key is given up instead.
 */
#include "runtime/io/SecretStore.h"

#include "runtime/io/SetAside.h"
#include "runtime/value/Amf3.h"
#include "runtime/value/Random.h"

#include <fstream>
#include <openssl/evp.h>
#include <openssl/hmac.h>

namespace rt {

namespace {

constexpr std::size_t keyLength = 32, nonceLength = 12, tagLength = 16; // AES-256-GCM
constexpr std::size_t sumLength = 32;                                   // SHA-256, behind the key in its file

std::string machineId()
{
    for (const char* path : {"/etc/machine-id", "/var/lib/dbus/machine-id"}) {
        std::string id;
        // An empty first line counts like a missing file, and the next path is tried.
        if (std::getline(std::ifstream(path), id) && !id.empty()) return id;
    }
    return {};
}

// Gives 64 bytes: the 32 of the key, then their SHA-256.
Bytes withSum(const Bytes& key)
{
    Bytes all = key;
    all.resize(keyLength + sumLength);
    if (!EVP_Digest(key.data(), key.size(), all.data() + keyLength, nullptr, EVP_sha256(), nullptr))
        throw Error("libcrypto refused to make a sum");
    return all;
}

// Makes the sum anew from the first 32 bytes and compares all 64, so a change in either half gives
// nothing.
std::optional<Bytes> intactKey(const std::optional<Bytes>& held)
{
    if (!held || held->size() != keyLength + sumLength) return {};
    const Bytes key(held->begin(), held->begin() + keyLength);
    return withSum(key) == *held ? std::optional(key) : std::nullopt;
}

// The random part of the key, made at the first use. One of its two files mends the other. Nothing when it can be
// neither read nor stored.
std::optional<Bytes> randomPart(const File& file)
{
    if (file == File()) return {};
    const File copy = File::beside(file.name() + ".copy");
    // Both are read before anything is written; the comparisons below need to know what each file
    // held.
    const auto held = file.read(), kept = copy.read();
    auto key = intactKey(held);
    if (!key) key = intactKey(kept);
    // Such a key cannot be checked, so an intact one from either file goes first.
    if (!key && held && held->size() == keyLength) key = held; // from before there was a sum
    if (!key) {
        // A new key would overwrite the file. What could be read is set aside first; a file that
        // exists but cannot be read ends the attempt. Only a missing one leads straight on.
        if (held ? !setAside(file, *held) : file.exists()) return {};
        key = secureBytes(keyLength);
    }
    const Bytes whole = withSum(*key);
    // A file that already holds the right 64 bytes is not written again. A damaged or missing one
    // is, and this is how one mends the other.
    const bool isStored = held == whole || file.write(whole, File::Safety::durable);
    const bool isCopied = kept == whole || copy.write(whole, File::Safety::durable);
    // One good file is enough to find the key at the next start.
    return isStored || isCopied ? key : std::nullopt;
}

// The random part keys the HMAC and the machine's id is its message, so the same files give
// another key under another id. SHA-256 yields just the 32 bytes needed.
Bytes keyFor(const Bytes& randomPart, std::string_view machine)
{
    Bytes key(keyLength);
    const auto text = bytesOf(machine);
    if (!HMAC(EVP_sha256(), randomPart.data(), int(randomPart.size()), text.data(), text.size(), key.data(), nullptr))
        throw Error("libcrypto refused to make a key");
    return key;
}

struct FreeCipher
{
    void operator()(EVP_CIPHER_CTX* context) const { EVP_CIPHER_CTX_free(context); }
};
using Cipher = std::unique_ptr<EVP_CIPHER_CTX, FreeCipher>;

// A nonce, the tag that proves the content, and the content.
Bytes seal(const Bytes& key, ByteView content)
{
    // Random for each sealing, as GCM must not meet the same nonce twice under one key.
    Bytes sealed = secureBytes(nonceLength);
    // Bytes 0 to 11 are the nonce, 12 to 27 the tag, and the content starts at 28: 100 bytes
    // become 128. Resizing may move the buffer, so the pointers are taken afterwards.
    sealed.resize(nonceLength + tagLength + content.size());
    std::uint8_t *tag = sealed.data() + nonceLength, *out = tag + tagLength;
    const Cipher cipher(EVP_CIPHER_CTX_new());
    int length = 0;
    // The tag can be fetched only after the final step. GCM does not pad, so the output is as long
    // as the content.
    if (!cipher || EVP_EncryptInit_ex(cipher.get(), EVP_aes_256_gcm(), nullptr, key.data(), sealed.data()) != 1 ||
        EVP_EncryptUpdate(cipher.get(), out, &length, content.data(), int(content.size())) != 1 ||
        EVP_EncryptFinal_ex(cipher.get(), out + length, &length) != 1 ||
        EVP_CIPHER_CTX_ctrl(cipher.get(), EVP_CTRL_GCM_GET_TAG, tagLength, tag) != 1)
        throw Error("libcrypto refused to encrypt");
    return sealed;
}

// Gives nothing for fewer than 28 bytes, for a wrong key and for any changed byte.
std::optional<Bytes> unseal(const Bytes& key, Bytes sealed)
{
    if (sealed.size() < nonceLength + tagLength) return {};
    std::uint8_t *tag = sealed.data() + nonceLength, *in = tag + tagLength;
    Bytes content(sealed.size() - nonceLength - tagLength);
    const Cipher cipher(EVP_CIPHER_CTX_new());
    int length = 0;
    // The final step compares the tag, so it has to be set before. Until then the decrypted bytes
    // are unproven, and a failure drops them.
    if (!cipher || EVP_DecryptInit_ex(cipher.get(), EVP_aes_256_gcm(), nullptr, key.data(), sealed.data()) != 1 ||
        EVP_DecryptUpdate(cipher.get(), content.data(), &length, in, int(content.size())) != 1 ||
        EVP_CIPHER_CTX_ctrl(cipher.get(), EVP_CTRL_GCM_SET_TAG, tagLength, tag) != 1 ||
        EVP_DecryptFinal_ex(cipher.get(), content.data() + length, &length) != 1)
        return {};
    return content;
}

} // namespace

SecretStore& SecretStore::instance()
{
    static SecretStore& store = *new SecretStore(File::beside("secrets"), File::beside("secrets.key"), machineId());
    return store;
}

SecretStore::SecretStore(File secrets, File key, std::string_view machine) : file_(std::move(secrets))
{
    // Without a machine's id the key files are neither read nor made.
    const auto random = machine.empty() ? std::nullopt : randomPart(key);
    if (random) key_ = keyFor(*random, machine);
    load();
    if (key_.empty()) note("SecretStore", "secrets cannot be stored here and live until the end of this run");
}

void SecretStore::load()
{
    // With no file yet, the key stays and the first save() makes one.
    if (key_.empty() || !file_.exists()) return;
    const auto sealed = file_.read();
    if (!sealed) return key_.clear(); // somebody else's, so it stays as it is
    const auto content = unseal(key_, *sealed);
    if (!content) {
        wasDamaged_ = true;
        // With a copy put aside, the map starts empty and the next save() may replace the file.
        // Without one, the empty key keeps save() away from it.
        if (!setAside(file_, *sealed)) key_.clear();
        return note("SecretStore", "the stored secrets are damaged or belong to another machine");
    }
    const Value pairs = attempt([&] { return amf3::decode(*content); }, {});
    // Names and secrets alternate, as save() pushed them. A last name without a secret is passed
    // over: five items give two pairs.
    for (int i = 0; i + 1 < pairs.size(); i += 2)
        secrets_.emplace(pairs[i].text(), pairs[i + 1].text());
}

void SecretStore::save()
{
    if (key_.empty()) return;
    const Value pairs = array();
    for (const auto& [name, secret] : secrets_) {
        pairs.push(name);
        pairs.push(secret);
    }
    // After a failure the secret is still in the map, and the next change tries to write
    // everything again.
    if (!file_.write(seal(key_, amf3::encode(pairs)), File::Safety::durable))
        note("SecretStore", "a secret could not be stored");
}

std::optional<std::string> SecretStore::get(std::string_view name) const
{
    const auto found = secrets_.find(name);
    if (found == secrets_.end()) return {};
    return found->second;
}

std::vector<std::string> SecretStore::names() const
{
    std::vector<std::string> all;
    for (const auto& [name, secret] : secrets_)
        all.push_back(name);
    return all;
}

void SecretStore::set(std::string_view name, std::string_view secret)
{
    const auto [place, isNew] = secrets_.try_emplace(std::string(name), secret);
    // try_emplace() leaves an existing secret alone, so the old one can be compared here; setting
    // the same again costs no write.
    if (!isNew && place->second == secret) return;
    place->second = secret;
    save();
}

void SecretStore::remove(std::string_view name)
{
    const auto found = secrets_.find(name);
    if (found == secrets_.end()) return;
    secrets_.erase(found);
    save();
}

} // namespace rt
