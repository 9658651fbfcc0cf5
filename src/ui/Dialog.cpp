/*
 * Takes a dialog from the request to its end. Open makes or joins a DialogData, Load instantiates
 * the prefab, and Show hands the data to the instance, which lives until it is disposed or
 * destroyed. One shared IsOpen flag links the handles, the loading data and the dialog, so
 * clearing it cancels a load and lets those waiting in Closed go on. Dialogs that wait their turn
 * form a chain through s_LastInTurn; s_DialogDic holds the others while they load.
 */
#include "ui/Dialog.h"

#include "engine/ui/CanvasGroup.h"
#include "engine/ui/TweenUi.h"
#include "framework/debug/Log.h"
#include "framework/utility/Coroutine.h"
#include "tables/Game.h"
#include "ui/hud/HUDComponent.h"
#include "ui/widgets/OpeningShield.h"

namespace Dusktide {

using KorvaneFramework::Log;

Wait Closed(const DialogHandle& dialog) {
    // The lambda keeps its own share of the flag, so the wait may outlive the handle and the
    // dialog. An empty handle counts as closed.
    return {Wait::Point::Update, [isOpen = dialog.IsOpen] { return !isOpen || !*isOpen; }, {}};
}

DialogHandle Dialog::Open(bool waitsItsTurn, const Type& type, Object* parent, std::any userData, Callback callback) {
    const auto loading = s_DialogDic.find(&type);
    const bool isJoined = !waitsItsTurn && loading != s_DialogDic.end();
    const DialogDataPtr data = isJoined ? loading->second : std::make_shared<DialogData>();
    if (callback) data->OpenCallback.push_back(std::move(callback));
    if (isJoined) return {data->IsOpen};

    data->UserData = std::move(userData);
    data->Parent = parent;
    data->WaitsItsTurn = waitsItsTurn;
    if (waitsItsTurn) {
        // Each dialog waits for the one asked for just before it, loaded or not. The first finds
        // an empty handle, which counts as closed.
        const DialogHandle previous = std::exchange(s_LastInTurn, {data->IsOpen});
        KorvaneFramework::Runtime::Utility::Coroutine::Run(LoadAfter(previous, type, parent, data));
    } else {
        // Must be entered before Load, whose completion takes it out again.
        s_DialogDic[&type] = data;
        Load(type, parent, data);
    }
    return {data->IsOpen};
}

Routine Dialog::LoadAfter(DialogHandle previous, const Type& type, Ref<Object> parent, DialogDataPtr data) {
    co_await Closed(previous);
    co_await Until([] { return !Game::HUD || Game::HUD->Loading->IsOpen(); });
    Load(type, parent.Get(), data);
}

void Dialog::Load(const Type& type, Object* parent, const DialogDataPtr& data) {
    Object& root = parent ? *parent : *Game::HUD->DialogRoot;
    const std::string address = "Assets/Prefabs/Dialog/" + std::string(type.Name) + ".prefab";
    Assets::Instantiate(address, root).OnComplete(nullptr, [&type, data](const AssetHandle& load) {
        // After a Leave the same class may have been asked for anew, and then the entry belongs to
        // that later request. Only this load's own entry is erased.
        if (const auto loading = s_DialogDic.find(&type); loading != s_DialogDic.end() && loading->second == data)
            s_DialogDic.erase(loading);
        if (!*data->IsOpen) return load.Release(); // the player has left
        if (load.Instance())
            Show(*load.Instance(), *data);
        else
            *data->IsOpen = false;
    });
}

void Dialog::Leave(const Type& type) {
    // For one that is still loading, the flag is enough: the completion sees it and releases the
    // instance.
    if (const auto loading = s_DialogDic.extract(&type)) *loading.mapped()->IsOpen = false;
    for (Dialog* dialog : Game::HUD->DialogRoot->GetAllInChildren<Dialog>())
        if (typeid(*dialog) == type.Info) dialog->Dispose();
}

void Dialog::LeaveAll() {
    for (const auto& [type, data] : std::exchange(s_DialogDic, {})) *data->IsOpen = false;
    for (Dialog* dialog : Game::HUD->DialogRoot->GetAllInChildren<Dialog>())
        if (!dialog->m_WaitsItsTurn) dialog->Dispose();
}

void Dialog::ForgetLoading(const Object& parent) {
    std::erase_if(s_DialogDic, [&parent](const auto& loading) {
        DialogData& data = *loading.second;
        const bool isThere = data.Parent.Get() == &parent;
        if (isThere) *data.IsOpen = false;
        return isThere;
    });
}

void Dialog::Show(Object& instance, DialogData& data) {
    auto* dialog = instance.Get<Dialog>();
    if (!dialog) {
        *data.IsOpen = false;
        return Log::Error("The dialog template {0} has no dialog on it.", instance.Name);
    }
    dialog->m_IsOpen = data.IsOpen;
    dialog->m_WaitsItsTurn = data.WaitsItsTurn;
    // Keeps the destructor of DialogData from clearing the flag of a dialog that is now up.
    data.IsShown = true;
    Guard("Init of a dialog", [&] { dialog->Init(data.UserData); });
    for (const Callback& callback : data.OpenCallback)
        if (*data.IsOpen) Guard("opener of a dialog", [&] { callback(*dialog); });
    // Init or a callback may have disposed the dialog. The remaining callbacks are skipped then,
    // and so is OnOpen.
    if (!*data.IsOpen) return;
    dialog->OnOpen(); // doesn't wait to be seen: a battle may have to stand still at once
    OpeningShield::Open(instance, [] {});
}

void Dialog::Dispose() {
    // The flag falls before the hooks run, so a nested Dispose returns here and OnDestroy later
    // doesn't raise the signal again.
    if (!std::exchange(*m_IsOpen, false)) return;
    OnDispose();
    OnDisposeCallback.Raise();
    Release();
    Owner().Destroy();
}

void Dialog::OnDestroy() {
    // Still true only if the object goes without Dispose; the signal is raised then, but OnDispose
    // isn't called.
    if (std::exchange(*m_IsOpen, false)) OnDisposeCallback.Raise();
    KorvaneMonoBehavior::OnDestroy();
}

void Dialog::FadeIn() {
    auto& group = Owner().GetOrAdd<CanvasGroup>();
    group.Alpha = 0;
    TweenAlpha(group, 1, 0.2f);
    Object* paper = Owner().Find("Dialog");
    if (!paper) return;
    paper->LocalScale = {0.85f, 0.85f, 1};
    TweenScale(*paper, {1, 1, 1}, 0.25f).SetEase(Ease::OutBack).SetClock(TweenClock::Real);
}

} // namespace Dusktide
