#pragma once

#include "engine/ecs/System.h"
#include "engine/scene/Object.h"

namespace Dusktide {

using namespace Engine;

// How alarmed the humans of a level are.
struct AlertStatus {
    float Value = 0;
    bool IsExecuteLevel2Action = false; // the police have been called
};

// From alarm level 2 on, the first human who attacks calls the police, once a level.
class AlertSystem final : public System {
public:
    static inline Dusktide::AlertStatus AlertStatus;
    static void ResetAlert(float defaultValue) { AlertStatus = {defaultValue, false}; }

private:
    void OnUpdate() override;
    static void SendPoliceCar(Object& point);
};

} // namespace Dusktide
