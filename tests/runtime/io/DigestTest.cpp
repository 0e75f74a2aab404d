// Checksums, digests and signatures.
#include "runtime/io/Digest.h"

#include "Folders.h"

using namespace rt;

TEST(Digest, GivesTheKnownValues)
{
    EXPECT_EQ(digest::crc32(bytesOf("abc")), 0x352441C2);
    EXPECT_EQ(digest::crc32(bytesOf("c"), digest::crc32(bytesOf("ab"))), 0x352441C2);
    EXPECT_EQ(digest::crc32({}), 0);
    EXPECT_EQ(digest::md5({}), "d41d8cd98f00b204e9800998ecf8427e");
    EXPECT_EQ(digest::md5(bytesOf("abc")), "900150983cd24fb0d6963f7d28e17f72");
    EXPECT_EQ(digest::sha256(bytesOf("abc")), "ba7816bf8f01cfea414140de5dae2223b00361a396177a9cb410ff61f20015ad");

    const Folders folders;
    const File file = File::storage().inside("package");
    EXPECT_FALSE(digest::sha256OfFile(file));
    const Bytes content((1 << 20) + 7, 'x'); // more than one piece
    ASSERT_TRUE(file.write(content));
    EXPECT_EQ(digest::sha256OfFile(file), digest::sha256(content));
}

TEST(Digest, AcceptsOnlyWhatItsKeySigned)
{
    // The second test of RFC 8032.
    const std::string secretKey = "4ccd089b28ff96da9db6c346ec114e0f5b8a319f35aba624da8cf6ed4fb8a6fb";
    const std::string publicKey = "3d4017c3e843895a92b70aa74d1b7ebc9c982ccf2ec4968cc0cd55f12af4660c";
    const std::string signature = "92a009a9f0d4cab8720e820b5f642540a2b27b5416503f8fb3762223ebdb69da"
                                  "085ac1e43e15996e458f3613d0f11d8c387b2eaeb4302aeeb00d291612bb0c00";
    EXPECT_EQ(digest::sign(bytesOf("r"), secretKey), signature);
    EXPECT_TRUE(digest::isSigned(bytesOf("r"), signature, publicKey));

    const auto keys = digest::makeKeys();
    EXPECT_TRUE(digest::isSigned(bytesOf("package"), digest::sign(bytesOf("package"), keys.secretKey), keys.publicKey));
    EXPECT_FALSE(digest::isSigned(bytesOf("r"), signature, keys.publicKey));
    EXPECT_FALSE(digest::isSigned(bytesOf("s"), signature, publicKey));
    EXPECT_FALSE(digest::isSigned(bytesOf("r"), "", publicKey));
    EXPECT_FALSE(digest::isSigned(bytesOf("r"), signature, ""));
    EXPECT_FALSE(digest::isSigned(bytesOf("r"), signature, "x" + publicKey.substr(1)));
    EXPECT_THROW(digest::sign(bytesOf("r"), "no key"), Error);
}
