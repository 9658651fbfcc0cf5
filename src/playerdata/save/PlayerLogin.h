#pragma once

#include "playerdata/save/PlayerSave.h"

namespace Dusktide {

// Who plays on this device and what there is of their progress: decided once, from the login file, the save, the one
// before it and the copies of both kinds together. What can't be read never counts as if it weren't there.
struct PlayerLogin {
    enum class Finding {
        Known,
        Doubtful, // the last save can't be read, or what there is comes from elsewhere: the player decides
        New,
        Unreadable,  // there is progress, and no part of it can be read
        Unreachable, // there may be some on the server, which doesn't answer
    };
    // What can be gone on from: the save on this device, and the copy of it that was sent to the server.
    struct Found {
        SavedPlayer Saved, Uploaded;
    };
    using Answer = std::function<void(Finding finding, Found found)>;

    static void FindAccount(); // before all else; UserLoginData has it then
    static void FindPlayer(const Tracked* owner, Answer answer);
    static void BeginAnew(); // under a new id: all that belongs to the old one stays, here and on the server
};

} // namespace Dusktide
