/*
 * Enciphers a text with AES and writes it as Base64, and takes the same way back. Encrypting pads
 * to whole blocks, enciphers them in place and encodes; decrypting decodes, deciphers and then
 * checks the padding before cutting it off. Both share one block loop, which needs a length that
 * is a multiple of 16.
 */
#include "framework/storage/Rijndael.h"

#include <algorithm>
#include <mbedtls/aes.h>
#include <mbedtls/base64.h>
#include <stdexcept>

namespace KorvaneFramework::Runtime {
namespace {

constexpr std::size_t BlockSize = 16;

const unsigned char* Bytes(std::string_view text) { return reinterpret_cast<const unsigned char*>(text.data()); }
unsigned char* Bytes(std::string& text) { return reinterpret_cast<unsigned char*>(text.data()); }

// Block by block, in place.
void Cipher(std::string& text, std::string_view key, bool encrypt) {
    mbedtls_aes_context context;
    mbedtls_aes_init(&context);
    const auto setKey = encrypt ? mbedtls_aes_setkey_enc : mbedtls_aes_setkey_dec;
    // mbedTLS counts the key in bits and refuses other sizes than 128, 192 and 256. The loop is
    // then skipped, and the exception waits until the context is freed.
    const bool isKey = setKey(&context, Bytes(key), static_cast<unsigned>(key.size()) * 8) == 0;
    for (std::size_t at = 0; isKey && at < text.size(); at += BlockSize)
        mbedtls_aes_crypt_ecb(&context, encrypt ? MBEDTLS_AES_ENCRYPT : MBEDTLS_AES_DECRYPT, Bytes(text) + at,
                              Bytes(text) + at);
    mbedtls_aes_free(&context);
    if (!isKey) throw std::invalid_argument("a key has 16, 24 or 32 bytes");
}

} // namespace

std::string Rijndael::RijndaelEncrypt(std::string_view pString, std::string_view pKey) {
    // What fills the last block says how much it is, so there is always some.
    const std::size_t padding = BlockSize - pString.size() % BlockSize;
    // Each added byte holds the number of added bytes: 20 bytes get 12 times the value 12, and 16
    // bytes get a whole block of 16s.
    std::string text = std::string(pString) + std::string(padding, static_cast<char>(padding));
    Cipher(text, pKey, true);

    // Every 3 bytes, also begun ones, take 4 characters, and mbedTLS writes a closing zero that
    // size doesn't count: 32 bytes need 44 + 1.
    std::string encoded((text.size() + 2) / 3 * 4 + 1, '\0');
    std::size_t size = 0;
    mbedtls_base64_encode(Bytes(encoded), encoded.size(), &size, Bytes(text), text.size());
    encoded.resize(size);
    return encoded;
}

std::string Rijndael::RijndaelDecrypt(std::string_view pString, std::string_view pKey) {
    std::string text(pString.size() / 4 * 3 + 3, '\0');
    std::size_t size = 0;
    if (mbedtls_base64_decode(Bytes(text), text.size(), &size, Bytes(pString), pString.size()) != 0)
        throw std::runtime_error("the text is no Base64");
    text.resize(size);

    // Cipher works on full blocks, so a broken length must not reach it. It leaves the padding at
    // 0, which is refused below like an empty text.
    const bool isWhole = size > 0 && size % BlockSize == 0;
    if (isWhole) Cipher(text, pKey, false);
    const std::size_t padding = isWhole ? static_cast<unsigned char>(text.back()) : 0;
    // The range is checked before the bytes are compared; otherwise a large last byte would place
    // the start before the text.
    if (padding < 1 || padding > BlockSize ||
        std::any_of(text.end() - static_cast<std::ptrdiff_t>(padding), text.end(),
                    [&](char c) { return c != text.back(); }))
        throw std::runtime_error("the text was not enciphered with this key");
    text.resize(size - padding);
    return text;
}

} // namespace KorvaneFramework::Runtime
