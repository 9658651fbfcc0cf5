/*
 * Keeps the player's progress on the disk and passes copies of it to and from the cloud service.
 * The current UserData is written under its PlayerId, while the state last sent or fetched lies in
 * a second file with a prefixed name. Loads of both kinds go through LoadFile, which hands
 * MigrateSave to the reader and corrects the id. Uploads and downloads first go to a temporary
 * file that takes the copy's name once they have succeeded. SaveGame records its outcome in
 * s_IsSaved, and SendSave reads that before it touches the file.
 */
#include "playerdata/save/PlayerSave.h"

#include "engine/assets/Files.h"
#include "framework/build/BuildConfiguration.h"
#include "framework/debug/Log.h"
#include "framework/net/KorvaneCloudSave.h"
#include "framework/net/ServerComponent.h"
#include "playerdata/save/SaveMigration.h"
#include "tables/Game.h"

namespace Dusktide {

using namespace KorvaneFramework;
using namespace KorvaneFramework::Runtime;

namespace {

SaveComponent& SaveFiles() { return *Game::Save; }
// Keeps the copy apart from the save itself, which is named by the bare id: "abc" is saved as
// "abc" and its copy as "CloudSaveabc".
std::string CopyOf(const std::string& accountId) { return "CloudSave" + accountId; }

SavedPlayer LoadFile(const std::string& name, const std::string& accountId) {
    SavedPlayer result{SaveFiles().BinaryLoad<UserData>(name, MigrateSave)};
    if (result && result->PlayerId != accountId) {
        // The id names the file that the next save goes to, and a file may come from anywhere.
        Log::Warning("A save belongs to another account than its name says; it is taken for the one that asked.");
        result->PlayerId = accountId;
        result.IsForeign = true;
    }
    return result;
}

Korvane::CloudSave::Runtime::KorvaneCloudSave CloudService() {
    return {BuildConfiguration::Instance().CloudSaveDomain, "Dusktide"};
}

} // namespace

SavedPlayer PlayerSave::LoadUserData(const std::string& guid) { return LoadFile(guid, guid); }

void PlayerSave::SaveGame(std::function<void(bool)> then) {
    UserData& player = UserData::Instance();
    const auto* server = Game::Server;
    // Without a synchronized clock LastSaveTime keeps its earlier value rather than taking one
    // from the device.
    if (server && server->HasSynchronizeWebTime()) player.LastSaveTime = server->NetworkUtcTime();
    player.CloudSaveTimes = DateTime::Now();
    const bool isWritten = SaveFiles().BinarySave(player.PlayerId, player);
    // A successful write isn't enough: the save counts once Files reports it kept as well, so
    // s_IsSaved changes in this callback and not when SaveGame returns.
    Files::WhenKept([isWritten, then = std::move(then)](bool isKept) {
        s_IsSaved = isWritten && isKept;
        // The exchange stores whether this save failed and yields whether a failure was already
        // told. A first failure finds false and raises the signal, a second finds true and stays
        // silent, and a success puts false back so that the next failure is told again.
        if (!std::exchange(s_HasTold, !s_IsSaved) && !s_IsSaved) SaveFailed.Raise();
        if (then) then(s_IsSaved);
    });
}

void PlayerSave::SaveGameInsisting(std::function<void(bool)> then) {
    s_HasTold = false;
    SaveGame(std::move(then));
}

SavedPlayer PlayerSave::LoadUploadedCopy(const std::string& accountId) {
    return LoadFile(CopyOf(accountId), accountId);
}

void PlayerSave::CheckCloudSaveData(const std::string& accountId, const Tracked* owner,
                                    std::function<void(SavedPlayer)> onComplete, std::function<void()> onNetworkError) {
    // A local copy answers at once, without the network. The service is asked only when that copy
    // yields no player.
    if (auto player = LoadUploadedCopy(accountId)) return onComplete(std::move(player));
    if (!BuildConfiguration::Instance().SupportCloudSave) return onComplete({});
    const auto take = [=](const std::string& bytes) {
        // An empty download means that the server has nothing, which is an answer and not a
        // network error.
        if (bytes.empty()) return onComplete({});
        const std::string name = CopyOf(accountId), arrived = name + ".arrived";
        const auto copy = SaveFiles().PathOf(name), path = SaveFiles().PathOf(arrived);
        // The download goes to a file of its own, so that bytes which can't be loaded never take
        // the place of the copy.
        if (!path || !Files::WriteSafely(*path, bytes)) return onNetworkError();
        auto player = LoadFile(arrived, accountId);
        std::error_code failure;
        player ? std::filesystem::rename(*path, *copy, failure) : (void)std::filesystem::remove(*path, failure);
        // One that can't be read is no reason to begin anew over it.
        player ? onComplete(std::move(player)) : onNetworkError();
    };
    CloudService().CloudSaveDownload(accountId, owner, {take, onNetworkError});
}

void PlayerSave::UploadSave(std::function<void()> onDone) {
    Files::WhenKept([onDone = std::move(onDone)](bool) { SendSave(onDone); });
}

// What is sent is a copy, so that the local copy of it stays the same whatever is saved meanwhile.
void PlayerSave::SendSave(std::function<void()> onDone) {
    if (s_IsSending) return s_SendAgain.push_back(std::move(onDone));
    s_IsSending = true;
    // Runs on each way out of an upload, failed or not. The flag is cleared before onDone, so that
    // a callback may ask for another upload. Those who asked meanwhile share one: three requests
    // during an upload lead to a single further one that then calls all three.
    const auto finish = [onDone = std::move(onDone)](const char* outcome) {
        if (*outcome) Log::Info(outcome);
        s_IsSending = false;
        if (onDone) onDone();
        if (s_SendAgain.empty()) return;
        UploadSave([waiting = std::exchange(s_SendAgain, {})] {
            for (const auto& done : waiting)
                if (done) done();
        });
    };
    const std::string id = UserData::Instance().PlayerId;
    const auto saved = SaveFiles().PathOf(id), copy = SaveFiles().PathOf(CopyOf(id));
    if (!BuildConfiguration::Instance().SupportCloudSave || !saved || !copy) return finish("");

    const auto snapshot = std::filesystem::path(*copy).concat(".sending");
    // After a failed save the file doesn't hold the present progress, so nothing is read and the
    // upload ends as failed.
    const auto bytes = s_IsSaved ? Files::Read(*saved) : std::nullopt;
    if (!bytes || !SaveFile::IsSound(*bytes) || !Files::WriteSafely(snapshot, *bytes)) return finish("上传失败");
    // The snapshot becomes the copy only after the server took it. The rename must come before
    // finish, which may start the next upload and write the same ".sending" file.
    const auto sent = [=] {
        std::error_code failure;
        std::filesystem::rename(snapshot, *copy, failure);
        finish("上传成功");
    };
    CloudService().CloudSaveUpload(id, snapshot, nullptr, {sent, [=] { finish("上传失败"); }});
}

void PlayerSave::DeleteUploadedSave(std::function<void(bool)> onDone) {
    CloudService().CloudSaveDelete(UserData::Instance().PlayerId, nullptr,
                                   {[onDone] { onDone(true); }, [onDone] { onDone(false); }});
}

} // namespace Dusktide
