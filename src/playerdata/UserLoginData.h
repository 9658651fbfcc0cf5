#pragma once

#include "engine/reflect/Reflect.h"
#include "framework/core/Singleton.h"

namespace Dusktide {

// Who plays on this device; saved apart from the player.
class UserLoginData : public KorvaneFramework::Runtime::Singleton<UserLoginData> {
public:
    std::string LoginId;

    static void Load(std::unique_ptr<UserLoginData> data) { Install(std::move(data)); }

private:
    friend KorvaneFramework::Runtime::SingletonCreator;
    friend Engine::Construct;
    UserLoginData() = default;
};
REFLECT(UserLoginData, LoginId)

} // namespace Dusktide
