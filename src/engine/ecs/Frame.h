#pragma once

#include "engine/ecs/System.h"

#include <initializer_list>

namespace Engine {

// Everything a world does each frame, as one table, run from top to bottom:
//
//     const Frame BattleFrame{
//         Step<HpBarSystem>(),
//         Group("TerrainSystemGroup", {
//             Step<OilTerrainSystem>(),
//             Step<FireTerrainSystem>(),
//         }),
//     };
class Frame {
public:
    struct Entry {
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

template <class T> Frame Step() {
    return Frame(Frame::Entry{[]() -> std::unique_ptr<System> { return std::make_unique<T>(); }});
}

// Groups give the table its shape; they do nothing of their own.
Frame Group(const char* name, std::initializer_list<Frame> members);

} // namespace Engine
