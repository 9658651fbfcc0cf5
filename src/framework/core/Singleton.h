#pragma once

#include <atomic>
#include <memory>
#include <mutex>
#include <type_traits>
#include <vector>

namespace KorvaneFramework::Runtime {

struct SingletonCreator {
    template <class T> static std::unique_ptr<T> CreateSingleton() {
        static_assert(
            !std::is_default_constructible_v<T>,
            "Its constructor must be private, with `friend SingletonCreator;`, so that nobody makes another.");
        std::unique_ptr<T> created(new T());
        created->OnSingletonInit();
        return created;
    }
};

// The one object of a class, made when it is first asked for, from any thread. T's constructor is private and must not
// ask for the instance itself.
//
// Replaced objects stay in memory, so a reference never dangles. But it shows the old data: ask for Instance() each
// time.
template <class T> class Singleton {
public:
    static T& Instance() {
        if (T* instance = mInstance.load(std::memory_order_acquire)) return *instance;
        std::scoped_lock lock(mLock);
        if (!mInstance.load(std::memory_order_relaxed)) Keep(SingletonCreator::CreateSingleton<T>());
        return *mInstance.load(std::memory_order_relaxed);
    }
    static bool HasInstance() { return mInstance.load(std::memory_order_acquire); }

    void Dispose() { // the next Instance() is a new one
        std::scoped_lock lock(mLock);
        mInstance.store(nullptr, std::memory_order_release);
    }
    void OnSingletonInit() {} // T's own is called once, after its constructor

protected:
    static void Install(std::unique_ptr<T> instance) {
        std::scoped_lock lock(mLock);
        Keep(std::move(instance));
    }

private:
    static void Keep(std::unique_ptr<T> instance) {
        static auto& all = *new std::vector<std::unique_ptr<T>>; // outlives every thread that may still ask
        all.push_back(std::move(instance));
        mInstance.store(all.back().get(), std::memory_order_release);
    }

    static inline std::atomic<T*> mInstance = nullptr;
    static inline std::mutex mLock;
};

} // namespace KorvaneFramework::Runtime
