#pragma once

#include "engine/assets/Assets.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "framework/core/KorvaneMonoBehavior.h"

namespace Dusktide {

using namespace Engine;

// A call that has been taken. The line is bad, then somebody speaks; the panel hides itself when he has hung up.
class PhoneCallPanel final : public KorvaneFramework::Runtime::KorvaneMonoBehavior {
public:
    Ref<Image> CallBackground, Caller;
    Ref<Text> TimeText;
    float SinceTime = 0; // seconds since the player has answered

    void Begin(std::string flowchart);

protected:
    void OnUpdate() override;
    void OnDestroy() override;

private:
    Routine PhoneCallCo(std::string flowchart);
    void RefreshTimeText();

    AssetHandle m_Talk;
};
REFLECT_DERIVED(PhoneCallPanel, KorvaneFramework::Runtime::KorvaneMonoBehavior, CallBackground, Caller, TimeText)

} // namespace Dusktide
