#pragma once

#include "framework/core/KorvaneMonoBehavior.h"
#include "playerdata/UserData.h"

namespace Dusktide {

// A screen of the phone. It is made each time its application is opened, and gone when the phone goes back to its
// desktop.
class ApplicationBasePanel : public KorvaneFramework::Runtime::KorvaneMonoBehavior {
public:
    virtual void Init() {}
    virtual void Show() {}
};
REFLECT_DERIVED(ApplicationBasePanel, KorvaneFramework::Runtime::KorvaneMonoBehavior)

// T: what the application keeps of the player.
template <class T> class ApplicationPanel : public ApplicationBasePanel {
public:
    static ApplicationType Type() {
        for (const ApplicationType type : EnumValues<ApplicationType>())
            if (dynamic_cast<T*>(UserData::Instance().UserWorld.ApplicationData(type))) return type;
        return ApplicationType::None;
    }
    static T& Data() { return dynamic_cast<T&>(*UserData::Instance().UserWorld.ApplicationData(Type())); }
};

} // namespace Dusktide
