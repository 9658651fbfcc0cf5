/*
 * Lists the living locks in the order they were made, and raises OnChanged whenever one comes,
 * goes or is set.
 */
#include "ui/StoryLock.h"

#include <vector>

namespace Dusktide {
namespace {

std::vector<const StoryLock*> s_Living; // oldest first

} // namespace

StoryLock::StoryLock(unsigned parts) : m_Parts(parts) {
    s_Living.push_back(this);
    OnChanged.Raise();
}

StoryLock::~StoryLock() {
    std::erase(s_Living, this);
    OnChanged.Raise();
}

void StoryLock::Set(Part part, bool isLocked) {
    m_Parts = isLocked ? m_Parts | part : m_Parts & ~part;
    OnChanged.Raise();
}

// The parts of older locks don't add up: with Everything below and Hud on top, Touch isn't held.
bool StoryLock::Holds(Part part) { return !s_Living.empty() && (s_Living.back()->m_Parts & part); }

} // namespace Dusktide
