#pragma once

#include "framework/core/KorvaneMonoBehavior.h"
#include "playerdata/UserData.h"
#include "ui/Avatar.h"

namespace Dusktide {

// A screen of the phone. It is made each time its application is opened, and gone when the phone goes back to its
// desktop.
class ApplicationBasePanel : public KorvaneFramework::Runtime::KorvaneMonoBehavior {
public:
    virtual void Init() { // the player's face in the top bar, if there is a place for it
        if (auto* avatar = Owner().Find<Avatar>("TopNavigationBar/ApplicationAvatar"))
            avatar->Init(UserData::Instance().AvatarData);
    }
    virtual void Show() {}
    virtual void OnNewDay() {} // the real one, while the panel is open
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
