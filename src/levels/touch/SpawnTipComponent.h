#pragma once

#include "engine/assets/Assets.h"
#include "framework/core/KorvaneFrameworkComponent.h"

namespace Dusktide {

using namespace Engine;

constexpr const char* OutOfReachKey = "[SpawnQuad.0bbb663ce48799ac8c0621976e5515b7]";
constexpr const char* SealedKey = "[SpawnQuad.efe2f230e11fd31791834499a4ccb26f]";
constexpr const char* NoRoomKey = "[SpawnQuad.633e0ba6c9afa37ad55bd4383074ab8f]";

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
