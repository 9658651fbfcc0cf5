#pragma once

#include "engine/reflect/Reflect.h"
#include "framework/core/Singleton.h"

namespace Dusktide {

// Who plays on this device; saved apart from the player.
class UserLoginData : public KorvaneFramework::Runtime::Singleton<UserLoginData> {
public:
    std::string LoginId; // names the player's save too
    bool IsNew = false;  // nobody has played under it yet, so that no server can know it

    static void Load(std::unique_ptr<UserLoginData> data) { Install(std::move(data)); }

    static std::string NewId();
    static std::string_view IdIn(std::string_view text); // the first one that it mentions; empty without one
    static std::string WithoutIds(std::string text);     // for the log: whoever knows an id can load that player's game

private:
    friend KorvaneFramework::Runtime::SingletonCreator;
    friend Engine::Construct;
    UserLoginData() = default;
};
REFLECT(UserLoginData, LoginId, IsNew)

} // namespace Dusktide
