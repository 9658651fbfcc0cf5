#pragma once

#include <cstddef>
#include <string>
#include <string_view>

// gzip in memory. Both throw what is wrong.
namespace KorvaneFramework::Runtime::GZipUtil {

bool IsGZipHeader(std::string_view bytes);
std::string Compress(std::string_view uncompressed);
// Refuses what would grow beyond the limit, before it does.
std::string Decompress(std::string_view compressed, std::size_t limit = 256u << 20);

} // namespace KorvaneFramework::Runtime::GZipUtil
