#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace KorvaneFramework::Runtime {

// What stands in a save: a header of four little-endian numbers (signature, main and sub version, length), then the
// compressed object graph.
struct SaveFile {
    static constexpr int32_t SaveFileSignature = 0x2C30560F;
    static constexpr int32_t SaveFileMainVersion = 1; // older ones can't be read any more
    static constexpr int32_t SaveFileSubVersion = 22; // older ones are brought up to date when loaded
    static constexpr std::size_t Limit = 64u << 20; // of the whole file and of the graph in it; far above any player's

    std::string Graph;
    int32_t SubVersion = SaveFileSubVersion;
    bool IsFromNewerGame = false; // which may have saved what this one doesn't know

    static std::string Pack(std::string_view graph);
    static SaveFile Unpack(std::string_view bytes); // throws what is wrong
    static bool IsSound(std::string_view bytes);
};

} // namespace KorvaneFramework::Runtime
