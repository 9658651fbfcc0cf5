#pragma once

#include "engine/core/Signal.h"
#include "framework/core/KorvaneMonoBehavior.h"

#include <any>

namespace Dusktide {

using namespace Engine;

// A dialog from the moment it is asked for.
struct DialogHandle {
    std::shared_ptr<bool> IsOpen; // false once it is disposed, destroyed or can't be loaded
};
Wait Closed(const DialogHandle& dialog);

// A panel that pops up. Its template has the name of its class: Assets/Prefabs/Dialog/TipDialog.prefab. It lives until
// it disposes itself, as a rule by one of its buttons.
//
//     Dialog::OpenDialog<NewItemDialog>(item, [](NewItemDialog& dialog) { ... });
//
// A routine can wait for the player:
//
//     const DialogHandle dialog = Dialog::OpenDialog<NewItemDialog>(item);
//     co_await Closed(dialog);
class Dialog : public KorvaneFramework::Runtime::KorvaneMonoBehavior {
public:
    static constexpr bool WaitsItsTurn = false; // true: one after the other, and all of them are shown

    Signal<> OnDisposeCallback; // also when it is destroyed with its parent

    // In a later frame: Init with the data, the callbacks, OnOpen. Those who ask for a class while it is loading get
    // the same dialog, with the data of the first, unless the class waits its turn.
    template <class T> static DialogHandle OpenDialog(std::any userData = {}, std::function<void(T&)> callback = {}) {
        return Open(T::WaitsItsTurn, TypeOf<T>(), nullptr, std::move(userData), Wrap(std::move(callback)));
    }
    template <class T>
    static DialogHandle OpenDialog(Object& parent, std::any userData = {}, std::function<void(T&)> callback = {}) {
        return Open(T::WaitsItsTurn, TypeOf<T>(), &parent, std::move(userData), Wrap(std::move(callback)));
    }

    template <class T> static void Leave() { Leave(TypeOf<T>()); } // whether it is open or still loading
    static void LeaveAll(); // that are open or loading, but for those that wait their turn: nobody has read them yet

    static void ForgetLoading(const Object& parent); // what they belong to has gone from there

    static bool IsOneLoading() { return !s_DialogDic.empty(); } // but for those that wait their turn
    static bool IsTurnTaken() { return s_LastInTurn.IsOpen && *s_LastInTurn.IsOpen; } // of those that wait for it

    void Dispose(); // only the first call counts

protected:
    virtual void Init(const std::any& userData) { (void)userData; }
    virtual void OnOpen() {}
    virtual void OnDispose() {}
    void OnDestroy() override;

    void FadeIn(); // for OnOpen

private:
    using Callback = std::function<void(Dialog&)>;
    struct DialogData {
        std::any UserData;
        Ref<Object> Parent;
        std::vector<Callback> OpenCallback;
        std::shared_ptr<bool> IsOpen = std::make_shared<bool>(true);
        bool WaitsItsTurn = false, IsShown = false;

        ~DialogData() { *IsOpen &= IsShown; } // whoever waits for one that never came goes on
    };
    using DialogDataPtr = std::shared_ptr<DialogData>;

    template <class T> static Callback Wrap(std::function<void(T&)> callback) {
        if (!callback) return {};
        return [callback = std::move(callback)](Dialog& dialog) { callback(static_cast<T&>(dialog)); };
    }
    static DialogHandle Open(bool waitsItsTurn, const Type& type, Object* parent, std::any userData, Callback callback);
    static Routine LoadAfter(DialogHandle previous, const Type& type, Ref<Object> parent, DialogDataPtr data);
    static void Leave(const Type& type);
    static void Load(const Type& type, Object* parent, const DialogDataPtr& data);
    static void Show(Object& instance, DialogData& data);

    static inline std::map<const Type*, DialogDataPtr> s_DialogDic; // those that are loading
    static inline DialogHandle s_LastInTurn;
    std::shared_ptr<bool> m_IsOpen = std::make_shared<bool>(true);
    bool m_WaitsItsTurn = false;
};
REFLECT_DERIVED(Dialog, KorvaneFramework::Runtime::KorvaneMonoBehavior)

} // namespace Dusktide
