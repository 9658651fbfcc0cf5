#pragma once

#include "engine/ui/Button.h"

namespace Dusktide {

// Lets the button open a page of the build's policies, and hides it when the build has none.
void LinkToPolicy(Engine::Button& button, const std::string& page);

} // namespace Dusktide
