#pragma once

#include "engine/reflect/Graph.h"
#include "framework/core/KorvaneFrameworkComponent.h"
#include "framework/storage/SaveFile.h"

#include <filesystem>
#include <functional>
#include <map>
#include <memory>
#include <optional>

namespace KorvaneFramework::Runtime {

enum class SaveState {
    Missing, // there never was one: a new player
    Loaded,
    Restored, // the file can't be read, but the one saved before it can
    Unusable, // there is one, but no part of it can be read. It is kept; don't greet a new player without a word
};

template <class T> struct SaveResult {
    std::unique_ptr<T> Object;
    SaveState State = SaveState::Missing;

    explicit operator bool() const { return Object != nullptr; }
    T* operator->() const { return Object.get(); }
};

// The player's progress, in files of its own folder. Whatever happens while one is written, the old or the new one can
// be read afterwards: it replaces the old file in one step, and that one stays as name + ".bak". Files that can't be
// read are never written over; they are kept as name + ".bad-" + time.
class SaveComponent : public KorvaneFrameworkComponent {
public:
    // True once it is on the disk.
    template <class T> bool BinarySave(const std::string& fileName, const T& saveObject) {
        return Write(fileName, [&] { return Engine::WriteGraph(saveObject); });
    }

    // An object from before SaveFileSubVersion is handed to saveUpdateLogic with the version that it has.
    template <class T> SaveResult<T> BinaryLoad(const std::string& fileName,
                                                const std::function<void(T&, int subVersion)>& saveUpdateLogic = {}) {
        SaveResult<T> result;
        result.State = Read(fileName, [&](const SaveFile& file) {
            auto object = Engine::ReadGraph<T>(file.Graph);
            if (file.SubVersion < SaveFile::SaveFileSubVersion && saveUpdateLogic)
                saveUpdateLogic(*object, file.SubVersion);
            result.Object = std::move(object);
        });
        return result;
    }

    // Runs the action every so many seconds, at least 10, from now on.
    void EnableAutoSave(std::function<void()> saveAction, float autoSaveInterval);

    const std::string& DirPath() const { return m_DirPath; } // ends with "/"
    // Where a save of this name lies, for those who send or fetch whole files. Nothing for names that leave the folder:
    // they may come from outside.
    std::optional<std::filesystem::path> PathOf(const std::string& fileName) const;

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    bool Write(const std::string& fileName, const std::function<std::string()>& makeGraph);
    SaveState Read(const std::string& fileName, const std::function<void(const SaveFile&)>& take);

    std::string m_DirPath;
    std::map<std::filesystem::path, bool> m_IsReadable; // as far as known
    std::function<void()> m_SaveAction;
    float m_AutoSaveInterval = 0;
    float m_TimeSinceLastAutoSave = 0;
};
REFLECT_DERIVED(SaveComponent, KorvaneFrameworkComponent)

} // namespace KorvaneFramework::Runtime
