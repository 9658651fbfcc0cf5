#pragma once

#include "framework/core/KorvaneFrameworkComponent.h"
#include "framework/core/ObjectPool.h"
#include "framework/utility/Text.h"

#include <stdexcept>

namespace KorvaneFramework::Runtime {

// Pools of things that come and go often:
//
//     auto& pool = KorvaneGame::Game::ObjectPool->CreatePool<Object>("DeployUnit", 1, 20);
//     pool.CreateFunc = [=] { return &smoke->Clone(*parent); };
class ObjectPoolComponent : public KorvaneFrameworkComponent {
public:
    // Stays as long as the service. Throws when the type has a pool of this name.
    template <class T> ObjectPool<T>& CreatePool(std::string_view poolName, float autoReleaseTime, int capacity) {
        const std::string fullName = Utility::Text::GetFullName<T>(poolName);
        for (const auto& pool : m_ObjectPools)
            if (const auto* known = dynamic_cast<const ObjectPool<T>*>(pool.get());
                known && known->FullName() == fullName)
                throw std::invalid_argument("There is a pool " + fullName + " already");
        auto pool = std::make_unique<ObjectPool<T>>(fullName, autoReleaseTime, capacity);
        ObjectPool<T>& created = *pool;
        m_ObjectPools.push_back(std::move(pool));
        return created;
    }

protected:
    void OnUpdate() override;

private:
    std::vector<std::unique_ptr<ObjectPoolBase>> m_ObjectPools;
};
REFLECT_DERIVED(ObjectPoolComponent, KorvaneFrameworkComponent)

} // namespace KorvaneFramework::Runtime
