/*
 * Each operation begins with a signed form posted by Ask, which turns whatever comes back into a
 * code and, on success, a signed address. Upload and download then send a second request to that
 * address, while a deletion ends with the code alone. Callbacks are bound to their owner before
 * the first request, and the requests themselves run without an owner, so an upload goes on when
 * the caller is gone. TextOf serves only the log; callers learn no more than success or failure.
 */
#include "framework/net/KorvaneCloudSave.h"

#include "engine/app/MainThread.h"
#include "engine/assets/Files.h"
#include "framework/build/BuildResource.h"
#include "framework/net/Patiently.h"
#include "framework/utility/MD5.h"
#include "framework/utility/Platform.h"

#include <algorithm>
#include <map>
#include <nlohmann/json.hpp>

namespace Korvane::CloudSave::Runtime {
namespace {

using Engine::HttpReply;
using KorvaneFramework::Log;
using KorvaneFramework::Runtime::Patiently;

// Codes are compared as text, since MemberOf turns numbers into text too.
constexpr const char *Failure = "-1", *Success = "1", *NoSave = "10";

std::string TextOf(const std::string& code) {
    static const std::map<std::string, const char*> texts{{Failure, "操作失败，请稍后再试"},
                                                          {Success, "请求成功"},
                                                          {"2", "签名验证失败，请联系客服"},
                                                          {"3", "SMS服务失败，请联系客服"},
                                                          {"4", "请勿重复发送验证码"},
                                                          {"5", "手机号码格式错误"},
                                                          {"6", "验证码超时"},
                                                          {"7", "验证码不匹配"},
                                                          {"8", "未知平台，请联系客服"},
                                                          {"9", "获取签名失败，请联系客服"},
                                                          {NoSave, "云存档不存在"},
                                                          {"11", "删除云存档失败"}};
    const auto found = texts.find(code);
    return found == texts.end() ? Engine::Format("失败 错误代码{0}，请联系客服", code) : found->second;
}

// The hash covers the same phone, platform and game that Ask puts into the form, in this fixed
// order, with the signing word last. It is sent in capitals.
std::string Sign(const std::string& phone, const std::string& game, const std::string& word) {
    using namespace KorvaneFramework::Runtime::Utility;
    std::string sign =
        MD5::Encrypt("phone=" + phone + "&platform=" + Platform::GetPlatform() + "&game=" + game + "&key=" + word);
    std::ranges::transform(sign, sign.begin(), [](unsigned char c) { return std::toupper(c); });
    return sign;
}

// A code sent as 1 and one sent as "1" both come out as "1". A member that is absent or of another
// type gives an empty string, which Ask takes for a failure.
std::string MemberOf(const nlohmann::json& reply, const char* name) {
    const auto member = reply.find(name);
    if (member == reply.end()) return {};
    if (member->is_string()) return member->get<std::string>();
    return member->is_number() ? member->dump() : ""; // lists may be nested without end
}

// The argument types are deduced from the callback alone. That lets a caller pass "" where a
// std::string is expected. A callback that was left empty is skipped.
template <class... Args>
void Call(const std::function<void(Args...)>& callback, const std::type_identity_t<Args>&... args) {
    if (callback) callback(args...);
}

} // namespace

KorvaneCloudSave::KorvaneCloudSave(std::string url, std::string projectName)
    : KorvaneCloudSave(std::move(url), std::move(projectName),
                       KorvaneFramework::Runtime::LoadBuildResource<SigningWords>()) {}
KorvaneCloudSave::KorvaneCloudSave(std::string url, std::string projectName, SigningWords words)
    : m_Url(std::move(url)), m_ProjectName(std::move(projectName)), m_Words(std::move(words)) {}

// Always answers, with `Failure` when there is no reply that makes sense.
void KorvaneCloudSave::Ask(const char* operation, const std::string& signingWord, const std::string& phoneNumber,
                           Answer answer) const {
    // When the address of the service or the signing word is missing, the form goes to an empty
    // address instead of the real one.
    const bool isSetUp = !m_Url.empty() && !signingWord.empty();
    Engine::HttpForm form;
    form.Add("phone", phoneNumber).Add("platform", KorvaneFramework::Runtime::Utility::Platform::GetPlatform());
    form.Add("game", m_ProjectName).Add("sign", Sign(phoneNumber, m_ProjectName, signingWord));
    const std::string address = isSetUp ? m_Url + "/" + operation : "";
    const auto request = Patiently([&] { return Engine::Http::Post(address, std::move(form)); });
    request.OnComplete(nullptr, [operation, answer = std::move(answer)](const HttpReply& reply) {
        // The parser is told not to throw. A failed request, an empty body or broken JSON gives a
        // value that is no object, and so ends as `Failure`.
        const auto json = nlohmann::json::parse(reply.Failed() ? "" : reply.Body, nullptr, false);
        std::string code = json.is_object() ? MemberOf(json, "code") : "";
        if (code.empty()) code = Failure;
        // A missing save is logged here as well, though a download counts it as a success.
        if (code != Success) Log::Warning("{0}: {1}", operation, TextOf(code));
        answer(code, code == Success ? MemberOf(json, "signurl") : "");
    });
}

void KorvaneCloudSave::CloudSaveUpload(const std::string& phoneNumber, const std::filesystem::path& fileName,
                                       const Engine::Tracked* owner, const RequestResultCallback<>& callback) const {
    // The file is read before anything is asked, and the later steps hold these bytes. What is
    // written to the file meanwhile doesn't change the upload.
    const auto bytes = Engine::Files::Read(fileName);
    const auto bound = callback.BoundTo(owner);
    if (!bytes) {
        Log::Error("OSS上传失败: there is no save to upload");
        // Posted rather than called, so that the callback doesn't run inside this very call and
        // comes later, as it does after a request.
        return Engine::MainThread::Post([=] { Call(bound.OnFailed); });
    }
    // The first answer only grants an address. The save counts as uploaded when the second
    // request, which carries the bytes, has succeeded.
    Ask("cloudsave", m_Words.Upload, phoneNumber, [=](const std::string& code, const std::string& signUrl) {
        if (code != Success) return Call(bound.OnFailed);
        const auto request = Patiently([&] { return Engine::Http::Put(signUrl, *bytes); });
        request.OnComplete(nullptr,
                           [=](const HttpReply& reply) { Call(reply.Failed() ? bound.OnFailed : bound.OnSuccess); });
    });
}

void KorvaneCloudSave::CloudSaveDownload(const std::string& phoneNumber, const Engine::Tracked* owner,
                                         const RequestResultCallback<const std::string&>& callback) const {
    Ask("cloudload", m_Words.Download, phoneNumber,
        [callback = callback.BoundTo(owner)](const std::string& code, const std::string& signUrl) {
            // This has to stand before the general check, which would report an account without a
            // save as a failure.
            if (code == NoSave) return Call(callback.OnSuccess, "");
            if (code != Success) return Call(callback.OnFailed);
            const auto request = Patiently([&] { return Engine::Http::Get(signUrl); });
            request.OnComplete(nullptr, [=](const HttpReply& reply) {
                // An empty body can't be passed on as a success, because an empty string already
                // means that there is no save.
                if (reply.Failed() || reply.Body.empty()) return Call(callback.OnFailed);
                Call(callback.OnSuccess, reply.Body);
            });
        });
}

void KorvaneCloudSave::CloudSaveDelete(const std::string& phoneNumber, const Engine::Tracked* owner,
                                       const RequestResultCallback<>& callback) const {
    Ask("clouddelete", m_Words.Delete, phoneNumber,
        [callback = callback.BoundTo(owner)](const std::string& code, const std::string&) {
            // Here a save that doesn't exist is a failure, unlike in a download.
            Call(code == Success ? callback.OnSuccess : callback.OnFailed);
        });
}

} // namespace Korvane::CloudSave::Runtime
