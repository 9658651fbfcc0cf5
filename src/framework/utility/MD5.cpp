/*
 * Hashes the bytes with mbedTLS and writes each of the 16 result bytes as two hex digits, so 10
 * becomes "0a" and the length is the same for any content.
 */
#include "framework/utility/MD5.h"

#include "engine/core/Format.h"

#include <mbedtls/md5.h>
#include <mbedtls/version.h>

#if MBEDTLS_VERSION_MAJOR < 3
#define mbedtls_md5 mbedtls_md5_ret // its name on Debian 12
#endif

namespace KorvaneFramework::Runtime::Utility {

std::string MD5::Encrypt(std::string_view content) {
    unsigned char digest[16];
    mbedtls_md5(reinterpret_cast<const unsigned char*>(content.data()), content.size(), digest);
    std::string text;
    for (const unsigned char byte : digest) text += Engine::FormatValue(byte).ToString("x2");
    return text;
}

} // namespace KorvaneFramework::Runtime::Utility
