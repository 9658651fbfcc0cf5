#pragma once

#include "framework/core/KorvaneMonoBehavior.h"

#include <any>

namespace Dusktide {

using namespace Engine;

// A large panel that slides up over the main screen, from the template Windows/<its class>.prefab. There is at most one
// of each class. A closed one waits below the screen for the next time.
//
//     const AssetHandle window = Windows::OpenWindowsAsync<StoreWindow>();
//     co_await Completed(window);
class Windows : public KorvaneFramework::Runtime::KorvaneMonoBehavior {
public:
    static inline Ref<Object> WindowsRoot, StandbyRoot; // of the main screen: for open ones, and for those that wait

    Color BackgroundColor{0, 0, 0, 0.5f}; // of what is left to see behind it

    // Shows it now, or as soon as it has been loaded, and then calls back. One that is open slides in again.
    template <class T>
    static AssetHandle OpenWindowsAsync(std::function<void(T&)> callback = {}, std::any userData = {}) {
        return Open(TypeOf<T>(), std::move(userData), [callback = std::move(callback)](Windows& window) {
            if (callback) callback(static_cast<T&>(window));
        });
    }
    template <class T> static void CloseWindows() {
        if (Windows* window = Find(TypeOf<T>())) window->Hide();
    }
    template <class T> static T* Active() { return static_cast<T*>(FindActive(TypeOf<T>())); }
    template <class T> static bool IsActive() { return Active<T>(); } // also while it slides out

    static bool IsOneLoading(); // and about to slide in
    static void HideAll();      // also those that are still loading

    // For those who only know its name.
    static AssetHandle Open(const Type& type, std::any userData = {}, std::function<void(Windows&)> callback = {});
    static Windows* FindActive(const Type& type);

    void Show(const std::any& userData = {});
    void Hide(const std::any& userData = {}); // only the first call counts until it is shown again
    void Dispose();

protected:
    virtual void OnInit() {} // before it is shown for the first time
    virtual void OnShow(const std::any&) {}
    virtual void OnHide(const std::any&) {}      // when it begins to slide out
    virtual bool IsKept() const { return true; } // false: each time a new one

private:
    static Windows* Find(const Type& type);

    static inline std::map<const Type*, AssetHandle> s_WindowsDic;
    bool m_IsInit = false, m_IsLeaving = false;
};
REFLECT_DERIVED(Windows, KorvaneFramework::Runtime::KorvaneMonoBehavior, BackgroundColor)

} // namespace Dusktide
