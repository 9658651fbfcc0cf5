#pragma once

#include "engine/core/Ref.h"
#include "engine/reflect/Reflect.h"

#include <filesystem>
#include <functional>
#include <string>

namespace Korvane::CloudSave::Runtime {

// Secrets that the service shares with this game: content/Resources/SigningWords.json, filled in when a package is
// made. Without them nothing is sent.
struct SigningWords {
    std::string Upload, Download, Delete;
};
REFLECT(SigningWords, Upload, Download, Delete)

// Exactly one of them is called, in a later frame.
template <class... Result> struct RequestResultCallback {
    std::function<void(Result...)> OnSuccess;
    std::function<void()> OnFailed;

    RequestResultCallback BoundTo(const Engine::Tracked* owner) const {
        if (!owner) return *this;
        return {OnSuccess ? Engine::Bind(owner, OnSuccess) : OnSuccess,
                OnFailed ? Engine::Bind(owner, OnFailed) : OnFailed};
    }
};

// Keeps one save for each account on the maker's server. An upload goes on when its owner is gone; only the callbacks
// are dropped.
class KorvaneCloudSave {
public:
    KorvaneCloudSave(std::string url, std::string projectName); // with the words of this build
    KorvaneCloudSave(std::string url, std::string projectName, SigningWords words);

    void CloudSaveUpload(const std::string& phoneNumber, const std::filesystem::path& fileName,
                         const Engine::Tracked* owner, const RequestResultCallback<>& callback) const;
    // Succeeds without a byte when the account has no save. Any other trouble is a failure: there may well be one.
    void CloudSaveDownload(const std::string& phoneNumber, const Engine::Tracked* owner,
                           const RequestResultCallback<const std::string&>& callback) const;
    void CloudSaveDelete(const std::string& phoneNumber, const Engine::Tracked* owner,
                         const RequestResultCallback<>& callback) const;

private:
    using Answer = std::function<void(const std::string& code, const std::string& signUrl)>;
    void Ask(const char* operation, const std::string& signingWord, const std::string& phoneNumber,
             Answer answer) const;

    std::string m_Url, m_ProjectName;
    SigningWords m_Words;
};

} // namespace Korvane::CloudSave::Runtime
