#include "ui/Dialog.h"

#include "engine/ui/CanvasGroup.h"
#include "engine/ui/TweenUi.h"
#include "game/Game.h"
#include "ui/hud/HUDComponent.h"

namespace Dusktide {

void Dialog::Open(const Type& type, Object* parent, std::any userData, Callback callback) {
    const auto [entry, isFirst] = s_DialogDic.try_emplace(&type);
    if (isFirst) entry->second.UserData = std::move(userData);
    if (callback) entry->second.OpenCallback.push_back(std::move(callback));
    if (!isFirst) return;

    Object& root = parent ? *parent : *KorvaneGame::Game::HUD->DialogRoot;
    const std::string address = "Assets/Prefabs/Dialog/" + std::string(type.Name) + ".prefab";
    Assets::Instantiate(address, root).OnComplete(nullptr, [&type](const AssetHandle& load) {
        const auto loaded = s_DialogDic.extract(&type);
        if (load.Instance() && loaded) Show(*load.Instance(), loaded.mapped());
    });
}

void Dialog::Show(Object& instance, const DialogData& data) {
    auto* dialog = instance.Get<Dialog>();
    if (!dialog) return EngineLog::Error("The dialog template " + instance.Name + " has no dialog on it.");
    Guard("Init of a dialog", [&] { dialog->Init(data.UserData); });
    for (const Callback& callback : data.OpenCallback)
        if (!dialog->m_IsDisposed) Guard("opener of a dialog", [&] { callback(*dialog); });
    if (!dialog->m_IsDisposed) dialog->OnOpen();
}

void Dialog::Dispose() {
    if (std::exchange(m_IsDisposed, true)) return;
    OnDispose();
    OnDisposeCallback.Raise();
    Release();
    Owner().Destroy();
}

void Dialog::FadeIn() {
    auto& group = Owner().GetOrAdd<CanvasGroup>();
    group.Alpha = 0;
    TweenAlpha(group, 1, 0.2f);
}

} // namespace Dusktide
