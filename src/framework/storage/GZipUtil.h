#pragma once

#include <cstddef>
#include <filesystem>
#include <string>
#include <string_view>

// gzip in memory, and whole folders in one file. All throw what is wrong.
namespace KorvaneFramework::Runtime::GZipUtil {

bool IsGZipHeader(std::string_view bytes);
std::string Compress(std::string_view uncompressed);
// Refuses what would grow beyond the limit, before it does.
std::string Decompress(std::string_view compressed, std::size_t limit = 256u << 20);

std::string ToByteArray(std::string hexString); // "0A-ff": two bytes

void Compress(const std::filesystem::path& dirPath, const std::filesystem::path& fileName); // links are left out
// Replaces files that are there. Nothing is written outside of the folder, whatever the pack says.
void DeCompress(const std::filesystem::path& fileName, const std::filesystem::path& dirPath);

} // namespace KorvaneFramework::Runtime::GZipUtil
