/*
 * Ages what the pools have handed out by each frame's time, so that overdue things are taken back.
 */
#include "framework/core/ObjectPoolComponent.h"

#include "engine/core/Time.h"

namespace KorvaneFramework::Runtime {

void ObjectPoolComponent::OnUpdate() {
    for (std::size_t i = 0; i < m_ObjectPools.size(); ++i) m_ObjectPools[i]->Update(Engine::Time::Delta()); // may grow
}

} // namespace KorvaneFramework::Runtime
