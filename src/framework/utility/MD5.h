#pragma once

#include <string>
#include <string_view>

namespace KorvaneFramework::Runtime::Utility::MD5 {

std::string Encrypt(std::string_view content); // the digest in 32 lower-case digits

} // namespace KorvaneFramework::Runtime::Utility::MD5
