#pragma once

#include "framework/storage/SaveComponent.h"
#include "playerdata/UserData.h"

namespace Dusktide {

// The player's progress. It is written at commit points, such as the end of a battle, and never on quit.
struct PlayerSave {
    static KorvaneFramework::Runtime::SaveResult<UserData> LoadUserData(const std::string& guid);
    static bool SaveGame();                                    // true once it is on the disk
    static void UploadSave(std::function<void()> onDone = {}); // what was saved last; does nothing without a service
    // The copy of the last upload, else the one on the server. Nothing is found for a new account.
    static void CheckCloudSaveData(const std::string& accountId, const Tracked* owner,
                                   std::function<void(std::unique_ptr<UserData>)> onComplete,
                                   std::function<void()> onNetworkError);
};

} // namespace Dusktide
