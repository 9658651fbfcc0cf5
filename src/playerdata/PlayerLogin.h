#pragma once

#include "playerdata/UserData.h"

namespace Dusktide {

// Who plays on this device and what there is of their progress: decided once, from the login file, the save, the one
// before it and the copies of both kinds together. What can't be read never counts as if it weren't there.
struct PlayerLogin {
    enum class Finding {
        Known,
        KnownFromCopy, // the last save can't be read; an older one can
        New,
        Unreadable,  // there is progress, and no part of it can be read
        Unreachable, // there may be some on the server, which doesn't answer
    };
    using Answer = std::function<void(Finding finding, std::unique_ptr<UserData> player)>;

    static void FindAccount(); // before all else; UserLoginData has it then
    static void FindPlayer(const Tracked* owner, Answer answer);
    static void BeginAnew(); // under a new id: all that belongs to the old one stays, here and on the server
};

} // namespace Dusktide
