#pragma once

#include "engine/ui/Image.h"
#include "framework/core/KorvaneFrameworkComponent.h"
#include "framework/debug/Console.h"
#include "framework/debug/FpsCounter.h"

#include <deque>
#include <filesystem>

namespace KorvaneFramework::Runtime {

// Remembers the log. In test builds a small sign lies over the game, with the frame rate and the version: it turns red
// with the first error, and a tap on it opens the console. Ordinary builds have neither.
class DebugComponent final : public KorvaneFrameworkComponent {
public:
    static constexpr size_t MostLines = 10000;

    Engine::Ref<Runtime::Console> Console; // test builds only

    // A button on the console, if there is one.
    void AddDebugButton(const std::string& btnName, std::function<void()> action,
                        const std::string& page = Console::SettingPage);

    const std::deque<std::string>& Journal() const { return m_Log; }
    bool HasLog() const { return m_ErrorCount > 0 && !m_Log.empty(); } // with errors in it
    Engine::SpritePtr GetWaterMark() const; // what marks a test build on the screen; nothing in others
    void SaveLog();                         // for the next start, which goes on with it
    void ClearLog();

    // To the developers, by mail or to the log server. Neither leaves the device unless somebody has set up where to.
    void SendLog(const std::string& title);
    void UploadLog(const std::string& playerId, const std::string& inputStr, std::function<void()> uploadSuccess);

    void Launcher() override;

protected:
    void OnCreate() override;
    void OnUpdate() override;
    void OnDestroy() override;

private:
    static std::filesystem::path LogFile();
    void LoadLog();
    void Capture(LogItem item);
    void ShowStatus(bool hasErrors);

    std::deque<std::string> m_Log; // oldest first
    int m_ErrorCount = 0;
    int m_Listener = 0;
    FpsCounter m_FpsCounter{0.5f};
    Engine::Ref<Engine::Object> m_Canvas;
    Engine::Ref<Engine::Image> ExecutionStatus;
    Engine::Ref<Engine::Text> m_Fps;
};
REFLECT_DERIVED(DebugComponent, KorvaneFrameworkComponent)

} // namespace KorvaneFramework::Runtime
