#pragma once

#include "engine/scene/Routine.h"
#include "engine/ui/Button.h"
#include "engine/ui/ScrollRect.h"
#include "framework/core/KorvaneFrameworkComponent.h"

namespace KorvaneFramework::Runtime {

// The maker's other games, as his server tells them; a build that names no server shows none.
class RecommendComponent final : public KorvaneFrameworkComponent {
public:
    Engine::Ref<Engine::Object> Panel;               // hidden until there is something in it
    Engine::Ref<Engine::Object> RecommendItemPrefab; // a button with the children "Icon" and "Text"
    Engine::Ref<Engine::ScrollRect> GameScrollRect;
    Engine::Ref<Engine::Button> Close;

protected:
    void OnStart() override;

private:
    void ShowGames(const std::string& reply);
};
REFLECT_DERIVED(RecommendComponent, KorvaneFrameworkComponent, Panel, RecommendItemPrefab, GameScrollRect, Close)

} // namespace KorvaneFramework::Runtime
