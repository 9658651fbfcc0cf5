/*
 * Finds out whose game this device plays and which save it goes on with. FindPlayer takes the id
 * from the shared UserLoginData, which FindAccount fills from the login file, the newest save or a
 * new id. It then tries the local save and, failing that, the server, unless the account is new.
 * Local findings are answered before it returns, those of the server through callbacks.
 */
#include "playerdata/save/PlayerLogin.h"

#include "framework/debug/Log.h"
#include "playerdata/save/PlayerSave.h"
#include "playerdata/save/UserLoginData.h"
#include "tables/Game.h"

namespace Dusktide {

using namespace KorvaneFramework::Runtime;

namespace {

constexpr const char* LoginFile = "TempAccount";
constexpr const char* Left = "Left"; // before the id of an account that the player began anew without

SaveComponent& LoginFiles() { return *Game::Save; }

void Keep(std::string id, bool isNew) {
    UserLoginData& login = UserLoginData::Instance();
    login.LoginId = std::move(id);
    login.IsNew = isNew;
    for (int copy = 0; copy < 2; ++copy) LoginFiles().BinarySave(LoginFile, login); // the first stays as the backup
}

// Saves and their copies bear the id in their names.
std::string IdOfNewestSave() {
    namespace fs = std::filesystem;
    std::string newest;
    fs::file_time_type last = fs::file_time_type::min();
    // A file whose time can't be read is skipped, while an error of the folder ends the search;
    // neither throws.
    std::error_code error, end;
    for (fs::directory_iterator file(LoginFiles().DirPath(), end); !end && file != fs::directory_iterator();
         file.increment(end)) {
        const std::string name = file->path().filename().string();
        const auto written = file->last_write_time(error);
        // Accounts left behind are passed over, or the newest of them could take the place of the
        // current one.
        if (error || written < last || UserLoginData::IdIn(name).empty() || name.starts_with(Left)) continue;
        newest = UserLoginData::IdIn(name);
        last = written;
    }
    return newest;
}

} // namespace

void PlayerLogin::FindAccount() {
    auto login = LoginFiles().BinaryLoad<UserLoginData>(LoginFile);
    if (login && !login->LoginId.empty()) return UserLoginData::Load(std::move(login.Object));
    if (std::string id = IdOfNewestSave(); !id.empty()) {
        KorvaneFramework::Log::Warning("The login can't be read; the newest save tells whose it is.");
        return Keep(std::move(id), false);
    }
    // With a login file that exists but can't be read, the id stays empty and FindPlayer answers
    // Unreadable, instead of a new account overwriting that file.
    UserLoginData::Instance().LoginId.clear();
    if (login.State == SaveState::Missing) BeginAnew();
}

void PlayerLogin::BeginAnew() {
    const std::string old = UserLoginData::Instance().LoginId; // the only key to what lies on the server
    // Has to come before Keep, which replaces the old id in memory and on disk.
    if (!old.empty()) LoginFiles().BinarySave(Left + old, UserLoginData::Instance());
    Keep(UserLoginData::NewId(), true);
}

void PlayerLogin::FindPlayer(const Tracked* owner, Answer answer) {
    if (UserLoginData::Instance().LoginId.empty()) FindAccount();
    const std::string id = UserLoginData::Instance().LoginId;
    if (id.empty()) return answer(Finding::Unreadable, {});
    auto saved = PlayerSave::LoadUserData(id);
    if (saved.State == SaveState::Loaded) { // going on from a newer game's save drops what this one doesn't know
        const Finding finding = saved.IsFromNewerGame ? Finding::Doubtful : Finding::Known;
        return answer(finding, {std::move(saved), {}});
    }
    if (saved.State == SaveState::Restored) {
        auto uploaded = PlayerSave::LoadUploadedCopy(id);
        // With the same count of cloud saves the uploaded copy is no other choice to offer.
        if (uploaded && uploaded->CloudSaveTimes == saved->CloudSaveTimes) uploaded = {};
        return answer(Finding::Doubtful, {std::move(saved), std::move(uploaded)});
    }
    // A new id has nothing on the server, so the question is spared once. The mark is cleared
    // here: if the save is missing next time, the server is asked.
    if (UserLoginData::Instance().IsNew) {
        Keep(id, false);
        return answer(Finding::New, {});
    }

    // Taken out as a bool, so the callbacks copy only this and not the whole save.
    const bool isDamaged = saved.State == SaveState::Unusable;
    PlayerSave::CheckCloudSaveData(
        id, owner,
        [=](SavedPlayer uploaded) {
            // The server has nothing: the player is new, unless a damaged local save shows that
            // there was a game.
            if (!uploaded) return answer(isDamaged ? Finding::Unreadable : Finding::New, {});
            const bool isDoubtful = isDamaged || uploaded.IsForeign || uploaded.IsFromNewerGame;
            if (isDoubtful) return answer(Finding::Doubtful, {{}, std::move(uploaded)});
            answer(Finding::Known, {std::move(uploaded), {}});
        },
        [=] { answer(isDamaged ? Finding::Unreadable : Finding::Unreachable, {}); });
}

} // namespace Dusktide
