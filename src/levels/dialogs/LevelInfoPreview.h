#pragma once

#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Text.h"
#include "tables/levels/Difficulty.h"

namespace Dusktide {

using namespace Engine;

struct LevelDataConfig;

// The name of the level, in front of the curtain while it loads.
class LevelInfoPreview final : public Component {
public:
    Ref<Engine::CanvasGroup> CanvasGroup;
    Ref<Text> Label;
    Ref<Object> HardMode;

    void ShowLevelInfo(const LevelDataConfig& level, Difficulty difficulty);
    void Hide();
};
REFLECT_DERIVED(LevelInfoPreview, Component, CanvasGroup, Label, HardMode)

} // namespace Dusktide
