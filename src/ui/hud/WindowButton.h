#pragma once

#include "engine/scene/Component.h"

namespace Dusktide {

// Beside a button of the main screen: opens the window of this class, or closes it.
class WindowButton final : public Engine::Component {
public:
    std::string Window;

protected:
    void OnCreate() override;
};
REFLECT_DERIVED(WindowButton, Engine::Component, Window)

} // namespace Dusktide
