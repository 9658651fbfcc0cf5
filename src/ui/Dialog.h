#pragma once

#include "engine/core/Signal.h"
#include "framework/core/KorvaneMonoBehavior.h"

#include <any>

namespace Dusktide {

using namespace Engine;

// A panel that pops up. Its template has the name of its class: Assets/Prefabs/Dialog/TipDialog.prefab. It lives until
// it disposes itself, as a rule by one of its buttons.
//
//     Dialog::OpenDialog<NewItemDialog>(item, [](NewItemDialog& dialog) { ... });
class Dialog : public KorvaneFramework::Runtime::KorvaneMonoBehavior {
public:
    Signal<> OnDisposeCallback;

    // In a later frame: Init with the data, the callbacks, OnOpen. Those who ask for a class while it is loading get
    // the same dialog, with the data of the first.
    template <class T> static void OpenDialog(std::any userData = {}, std::function<void(T&)> callback = {}) {
        Open(TypeOf<T>(), nullptr, std::move(userData), Wrap(std::move(callback)));
    }
    template <class T>
    static void OpenDialog(Object& parent, std::any userData = {}, std::function<void(T&)> callback = {}) {
        Open(TypeOf<T>(), &parent, std::move(userData), Wrap(std::move(callback)));
    }

    void Dispose(); // only the first call counts

protected:
    virtual void Init(const std::any& userData) { (void)userData; }
    virtual void OnOpen() {}
    virtual void OnDispose() {}

    void FadeIn(); // for OnOpen

private:
    using Callback = std::function<void(Dialog&)>;
    struct DialogData {
        std::any UserData;
        std::vector<Callback> OpenCallback;
    };

    template <class T> static Callback Wrap(std::function<void(T&)> callback) {
        if (!callback) return {};
        return [callback = std::move(callback)](Dialog& dialog) { callback(static_cast<T&>(dialog)); };
    }
    static void Open(const Type& type, Object* parent, std::any userData, Callback callback);
    static void Show(Object& instance, const DialogData& data);

    static inline std::map<const Type*, DialogData> s_DialogDic; // those that are loading
    bool m_IsDisposed = false;
};
REFLECT_DERIVED(Dialog, KorvaneFramework::Runtime::KorvaneMonoBehavior)

} // namespace Dusktide
