#pragma once

#include "engine/ui/ScrollRect.h"
#include "story/phone/ApplicationPanel.h"

namespace Dusktide {

// The credits. They begin to move by themselves, and stay where the player leaves them at the end.
class CreditsPanel final : public ApplicationPanel<Credits> {
public:
    Ref<Dusktide::ScrollRect> ScrollRect;
    float OpenTime = 0;
    float Speed = 0.03f; // of the whole list, a second

    void Show() override { ScrollRect->SetNormalizedPosition({0, 1}); }

protected:
    void OnUpdate() override;
};
REFLECT_DERIVED(CreditsPanel, ApplicationBasePanel, ScrollRect)

} // namespace Dusktide
