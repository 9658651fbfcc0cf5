#pragma once

#include "engine/reflect/Reflect.h"

namespace Dusktide {

// What an application of the phone keeps of the player.
struct IApplicationData {
    virtual ~IApplicationData() = default;
    virtual int NotificationCount() const { return 0; } // on its badge
    virtual void UpdateData() {}                        // whenever the phone is opened, closed or back at its desktop
};
REFLECT(IApplicationData)

// Applications that keep nothing yet.
struct Credits final : IApplicationData {};
struct Store final : IApplicationData {};
struct CloudSave final : IApplicationData {};
struct BlindBox final : IApplicationData {};
REFLECT_DERIVED(Credits, IApplicationData)
REFLECT_DERIVED(Store, IApplicationData)
REFLECT_DERIVED(CloudSave, IApplicationData)
REFLECT_DERIVED(BlindBox, IApplicationData)

} // namespace Dusktide
