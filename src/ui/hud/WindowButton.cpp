/*
 * Turns a button into a switch for the window class named in Window: a tap hides the active one or
 * opens one. A name that FindType doesn't know leaves the whole object inactive.
 */
#include "ui/hud/WindowButton.h"

#include "engine/ui/Button.h"
#include "framework/debug/Log.h"
#include "ui/Windows.h"

namespace Dusktide {

using KorvaneFramework::Log;

void WindowButton::OnCreate() {
    Owner().SetActive(FindType(Window));
    Get<Button>()->Clicked.Add(this, [this] {
        const Type* type = FindType(Window);
        if (!type) return Log::Error("There is no window of the class {0}", Window);
        if (Windows* window = Windows::FindActive(*type))
            window->Hide();
        else
            Windows::Open(*type);
    });
}

} // namespace Dusktide
