#pragma once

#include <string>
#include <string_view>

// Keeps curious eyes off a text, no more: equal blocks stay equal. The key has 16, 24 or 32 bytes. Both throw.
namespace KorvaneFramework::Runtime::Rijndael {

std::string RijndaelEncrypt(std::string_view pString, std::string_view pKey); // in Base64
std::string RijndaelDecrypt(std::string_view pString, std::string_view pKey);

} // namespace KorvaneFramework::Runtime::Rijndael
