#pragma once

#include "framework/storage/SaveComponent.h"
#include "playerdata/UserData.h"

namespace Dusktide {

struct SavedPlayer : KorvaneFramework::Runtime::SaveResult<UserData> {
    bool IsForeign = false; // saved under another account
};

// The player's progress. It is written at commit points, such as the end of a battle, and when the player
// leaves the game, be it for a moment.
struct PlayerSave {
    static SavedPlayer LoadUserData(const std::string& guid);
    static void SaveGame(std::function<void(bool isSaved)> then = {}); // told once it is on the disk, or can't be

    // Told once when saving fails, and again after it has worked in between, or when somebody insists.
    static inline Signal<> SaveFailed;
    static void SaveGameInsisting(std::function<void(bool isSaved)> then);
    static bool IsSaved() { return s_IsSaved; } // the last time

    // What was saved last, once that is known. Does nothing without a service, and nothing when the last save failed.
    // One is sent after the other, so that an old one never arrives last.
    static void UploadSave(std::function<void()> onDone = {});
    static void DeleteUploadedSave(std::function<void(bool isDeleted)> onDone);
    static SavedPlayer LoadUploadedCopy(const std::string& accountId); // as it was sent or fetched last
    // That copy, else the one on the server. Nothing is found for an account that never sent one.
    static void CheckCloudSaveData(const std::string& accountId, const Tracked* owner,
                                   std::function<void(SavedPlayer)> onComplete, std::function<void()> onNetworkError);

private:
    static void SendSave(std::function<void()> onDone);
    static inline bool s_IsSaved = true, s_HasTold = false, s_IsSending = false;
    static inline std::vector<std::function<void()>> s_SendAgain; // who waits for the upload after this one
};

} // namespace Dusktide
