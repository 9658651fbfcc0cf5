#pragma once

#include "engine/core/Signal.h"
#include "engine/scene/StateAnimator.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace Dusktide {

using namespace Engine;

// What lies behind the curtain: chooses its picture.
enum class LoadingStageType { Normal, MotherBase, Game, Map };
ENUM_NAMES(LoadingStageType, Normal, MotherBase, Game, Map)

// A round hole in the middle of its image, for animations. It goes through all images below that have its shader.
class CircleMask final : public Component {
public:
    float Radius = 0; // in canvas units

protected:
    void OnCreate() override;
    void OnLateUpdate() override;

private:
    std::vector<Ref<Image>> m_Images;
};
REFLECT_DERIVED(CircleMask, Component, Radius)

// The curtain in front of everything while scenes change. Whoever closes it does his work when it is closed, and opens
// it when the new scene stands.
class Loading final : public Component {
public:
    Ref<Image> MaskImage, ZombiePoint, HumanPoint;
    Ref<Image> Progress; // fills the bar around it, which is hidden
    Ref<Text> Label;
    std::vector<SpritePtr> MaskSprites; // by stage

    // The actions run when the animation is over, or when another one replaces it.
    void Show(LoadingStageType stage, std::function<void()> complete = {});
    void Hide(LoadingStageType stage, std::function<void()> complete = {});
    void DelayHide(LoadingStageType stage, float seconds, std::function<void()> complete = {});
    void ShowProgress(float share); // of what a browser is still fetching, 0 to 1; until the curtain is next closed
    bool IsOpen() const { return !Get<Canvas>()->IsEnabled(); }

protected:
    void OnCreate() override;
    void OnDestroy() override;
    void OnUpdate() override;

private:
    void Play(const char* state, LoadingStageType stage, std::function<void()> complete);
    void InvokeAnimationComplete();
    void RandomAnimSprite();

    StateAnimator* m_Animator = nullptr; // beside it
    bool m_IsInLoading = false;
    int m_Figures = 1; // the pair that walks now
    float m_WalkTime = 0;
    std::vector<std::function<void()>> m_OnAnimationComplete;
};
REFLECT_DERIVED(Loading, Component, MaskImage, ZombiePoint, HumanPoint, Progress, Label, MaskSprites)

} // namespace Dusktide
