#pragma once

#include "engine/scene/Component.h"
#include "tables/player/SmartPhoneDatabase.h"

namespace Dusktide {

// Beside a button of the main screen: takes out the phone with this application open.
class ApplicationButton final : public Engine::Component {
public:
    ApplicationType Application = ApplicationType::None;

protected:
    void OnCreate() override;
};
REFLECT_DERIVED(ApplicationButton, Engine::Component, Application)

} // namespace Dusktide
