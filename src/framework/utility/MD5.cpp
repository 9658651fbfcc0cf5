#include "framework/utility/MD5.h"

#include "engine/core/Format.h"

#include <openssl/evp.h>
#include <stdexcept>

namespace KorvaneFramework::Runtime::Utility {

std::string MD5::Encrypt(std::string_view content) {
    unsigned char digest[EVP_MAX_MD_SIZE];
    unsigned size = 0;
    if (!EVP_Digest(content.data(), content.size(), digest, &size, EVP_md5(), nullptr))
        throw std::runtime_error("MD5 is not available");
    std::string text;
    for (unsigned i = 0; i < size; ++i) text += Engine::FormatValue(digest[i]).ToString("x2");
    return text;
}

} // namespace KorvaneFramework::Runtime::Utility
