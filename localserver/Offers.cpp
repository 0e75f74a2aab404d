#include "localserver/Offers.h"

#include "runtime/io/Digest.h"
#include "runtime/io/Zip.h"

#include <random>

namespace server {

namespace {

// No archive makes them smaller, so a download takes several ranges. They are the same each time.
rt::Bytes ballast(std::size_t size)
{
    std::mt19937 dice;
    rt::Bytes bytes(size);
    std::ranges::generate(bytes, [&] { return std::uint8_t(dice()); });
    return bytes;
}

} // namespace

void Offers::offerUpdate(const rt::Value& fields, const std::string& secretKey)
{
    const auto package = rt::Zip::pack({{"quelmar/client.bin", ballast(1'300'000)}});
    const auto digest = rt::digest::sha256(package);
    update = rt::record({{"updateWay", 1},
                         {"updateName", "newer.zip"},
                         {"updateTip", "新增数座关隘，行军更为顺畅。"},
                         {"sha256", digest},
                         {"updateSign", rt::digest::sign(rt::bytesOf(digest), secretKey)}});
    for (const auto& [key, value] : fields.entries())
        update.set(key, value);
    packages[std::string(update["updateName"].text())] = package;
}

void Offers::offerExpansion(const std::string& name)
{
    packages[name] = rt::Zip::pack({{"res/expansion.bin", ballast(600'000)}});
}

} // namespace server
