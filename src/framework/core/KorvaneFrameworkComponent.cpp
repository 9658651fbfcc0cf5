/*
 * Enters a service into Game's list on creation, under its runtime class.
 */
#include "framework/core/KorvaneFrameworkComponent.h"

#include "framework/core/Game.h"

namespace KorvaneFramework::Runtime {

void KorvaneFrameworkComponent::OnCreate() { Game::RegisterComponent(this); }

} // namespace KorvaneFramework::Runtime
