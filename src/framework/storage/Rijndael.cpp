#include "framework/storage/Rijndael.h"

#include <memory>
#include <openssl/evp.h>
#include <stdexcept>

namespace KorvaneFramework::Runtime {
namespace {

const unsigned char* Bytes(std::string_view text) { return reinterpret_cast<const unsigned char*>(text.data()); }
unsigned char* Bytes(std::string& text) { return reinterpret_cast<unsigned char*>(text.data()); }

std::string Cipher(std::string_view text, std::string_view key, bool encrypt) {
    const EVP_CIPHER* cipher = key.size() == 16   ? EVP_aes_128_ecb()
                               : key.size() == 24 ? EVP_aes_192_ecb()
                               : key.size() == 32 ? EVP_aes_256_ecb()
                                                  : nullptr;
    if (!cipher) throw std::invalid_argument("a key has 16, 24 or 32 bytes");
    const std::unique_ptr<EVP_CIPHER_CTX, void (*)(EVP_CIPHER_CTX*)> context(EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free);
    std::string result(text.size() + 16, '\0');
    int size = 0, rest = 0;
    const bool done =
        EVP_CipherInit(context.get(), cipher, Bytes(key), nullptr, encrypt) &&
        EVP_CipherUpdate(context.get(), Bytes(result), &size, Bytes(text), static_cast<int>(text.size())) &&
        EVP_CipherFinal(context.get(), Bytes(result) + size, &rest);
    if (!done) throw std::runtime_error("the text was not enciphered with this key");
    result.resize(static_cast<std::size_t>(size + rest));
    return result;
}

} // namespace

std::string Rijndael::RijndaelEncrypt(std::string_view pString, std::string_view pKey) {
    const std::string enciphered = Cipher(pString, pKey, true);
    std::string text((enciphered.size() + 2) / 3 * 4 + 1, '\0');
    text.resize(
        static_cast<std::size_t>(EVP_EncodeBlock(Bytes(text), Bytes(enciphered), static_cast<int>(enciphered.size()))));
    return text;
}

std::string Rijndael::RijndaelDecrypt(std::string_view pString, std::string_view pKey) {
    std::string enciphered(pString.size() / 4 * 3 + 3, '\0');
    const int size = EVP_DecodeBlock(Bytes(enciphered), Bytes(pString), static_cast<int>(pString.size()));
    if (size < 0) throw std::runtime_error("the text is no Base64");
    const std::size_t padding = pString.ends_with("==") ? 2 : pString.ends_with('=');
    return Cipher(std::string_view(enciphered).substr(0, static_cast<std::size_t>(size) - padding), pKey, false);
}

} // namespace KorvaneFramework::Runtime
