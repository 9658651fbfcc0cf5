#pragma once

#include "battle/world/TimeSystem.h"
#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"
#include "ui/StoryLock.h"

#include <optional>

namespace Dusktide {

using namespace Engine;

// The battle stands still and the screen is cleared, so that the player can look at the field.
class Observer final : public Component {
public:
    Ref<Engine::CanvasGroup> CanvasGroup;
    Ref<Object> MissionPreview; // takes a copy of the goals
    Ref<Engine::CanvasGroup> MissionPreviewCanvasGroup;
    Ref<Button> Exit, Mission;

    void SetActive(bool active);
    void SwitchMissionPreview();

protected:
    void OnCreate() override;

private:
    bool IsMissionPreviewFade = false; // the goals are hidden
    std::optional<StoryLock> m_Lock;
    std::optional<TimeSystem::Hold> m_Hold;
};
REFLECT_DERIVED(Observer, Component, CanvasGroup, MissionPreview, MissionPreviewCanvasGroup, Exit, Mission)

} // namespace Dusktide
