#pragma once

#include "engine/core/DateTime.h"
#include "engine/core/Log.h"
#include "engine/ui/Button.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "engine/ui/VirtualList.h"
#include "framework/ui/Tab.h"

#include <map>

namespace KorvaneFramework::Runtime {

struct LogItem {
    Engine::LogType Type;
    Engine::DateTime DateTime;
    std::string Content, StackTrace;
};

struct LogContext {
    int SelectLogItem = -1;
    std::function<void(int)> OnClick;
};

// A line of the log, in the colour of its severity.
class LogCell final : public Engine::ListCell<LogItem, LogContext> {
public:
    Engine::Ref<Engine::Text> Text;

    void Initialize() override;
    void UpdateContent(const LogItem& item) override;
};
REFLECT_DERIVED(LogCell, Engine::Component, Text)

class LogScrollView final : public Engine::ListOf<LogItem, LogContext> {
public:
    void Select(int index);
};
REFLECT_DERIVED(LogScrollView, Engine::VirtualList)

// The developers' panel over the running game: the log, and pages of buttons that do whatever helps to test it.
class Console final : public Engine::Component {
public:
    static constexpr const char* SettingPage = "设置";

    Engine::Ref<Tab> Tabs;
    Engine::Ref<Engine::Object> LogPage, ButtonPage; // the second is the template of all pages with buttons
    Engine::Ref<Runtime::LogScrollView> LogScrollView;
    Engine::Ref<Engine::Text> StackTrace; // of the chosen line, with all its words
    Engine::Ref<Engine::Button> DebugButton, Close;
    Engine::Ref<Engine::Slider> TimeScaleSlider;
    Engine::Ref<Engine::Text> TimeScaleLabel;
    std::vector<LogItem> LogItems; // oldest first

    void Log(LogItem item);
    Engine::Button& AddDebugButton(const std::string& btnName, std::function<void()> action,
                                   const std::string& page = SettingPage);
    void SetActive(bool isActive);

protected:
    void OnCreate() override;

private:
    Engine::Object& ContentOf(const std::string& page);
    void ShowStackTrace(const LogItem& item);

    std::map<std::string, Engine::Ref<Engine::Object>> m_Pages;
};
REFLECT_DERIVED(Console, Engine::Component, Tabs, LogPage, ButtonPage, LogScrollView, StackTrace, DebugButton, Close,
                TimeScaleSlider, TimeScaleLabel)

} // namespace KorvaneFramework::Runtime
