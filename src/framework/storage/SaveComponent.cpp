/*
 * Keeps the player's progress in files that are tested before they are replaced, and runs a save
 * action at intervals. Saving packs the graph first, then moves unreadable old files aside and
 * only then writes; loading tries the file and after it the backup. Both note in m_IsReadable what
 * they learn about a file, so that a save needn't unpack it again. The JSON texts go past all
 * this, through the cipher alone.
 */
#include "framework/storage/SaveComponent.h"

#include "engine/assets/Files.h"
#include "engine/core/DateTime.h"
#include "engine/core/Time.h"
#include "framework/debug/Log.h"
#include "framework/storage/Rijndael.h"

#include <chrono>

namespace fs = std::filesystem;

namespace KorvaneFramework::Runtime {
namespace {

std::string ReadBytes(const fs::path& path) {
    // Looked at before the file is read, so that a huge one never fills the memory. file_size
    // throws when there is no file, so this belongs inside Try.
    if (fs::file_size(path) > SaveFile::Limit)
        throw std::runtime_error("the save is larger than anything the game writes");
    auto bytes = Engine::Files::Read(path);
    if (!bytes) throw std::runtime_error("the file can't be read");
    return std::move(*bytes);
}

// Runs a step with a file. What goes wrong is logged, and then false is the answer.
bool Try(const fs::path& path, const std::function<void()>& step) {
    try {
        step();
        return true;
    } catch (const std::exception& failure) {
        Log::Error("{0}: {1}", path.string(), failure.what());
        return false;
    }
}

// Also when it can't be looked at: only a player without a file is a new one.
bool IsThere(const fs::path& path) {
    std::error_code error;
    // With an error code status doesn't throw. A file that is there but can't be examined gets
    // another type than not_found and so counts as there.
    return fs::status(path, error).type() != fs::file_type::not_found;
}

fs::path Backup(const fs::path& path) { return path.native() + ".bak"; }

void KeepAside(const fs::path& path) {
    const std::string name = path.native() + ".bad-" + Engine::DateTime::UtcNow().ToString("yyyyMMddHHmmss");
    fs::path aside = name;
    // The time goes down to seconds, so a second file within the same one gets "-2", and none that
    // was kept before is replaced.
    for (int i = 2; fs::exists(aside); ++i) aside = name + "-" + std::to_string(i);
    fs::rename(path, aside);
    Log::Warning("{0} can't be read and is kept as {1}", path.string(), aside.filename().string());
}

} // namespace

void SaveComponent::OnCreate() {
    KorvaneFrameworkComponent::OnCreate();
    m_DirPath = (Engine::Files::DataFolder() / "Save/").string();
}

std::optional<fs::path> SaveComponent::PathOf(const std::string& fileName) const {
    // Folding first leaves ".." only at the front, so looking at the first part is enough:
    // "a/../b" becomes "b" and passes, "a/../../b" becomes "../b" and is refused.
    const fs::path name = fs::path(fileName).lexically_normal();
    // An empty name or one that ends in "/" names no file. A zero byte would cut the path short
    // for the system, which would then open another file than the one checked.
    const bool isFile = name.has_filename() && name != "." && fileName.find('\0') == std::string::npos;
    if (isFile && name.is_relative() && *name.begin() != "..") return m_DirPath / name;
    Log::Error("A save can't have the name '{0}'", fileName);
    return {};
}

void SaveComponent::WriteText(const std::string& fileName, const std::string& text) const {
    const auto path = PathOf(fileName + ".json");
    if (!path || !Engine::Files::WriteSafely(*path, Rijndael::RijndaelEncrypt(text, Key)))
        throw std::runtime_error(fileName + " is not written");
}

std::optional<std::string> SaveComponent::ReadText(const std::string& fileName) const {
    const auto path = PathOf(fileName + ".json");
    const auto text = path ? Engine::Files::Read(*path) : std::nullopt;
    // A refused name and a file that can't be read both give nothing; a text that can't be
    // deciphered throws.
    return text ? std::optional(Rijndael::RijndaelDecrypt(*text, Key)) : std::nullopt;
}

void SaveComponent::EnableAutoSave(std::function<void()> saveAction, float autoSaveInterval) {
    // Written this way round, the comparison also refuses NaN. A refused call leaves an earlier
    // action running.
    if (!saveAction || !(autoSaveInterval >= 10)) return;
    Log::Debug("开启自动保存");
    m_SaveAction = std::move(saveAction);
    m_AutoSaveInterval = autoSaveInterval;
}

void SaveComponent::OnUpdate() {
    if (!m_SaveAction) return;
    m_TimeSinceLastAutoSave += Engine::Time::RealDelta();
    if (m_TimeSinceLastAutoSave <= m_AutoSaveInterval) return;
    // Set back before the action runs, so one that throws is tried again after a full interval and
    // not in the next frame.
    m_TimeSinceLastAutoSave = 0;
    Log::Debug("开始自动保存");
    const auto start = std::chrono::steady_clock::now();
    m_SaveAction();
    const std::chrono::duration<double> taken = std::chrono::steady_clock::now() - start;
    Log::Debug("自动保存结束，耗时{0:F1}秒", taken.count());
}

bool SaveComponent::Write(const std::string& fileName, const std::function<std::string()>& makeGraph) {
    const auto path = PathOf(fileName);
    if (!path) return false;
    return Try(*path, [&] {
        // Made before any file is touched: if the graph can't be built, the old files stay where
        // they are.
        const std::string bytes = SaveFile::Pack(makeGraph());
        for (const fs::path& old : {*path, Backup(*path)}) {
            if (!IsThere(old)) continue;
            // Unpacked at most once while the answer is known. This tests header and compression;
            // a verdict from Read also covers building the object.
            if (!m_IsReadable.contains(old)) m_IsReadable[old] = Try(old, [&] { SaveFile::Unpack(ReadBytes(old)); });
            // A broken file must be gone before the write, or it would become the backup in place
            // of a good one. If the move fails, it throws and nothing is written.
            if (!m_IsReadable[old]) KeepAside(old);
        }
        if (!Engine::Files::WriteSafely(*path, bytes, true)) throw std::runtime_error("the progress is not saved");
        // The backup may not exist, but its mark is asked for only after IsThere.
        m_IsReadable[*path] = m_IsReadable[Backup(*path)] = true;
    });
}

SaveState SaveComponent::Read(const std::string& fileName, const std::function<void(const SaveFile&)>& take) {
    const auto path = PathOf(fileName);
    if (!path) return SaveState::Unusable;
    const auto read = [&](const fs::path& from) {
        // Whatever take throws also counts as unreadable, so the next Write keeps such a file
        // aside instead of replacing it.
        return m_IsReadable[from] = Try(from, [&] {
                   const SaveFile file = SaveFile::Unpack(ReadBytes(from));
                   if (file.SubVersion < SaveFile::SaveFileSubVersion) Log::Warning("本地存档需要更新");
                   take(file);
               });
    };
    // A missing file with a backup is no new player: the backup is read and the answer is
    // Restored.
    const bool exists = IsThere(*path), hasBackup = IsThere(Backup(*path));
    if (!exists && !hasBackup) return SaveState::Missing;
    if (exists && read(*path)) return SaveState::Loaded;
    if (!hasBackup || !read(Backup(*path))) return SaveState::Unusable;
    Log::Warning("{0} is restored from the one saved before it", path->string());
    return SaveState::Restored;
}

} // namespace KorvaneFramework::Runtime
