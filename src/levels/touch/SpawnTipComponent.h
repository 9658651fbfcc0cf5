#pragma once

#include "engine/assets/Assets.h"
#include "framework/core/KorvaneFrameworkComponent.h"

namespace Dusktide {

using namespace Engine;

// Says in a word, where the player has tapped, why nobody comes, or what else he could do.
class SpawnTipComponent : public KorvaneFramework::Runtime::KorvaneFrameworkComponent {
public:
    std::string TipTemplate = "UI/SpawnTip.prefab"; // has a Text

    void Show(Float2 screen, const std::string& text, Color color);
    void Hint(Float2 screen, const std::string& text); // advice, which stays long enough to be read

private:
    void Say(Float2 screen, const std::string& text, Color color, float seconds);

    struct {
        AssetHandle Tip;
        std::string Text;
        Float2 At;
    } m_Last;
};
REFLECT_DERIVED(SpawnTipComponent, KorvaneFramework::Runtime::KorvaneFrameworkComponent, TipTemplate)

} // namespace Dusktide
