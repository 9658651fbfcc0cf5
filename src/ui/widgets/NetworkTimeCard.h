#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Text.h"

namespace Dusktide {

using namespace Engine;

// What hangs on the real day can't go on while nobody knows it. This card says so, and lets the player ask again.
class NetworkTimeCard final : public Component {
public:
    Ref<Object> Card; // shown as long as it is needed
    Ref<Text> Content;
    Ref<Button> Retry;

protected:
    void OnCreate() override;
    void OnUpdate() override;
};
REFLECT_DERIVED(NetworkTimeCard, Component, Card, Content, Retry)

} // namespace Dusktide
