/*
 * Moves the player's progress between the running game, the files of the save component and the
 * cloud service. SaveGame stamps the one UserData and writes it under its PlayerId; LoadUserData
 * reads by the same id, passing MigrateSave along. A second file, "CloudSave" plus the id, mirrors
 * the last upload or download: CheckCloudSaveData tries it before the network, and UploadSave
 * replaces it once an upload has succeeded. UploadSave sends the file on the disk, not the object
 * in memory, so SaveGame has to run first for new progress to be sent.
 */
#include "playerdata/PlayerSave.h"
#include "engine/assets/Files.h"
#include "framework/build/BuildConfiguration.h"
#include "framework/core/Game.h"
#include "framework/debug/Log.h"
#include "framework/net/KorvaneCloudSave.h"
#include "framework/net/ServerComponent.h"
#include "playerdata/SaveMigration.h"

namespace Dusktide {

using namespace KorvaneFramework;
using namespace KorvaneFramework::Runtime;

SaveResult<UserData> PlayerSave::LoadUserData(const std::string& guid) {
    auto result = KorvaneFramework::Runtime::Game::GetFrameworkComponent<SaveComponent>()->BinaryLoad<UserData>(
        guid, MigrateSave);
    if (result && result->PlayerId != guid) {
        // The id names the file that the next save goes to, and a file may come from anywhere.
        Log::Warning("A save belongs to another account than its name says; it is taken for the one that asked.");
        result->PlayerId = guid;
    }
    return result;
}

bool PlayerSave::SaveGame() {
    UserData& player = UserData::Instance();
    const auto* server = KorvaneFramework::Runtime::Game::GetFrameworkComponent<ServerComponent>();
    // Without a synchronized network time the earlier LastSaveTime stays, so the device's clock
    // never gets into it.
    if (server && server->HasSynchronizeWebTime()) player.LastSaveTime = server->NetworkTime();
    player.CloudSaveTimes = DateTime::Now();
    return KorvaneFramework::Runtime::Game::GetFrameworkComponent<SaveComponent>()->BinarySave(player.PlayerId, player);
}

namespace {

Korvane::CloudSave::Runtime::KorvaneCloudSave CloudService() {
    return {BuildConfiguration::Instance().CloudSaveDomain, "Dusktide"};
}

} // namespace

void PlayerSave::CheckCloudSaveData(const std::string& accountId, const Tracked* owner,
                                    std::function<void(std::unique_ptr<UserData>)> onComplete,
                                    std::function<void()> onNetworkError) {
    const std::string copy = "CloudSave" + accountId;
    // Captures by value, because it runs a second time inside the download's callback, when this
    // function has already returned.
    const auto load = [=] {
        auto player = KorvaneFramework::Runtime::Game::GetFrameworkComponent<SaveComponent>()->BinaryLoad<UserData>(
            copy, MigrateSave);
        if (player) player->PlayerId = accountId;
        return std::move(player.Object);
    };
    // With a readable local copy there is no download, and onComplete runs before this function
    // returns.
    if (auto player = load()) return onComplete(std::move(player));
    CloudService().CloudSaveDownload(
        accountId, owner,
        {[=](const std::string& bytes) {
             // An empty answer means that the server has no save: that is a result, a null player,
             // and not a network error.
             if (bytes.empty()) return onComplete(nullptr);
             const auto path = KorvaneFramework::Runtime::Game::GetFrameworkComponent<SaveComponent>()->PathOf(copy);
             // The bytes go through the file, so that a download is read and migrated by the same
             // load as a local copy.
             if (path) Files::WriteSafely(*path, bytes);
             auto player = load();
             // A copy that can't be read is no reason to begin anew over it.
             player ? onComplete(std::move(player)) : onNetworkError();
         },
         onNetworkError});
}

// What is sent is a copy, so that the local copy of it stays the same whatever is saved meanwhile.
void PlayerSave::UploadSave(std::function<void()> onDone) {
    // Each way out goes through here, so a caller that waits for onDone goes on after a failure
    // too; it isn't told which it was.
    const auto finish = [onDone = std::move(onDone)] {
        if (onDone) onDone();
    };
    const BuildConfiguration& build = BuildConfiguration::Instance();
    const auto* saves = KorvaneFramework::Runtime::Game::GetFrameworkComponent<SaveComponent>();
    const std::string id = UserData::Instance().PlayerId;
    const auto saved = saves->PathOf(id), copy = saves->PathOf("CloudSave" + id);
    if (!build.SupportCloudSave || !saved || !copy) return finish();

    // The snapshot lies beside the copy, under its name plus ".sending", so the rename after the
    // upload stays within one folder. Until then the copy still holds the upload before.
    const auto snapshot = std::filesystem::path(*copy).concat(".sending");
    const auto bytes = Files::Read(*saved);
    if (!bytes || !Files::WriteSafely(snapshot, *bytes)) {
        Log::Error("上传失败");
        return finish();
    }
    CloudService().CloudSaveUpload(id, snapshot, nullptr,
                                   {[=] {
                                        std::error_code failure;
                                        std::filesystem::rename(snapshot, *copy, failure);
                                        Log::Info("上传成功");
                                        finish();
                                    },
                                    [=] {
                                        Log::Info("上传失败");
                                        finish();
                                    }});
}

} // namespace Dusktide
