#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Image.h"

namespace Dusktide {

using namespace Engine;

class MotherBaseEmptyBuilding;

// Points from the edge of the screen at a building site that is new and out of sight. A tap leads there.
class SitePointer final : public Component {
public:
    Ref<Button> Sign;
    Ref<Image> Arrow; // turns round the sign

protected:
    void OnCreate() override;
    void OnLateUpdate() override;

private:
    static MotherBaseEmptyBuilding* FindSite();
};
REFLECT_DERIVED(SitePointer, Component, Sign, Arrow)

} // namespace Dusktide
