#pragma once

#include "engine/ui/Image.h"

namespace Dusktide {

using namespace Engine;

// Lets its image blink, between full and 40 % brightness.
class Flashing final : public Component {
public:
    void Pause();
    void Resume();

protected:
    void OnUpdate() override;

private:
    float FlashingValue = 1;
    int Direction = 1;
};
REFLECT_DERIVED(Flashing, Component)

} // namespace Dusktide
