/*
 * Flattens nested lists of frames into one run of entries in written order; a group's name is
 * dropped.
 */
#include "engine/ecs/Frame.h"

namespace Engine {

Frame::Frame(std::initializer_list<Frame> members) {
    for (const Frame& member : members)
        m_Entries.insert(m_Entries.end(), member.m_Entries.begin(), member.m_Entries.end());
}

Frame Group(const char*, std::initializer_list<Frame> members) { return Frame(members); }

} // namespace Engine
