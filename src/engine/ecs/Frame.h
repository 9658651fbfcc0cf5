#pragma once

#include <initializer_list>
#include <memory>
#include <typeindex>
#include <vector>

namespace Engine {

class System;

// Everything a world does each frame, as one table, run from top to bottom:
//
//     const Frame BattleFrame{
//         Step<class HpBarSystem>(),
//         Group("TerrainSystemGroup", {
//             Step<class OilTerrainSystem>(),
//             Step<class FireTerrainSystem>(),
//         }),
//     };
class Frame {
public:
    struct Entry {
        std::type_index Type;
        std::unique_ptr<System> (*Make)();
    };

    Frame() = default;
    Frame(std::initializer_list<Frame> members);
    explicit Frame(Entry entry) : m_Entries{entry} {}

    auto begin() const { return m_Entries.begin(); }
    auto end() const { return m_Entries.end(); }

private:
    std::vector<Entry> m_Entries;
};

// A system that its own file makes known: see Step.h.
template <class T> Frame Step();

// Groups give the table its shape; they do nothing of their own.
Frame Group(const char* name, std::initializer_list<Frame> members);

} // namespace Engine
