/*
 * Checks that compressed bytes survive the round trip and that damaged or malformed input ends in
 * an exception.
 */
#include "framework/storage/GZipUtil.h"

#include <gtest/gtest.h>

namespace KorvaneFramework::Runtime {

TEST(GZipUtil, GivesBackWhatItCompressed) {
    std::string large;
    for (unsigned i = 0; i < 200000; ++i) large += static_cast<char>(i * i >> 7);
    for (const std::string& bytes : {std::string(), std::string("a\0b", 3), large}) {
        const std::string compressed = GZipUtil::Compress(bytes);
        EXPECT_TRUE(GZipUtil::IsGZipHeader(compressed));
        EXPECT_TRUE(GZipUtil::Decompress(compressed) == bytes);
        EXPECT_TRUE(GZipUtil::Decompress(compressed, bytes.size()) == bytes);
        // The byte cut off belongs to gzip's trailer, so this must throw although the compressed
        // data itself is complete.
        EXPECT_THROW(GZipUtil::Decompress(std::string_view(compressed).substr(0, compressed.size() - 1)),
                     std::runtime_error);
    }
    // The second argument is the largest size allowed: the exact size passes above, one byte less
    // throws.
    EXPECT_THROW(GZipUtil::Decompress(GZipUtil::Compress(large), large.size() - 1), std::runtime_error);
    EXPECT_FALSE(GZipUtil::IsGZipHeader("\x1F"));
}

TEST(GZipUtil, ReadsHexadecimalBytes) {
    EXPECT_EQ(GZipUtil::ToByteArray("0A-ff"), "\x0A\xFF");
    // One ends in half a byte, the other has a letter that is no digit.
    for (const char* wrong : {"0A-f", "0x"}) EXPECT_THROW(GZipUtil::ToByteArray(wrong), std::invalid_argument) << wrong;
}

} // namespace KorvaneFramework::Runtime
