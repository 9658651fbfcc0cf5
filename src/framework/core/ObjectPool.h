#pragma once

#include "engine/core/Ref.h"
#include "framework/debug/Log.h"

#include <algorithm>
#include <functional>
#include <string>
#include <vector>

namespace KorvaneFramework::Runtime {

class ObjectPoolBase {
public:
    virtual ~ObjectPoolBase() = default;
    virtual void Update(float elapseSeconds) = 0;
};

// Hands things out again instead of making new ones. It owns nothing: what dies with its scene is forgotten.
template <class T> class ObjectPool final : public ObjectPoolBase {
public:
    std::function<T*()> CreateFunc;  // without one only what was registered is handed out
    std::function<void(T&)> OnSpawn; // when handed out again, not when new
    std::function<void(T&)> OnRecycle;
    float AutoReleaseTime; // seconds after which things are taken back; -1: never

    ObjectPool(std::string fullName, float autoReleaseTime, int capacity)
        : AutoReleaseTime(autoReleaseTime), m_FullName(std::move(fullName)), m_Capacity(capacity) {}

    const std::string& FullName() const { return m_FullName; }
    int SpawnCount() const { return CountOf(m_SpawnObjects); }
    int RecycleCount() const { return CountOf(m_RecycleObjects); }
    int Count() const { return SpawnCount() + RecycleCount(); }

    int Capacity() const { return m_Capacity; }
    void SetCapacity(int capacity) { // counts for what is made from now on
        if (capacity < 0) return Log::Error("Capacity is invalid.");
        if (capacity == m_Capacity) return;
        Log::Debug("Object pool '{0}' capacity changed from '{1}' to '{2}'.", m_FullName, m_Capacity, capacity);
        m_Capacity = capacity;
    }

    // The thing that waits longest, else a new one, else nothing.
    T* Spawn() {
        std::erase_if(m_RecycleObjects, IsGone);
        std::erase_if(m_SpawnObjects, IsGone);
        if (!m_RecycleObjects.empty()) {
            T* object = m_RecycleObjects.front().Target.Get();
            m_RecycleObjects.erase(m_RecycleObjects.begin());
            m_SpawnObjects.push_back({object});
            if (OnSpawn) OnSpawn(*object);
            return object;
        }
        if (Count() >= m_Capacity || !CreateFunc) return nullptr;
        T* created = CreateFunc();
        if (created) Register(created);
        return created;
    }

    void Register(T* object) { // as one that is out
        if (!object) return Log::Error("Object is invalid.");
        m_SpawnObjects.push_back({object});
    }

    void Recycle(T& object) {
        const auto found = std::find_if(m_SpawnObjects.begin(), m_SpawnObjects.end(),
                                        [&](const Entry& entry) { return entry.Target.Get() == &object; });
        if (found == m_SpawnObjects.end()) return;
        m_SpawnObjects.erase(found);
        m_RecycleObjects.push_back({&object});
        if (OnRecycle) OnRecycle(object);
    }

    void Update(float elapseSeconds) override {
        std::vector<Engine::Ref<T>> due; // callbacks may change the lists
        for (auto entry = m_SpawnObjects.rbegin(); entry != m_SpawnObjects.rend(); ++entry) {
            entry->UseTime += elapseSeconds;
            if (AutoReleaseTime != -1 && entry->UseTime > AutoReleaseTime) due.push_back(entry->Target);
        }
        for (const Engine::Ref<T>& object : due)
            if (object) Recycle(*object);
    }

private:
    struct Entry {
        Engine::Ref<T> Target;
        float UseTime = 0;
    };
    static bool IsGone(const Entry& entry) { return !entry.Target; }
    static int CountOf(const std::vector<Entry>& entries) {
        return static_cast<int>(entries.size() - std::count_if(entries.begin(), entries.end(), IsGone));
    }

    std::vector<Entry> m_RecycleObjects, m_SpawnObjects;
    std::string m_FullName;
    int m_Capacity;
};

} // namespace KorvaneFramework::Runtime
