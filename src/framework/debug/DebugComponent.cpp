/*
 * Collects the engine's log, keeps it across runs and hands it on by mail or upload. The listener
 * may be called on any thread; it only packs the line and posts it, so m_Log, the error count and
 * the panel are touched on the main thread in Capture. The log is collected in every build, but
 * the canvas, console and status image exist only in test builds, and the methods that use them
 * check for that. The file on disk changes only through SaveLog, which clearing, mailing and
 * uploading call.
 */
#include "framework/debug/DebugComponent.h"

#include "engine/app/MainThread.h"
#include "engine/app/Platform.h"
#include "engine/assets/Assets.h"
#include "engine/assets/Files.h"
#include "engine/assets/SettingsStore.h"
#include "engine/core/Format.h"
#include "engine/core/Time.h"
#include "engine/core/Utf8.h"
#include "framework/build/BuildConfiguration.h"
#include "framework/core/Game.h"
#include "framework/debug/Log.h"
#include "framework/debug/LogPoint.h"
#include "framework/net/ServerComponent.h"
#include "framework/storage/GZipUtil.h"
#include "framework/ui/ToastComponent.h"
#include "framework/utility/Mail.h"

#include <sstream>

namespace KorvaneFramework::Runtime {
namespace {

constexpr const char* ErrorCountKey = "ErrorCount";

void TellSent() { Game::GetFrameworkComponent<ToastComponent>()->MakeText("已发送"); }

// The beginning of a text, fit for the name of a file.
std::string Headline(std::string_view text) {
    // Counts whole characters rather than bytes, so a Chinese character of three bytes in UTF-8 is
    // never cut apart.
    constexpr int mostLetters = 20;
    constexpr std::u32string_view forbidden = U"/\\:*?\"<>|\x7F";
    std::string headline;
    for (int letters = 0; !text.empty() && letters < mostLetters;) {
        const char32_t letter = Engine::TakeCharacter(text);
        // Control characters and those that Windows forbids in file names are dropped without
        // counting towards the limit: "a/b?c" gives "abc".
        if (letter < U' ' || forbidden.find(letter) != forbidden.npos) continue;
        Engine::AppendCharacter(headline, letter);
        ++letters;
    }
    return headline;
}

} // namespace

std::filesystem::path DebugComponent::LogFile() { return Engine::Files::DataFolder() / "Save" / "Log.txt"; }

void DebugComponent::OnCreate() {
    // Comes first, as it registers the service with Game.
    KorvaneFrameworkComponent::OnCreate();
    m_ErrorCount = Engine::SettingsStore::GetInt(ErrorCountKey);
    // Loaded before the listener is added, so lines of earlier runs stand ahead of new ones.
    LoadLog();
    // Lines come from all threads, some of them while the log itself is on the screen.
    m_Listener = Engine::EngineLog::AddListener(
        [self = Engine::Ref<const Engine::Tracked>(this), this](Engine::LogType type, const std::string& message,
                                                                const std::string& stackTrace) {
            // The time is taken here, when the line arises, and not later when the main thread
            // gets to it.
            const LogItem item{type, Engine::DateTime::Now(), message, stackTrace};
            // The Ref goes along because the component may be gone before the posted action has
            // its turn.
            Engine::MainThread::Post(self, [this, item] { Capture(item); });
        });
    if (!BuildConfiguration::Instance().BuildForTest) return;

    m_Canvas = Engine::Assets::ResourceInstance("UIPrefab/Debug", Owner());
    Console = m_Canvas->GetInChildren<Runtime::Console>(true);
    m_Fps = m_Canvas->Find<Engine::Text>("Open/Fps");
    m_Canvas->Find<Engine::Text>("Open/Version")->Content = BuildConfiguration::Instance().VersionCode();
    ExecutionStatus = m_Canvas->Find<Engine::Image>("Open");
    ShowStatus(HasLog());
    // Opening the console only takes back the red mark; the error count stays until ClearLog.
    ExecutionStatus->Get<Engine::Button>()->Clicked.Add(this, [this] {
        Console->SetActive(true);
        ShowStatus(false);
    });
}

void DebugComponent::OnDestroy() {
    // The listener holds a plain this, so it has to go before the component does.
    Engine::EngineLog::RemoveListener(m_Listener);
    KorvaneFrameworkComponent::OnDestroy();
}

void DebugComponent::Launcher() {
    // Empties the panel's list only; m_Log and the saved file keep their lines. Without a console
    // no button is made, so these actions can rely on Console and m_Canvas.
    AddDebugButton("清除日志", [this] { Console->LogItems.clear(); });
    AddDebugButton("隐藏调试", [this] { m_Canvas->SetActive(false); });
    AddDebugButton("邮寄日志", [this] { SendLog(BuildConfiguration::Instance().VersionCode()); });
    AddDebugButton("上传日志", [this] {
        // PlayerId is a function that may not be set yet; the log then goes out with an empty
        // player.
        const auto& playerId = Dusktide::LogPoint::PlayerId;
        UploadLog(playerId ? Dusktide::LogPoint::ShortId(playerId()) : "", "", [this] {
            // Clearing waits for the callback, so the log is still there if the upload does not
            // succeed.
            ClearLog();
            TellSent();
        });
    });
}

void DebugComponent::AddDebugButton(const std::string& btnName, std::function<void()> action, const std::string& page) {
    if (Console) Console->AddDebugButton(btnName, std::move(action), page);
}

void DebugComponent::OnUpdate() {
    if (!m_Canvas) return;
    // Real time, so that a changed game speed does not distort the frame rate.
    m_FpsCounter.Update(Engine::Time::RealDelta());
    m_Fps->Content = Engine::Format("{0:F1}", m_FpsCounter.CurrentFps());
}

void DebugComponent::Capture(LogItem item) {
    using enum Engine::LogType;
    // Indexed by the value of LogType, so the names must stand in the order of that enum.
    constexpr const char* names[] = {"Error", "Assert", "Warning", "Log", "Exception"};
    // Built before the item is moved into the console at the end. One entry may span several lines
    // because of its stack trace.
    m_Log.push_back(Engine::Format("{0} {1} {2} {3}", item.DateTime, names[static_cast<int>(item.Type)], item.Content,
                                   item.StackTrace));
    while (m_Log.size() > MostLines) m_Log.pop_front();
    if (item.Type == Error || item.Type == Assert || item.Type == Exception) {
        ++m_ErrorCount;
        ShowStatus(true);
    }
    if (Console) Console->Log(std::move(item));
}

void DebugComponent::ShowStatus(bool hasErrors) {
    // Half transparent, red for errors and black otherwise.
    if (ExecutionStatus) ExecutionStatus->Color = {hasErrors ? 1.0f : 0.0f, 0, 0, 0.5f};
}

Engine::SpritePtr DebugComponent::GetWaterMark() const {
    // Null outside test builds, so callers must be ready for that.
    return m_Canvas ? m_Canvas->Find<Engine::Image>("Watermark")->Sprite : nullptr;
}

void DebugComponent::SaveLog() {
    std::string text;
    for (const std::string& line : m_Log) text += line + "\n";
    // The count is stored only once the file is written, so a failed write leaves the earlier
    // count beside the earlier log.
    if (!Engine::Files::WriteSafely(LogFile(), text)) return;
    Engine::SettingsStore::SetInt(ErrorCountKey, m_ErrorCount);
    Engine::SettingsStore::Save();
}

void DebugComponent::LoadLog() {
    std::istringstream text(Engine::Files::Read(LogFile()).value_or(""));
    // Splits at line ends, not at entries: a saved "a\nb" comes back as two entries, and each
    // counts towards MostLines. A missing file gives none.
    for (std::string line; std::getline(text, line);) m_Log.push_back(line);
}

void DebugComponent::ClearLog() {
    m_Log.clear();
    m_ErrorCount = 0;
    // Saving the empty log also overwrites the file; otherwise the next start would load the old
    // lines again.
    SaveLog();
}

void DebugComponent::SendLog(const std::string& title) {
    if (m_Log.empty()) return;
    // Has to precede the packing, since both the attached log and the packed folder are read from
    // disk.
    SaveLog();
    const auto saves = Engine::Files::DataFolder() / "Save.pack"; // most errors need them to be seen again
    // Packs the whole folder in which the log lies; the archive is written beside that folder, so
    // it does not pack itself.
    GZipUtil::Compress(LogFile().parent_path(), saves);
    Utility::Mail::SendEmail("Korvane/Log " + title, {LogFile(), saves}, Engine::Platform::DeviceModel(), TellSent);
}

void DebugComponent::UploadLog(const std::string& playerId, const std::string& inputStr,
                               std::function<void()> uploadSuccess) {
    auto& server = *Game::GetFrameworkComponent<ServerComponent>();
    // Returns before anything is saved or sent, and uploadSuccess is not called.
    if (server.LogUrl.empty()) return Log::Warning("There is no log server; the log stays here.");
    SaveLog();
    // The form takes the log from the file just saved. The player's text goes in twice: shortened
    // by Headline as Feedback, and in full as Message.txt.
    Engine::HttpForm form;
    form.Add("Player", playerId)
        .Add("VersionCode", BuildConfiguration::Instance().VersionCode())
        .Add("Feedback", Headline(inputStr))
        .AddFile("Log.txt", "Log.txt", Engine::Files::Read(LogFile()).value_or(""))
        .AddFile("Message.txt", "Message.txt", inputStr);
    server.UploadLog(std::move(form), this, std::move(uploadSuccess));
}

} // namespace KorvaneFramework::Runtime
