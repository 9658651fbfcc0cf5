/*
 * Keeps a generated installation id in the settings store and passes vibration requests on while
 * the switch is on.
 */
#include "framework/device/Device.h"

#include "engine/app/Platform.h"
#include "engine/assets/SettingsStore.h"
#include "engine/core/Guid.h"

namespace KorvaneFramework::Runtime {

std::string Device::GetIMEICode() {
    constexpr const char* key = "Device.Installation";
    // Made on the first call and saved at once, so that later starts read the same id.
    if (!Engine::SettingsStore::Has(key)) {
        Engine::SettingsStore::SetString(key, Engine::NewGuid());
        Engine::SettingsStore::Save();
    }
    return Engine::SettingsStore::GetString(key);
}

void Device::Vibrate(int64_t milliseconds) {
    // The cast comes before the division: 15 ms gives 0.015 s, where whole numbers would give 0.
    if (s_VibratorEnable) Engine::Platform::Vibrate(static_cast<float>(milliseconds) / 1000);
}

} // namespace KorvaneFramework::Runtime
