/*
 * Compares one ciphertext with a fixed value, so a change of the format shows, then tries round
 * trips and bad input.
 */
#include "framework/storage/Rijndael.h"

#include <gtest/gtest.h>

using namespace KorvaneFramework::Runtime::Rijndael;

TEST(Rijndael, IsUnderstoodByOtherPrograms) {
    const char* key = "0123456789abcdef";
    EXPECT_EQ(RijndaelEncrypt("Hello 存档", key), "E8wScX6RSV5apfi0CQDtpA==");
    // Empty, exactly one block of 16 bytes, and more than one.
    for (const char* text : {"", "sixteen letters.", "longer than one block"})
        EXPECT_EQ(RijndaelDecrypt(RijndaelEncrypt(text, key), key), text);
    EXPECT_THROW(RijndaelEncrypt("text", "short"), std::invalid_argument);
    EXPECT_THROW(RijndaelDecrypt("no Base64", key), std::runtime_error);
    // Valid Base64, but three bytes are no whole block.
    EXPECT_THROW(RijndaelDecrypt("AAAA", key), std::runtime_error);
}
