#include "ui/hud/WindowButton.h"

#include "engine/ui/Button.h"
#include "ui/Windows.h"

namespace Dusktide {

void WindowButton::OnCreate() {
    Get<Button>()->Clicked.Add(this, [this] {
        const Type* type = FindType(Window);
        if (!type) return EngineLog::Error("There is no window of the class " + Window);
        if (Windows* window = Windows::FindActive(*type))
            window->Hide();
        else
            Windows::Open(*type);
    });
}

} // namespace Dusktide
