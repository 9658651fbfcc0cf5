#pragma once

#include "engine/assets/Json.h"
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
    bool IsFromNewerGame = false; // which may have saved what this one doesn't know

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
            const bool isOld = !file.IsFromNewerGame && file.SubVersion < SaveFile::SaveFileSubVersion;
            if (isOld && saveUpdateLogic) saveUpdateLogic(*object, file.SubVersion);
            result.Object = std::move(object);
            result.IsFromNewerGame = file.IsFromNewerGame;
        });
        return result;
    }

    // As enciphered JSON in name + ".json", without the care that progress takes. Both throw; nothing when there is
    // none.
    std::string Key;
    template <class T> void JsonSave(const std::string& fileName, const T& saveObject) const {
        WriteText(fileName, Engine::ToJson(saveObject));
    }
    template <class T> std::optional<T> JsonLoad(const std::string& fileName) const {
        const auto text = ReadText(fileName);
        return text ? std::optional<T>(Engine::FromJson<T>(*text, Engine::JsonOrigin::Outside)) : std::nullopt;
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

    void WriteText(const std::string& fileName, const std::string& text) const;
    std::optional<std::string> ReadText(const std::string& fileName) const;

    std::string m_DirPath;
    std::map<std::filesystem::path, bool> m_IsReadable; // as far as known
    std::function<void()> m_SaveAction;
    float m_AutoSaveInterval = 0;
    float m_TimeSinceLastAutoSave = 0;
};
REFLECT_DERIVED(SaveComponent, KorvaneFrameworkComponent, Key)

} // namespace KorvaneFramework::Runtime
