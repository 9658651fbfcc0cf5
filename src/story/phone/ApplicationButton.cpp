/*
 * Opens the phone on a click and launches one application in it, whose type is copied when the
 * component is created.
 */
#include "story/phone/ApplicationButton.h"

#include "story/phone/SmartPhoneWindow.h"

namespace Dusktide {

void ApplicationButton::OnCreate() {
    Get<Button>()->Clicked.Add(this, [type = Application] {
        Windows::OpenWindowsAsync<SmartPhoneWindow>([type](SmartPhoneWindow& phone) { phone.Launch(type); });
    });
}

} // namespace Dusktide
