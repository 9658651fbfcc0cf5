#pragma once

#include "engine/scene/Component.h"

namespace Dusktide {

using namespace Engine;

// Lets a counter be tapped for more of its currency, outside of battles and while there is some for a film today.
class CounterOffer final : public Component {
public:
    Ref<Object> Badge; // says that it can be

protected:
    void OnCreate() override;
    void OnUpdate() override;
};
REFLECT_DERIVED(CounterOffer, Component, Badge)

} // namespace Dusktide
