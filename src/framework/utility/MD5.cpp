#include "framework/utility/MD5.h"

#include "engine/core/Format.h"

#include <mbedtls/md5.h>

namespace KorvaneFramework::Runtime::Utility {

std::string MD5::Encrypt(std::string_view content) {
    unsigned char digest[16];
    mbedtls_md5_ret(reinterpret_cast<const unsigned char*>(content.data()), content.size(), digest);
    std::string text;
    for (const unsigned char byte : digest) text += Engine::FormatValue(byte).ToString("x2");
    return text;
}

} // namespace KorvaneFramework::Runtime::Utility
