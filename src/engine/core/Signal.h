#pragma once

#include "engine/core/Log.h"
#include "engine/core/Ref.h"

#include <algorithm>
#include <functional>
#include <optional>
#include <vector>

namespace Engine {

// An ordered list of listeners. Listeners may add, remove and raise while one runs: a raise uses the list as it was
// when it began, skips listeners removed meanwhile, and goes on after one that fails. Never saved with its owner.
template <class... Args> class Signal {
public:
    using Listener = std::function<void(Args...)>;

    Signal() = default;
    Signal(const Signal&) {}
    Signal& operator=(const Signal&) { return *this; }

    // The listener is dropped with its owner; without one it stays until it is removed.
    int Add(const Tracked* owner, Listener listener) {
        std::optional<Ref<const Tracked>> bound;
        if (owner) bound = owner;
        m_Listeners.push_back({++m_LastId, std::move(bound), std::make_shared<Listener>(std::move(listener))});
        return m_LastId;
    }
    void Remove(int id) {
        std::erase_if(m_Listeners, [id](const Entry& entry) { return entry.Id == id; });
    }
    void RemoveAll() { m_Listeners.clear(); }
    bool Empty() const { return m_Listeners.empty(); }

    void Raise(Args... args) {
        std::erase_if(m_Listeners, [](const Entry& entry) { return entry.Gone(); });
        const auto entries = m_Listeners;
        for (const Entry& entry : entries) {
            const bool listed = std::any_of(m_Listeners.begin(), m_Listeners.end(),
                                            [&](const Entry& other) { return other.Id == entry.Id; });
            if (listed && !entry.Gone()) Guard("listener", [&] { (*entry.Call)(args...); });
        }
    }

private:
    struct Entry {
        int Id;
        std::optional<Ref<const Tracked>> Owner;
        std::shared_ptr<Listener> Call;
        bool Gone() const { return Owner && !*Owner; }
    };
    std::vector<Entry> m_Listeners;
    int m_LastId = 0;
};

} // namespace Engine
