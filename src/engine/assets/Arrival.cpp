/*
 * Everything counts as arrived here, so When runs its callback before it returns.
 */
#include "engine/assets/Arrival.h"

namespace Engine {

bool Arrival::Awaits(std::string_view) { return false; }
float Arrival::Share(std::string_view) { return 1; }
void Arrival::When(std::string_view, std::function<void()> then) { then(); }

} // namespace Engine
