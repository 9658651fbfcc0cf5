/*
 * Runs the panel with the log and the pages of test buttons. Log only collects lines in LogItems;
 * they reach the list when the log's tab callback hands them over. Cells and list share a context,
 * through which a click on a cell comes back to the console and the chosen index goes out to the
 * cells. Button pages are cloned from a template when the first button asks for them.
 */
#include "framework/debug/Console.h"

#include "engine/core/Format.h"

namespace KorvaneFramework::Runtime {
namespace {

// Where the slider starts and where the reset button puts it back.
constexpr float NormalTimeScale = 1.1f;
constexpr size_t MostLogItems = 10000;

Engine::Color ColorOf(Engine::LogType type) {
    switch (type) {
    case Engine::LogType::Warning:
        return {0.62f, 0.42f, 0, 1};
    case Engine::LogType::Log:
        return {0, 0, 0, 1};
    // Errors, asserts and exceptions share the red.
    default:
        return {0.78f, 0.08f, 0.1f, 1};
    }
}

} // namespace

void LogCell::Initialize() {
    Get<Engine::Button>()->Clicked.Add(this, [this] { Context->OnClick(Index); });
}

void LogCell::UpdateContent(const LogItem& item) {
    Text->Color = ColorOf(item.Type);
    Text->Style = Index == Context->SelectLogItem ? Engine::FontStyle::BoldAndItalic : Engine::FontStyle::Normal;
    Text->Content = Engine::Format("[{0}] {1}", item.DateTime.ToString("HH:mm:ss"), item.Content);
}

void LogScrollView::Select(int index) {
    Context.SelectLogItem = index;
    // The count stays the same; setting it again is what tells the list that the choice has
    // changed.
    SetCount(Count());
}

void Console::OnCreate() {
    Owner().SetActive(false);
    Close->Clicked.Add(this, [this] { SetActive(false); });
    LogScrollView->Context.OnClick = [this](int index) {
        LogScrollView->Select(index);
        ShowStackTrace(LogScrollView->Items[index]);
    };
    Tabs->AddTab("日志", *LogPage, [this](Engine::Object&, bool) {
        // The choice is dropped first, since an old index may mean another line once LogItems has
        // been trimmed.
        LogScrollView->Context.SelectLogItem = -1;
        LogScrollView->UpdateData(LogItems);
        LogScrollView->JumpTo(LogScrollView->Count() - 1);
    });

    // Added before the first SetValue, so that the label can follow that change too.
    TimeScaleSlider->Changed.Add(this,
                                 [this](float scale) { TimeScaleLabel->Content = Engine::Format("{0:F1}", scale); });
    TimeScaleSlider->SetValue(NormalTimeScale);
    AddDebugButton("恢复游戏速度", [this] { TimeScaleSlider->SetValue(NormalTimeScale); });
}

void Console::SetActive(bool isActive) {
    Owner().SetActive(isActive);
    if (isActive) Tabs->RefreshEnableTab();
}

void Console::Log(LogItem item) {
    LogItems.push_back(std::move(item));
    // Trims rarely but deeply, as erasing at the front moves all that remains: the 20001st line
    // cuts the list to the newest 10000, and the next 10000 lines cost nothing extra.
    if (LogItems.size() > 2 * MostLogItems) LogItems.erase(LogItems.begin(), LogItems.end() - MostLogItems);
}

Engine::Button& Console::AddDebugButton(const std::string& btnName, std::function<void()> action,
                                        const std::string& page) {
    Engine::Object& object = DebugButton->Owner().Clone(ContentOf(page));
    object.Name = btnName;
    object.SetActive(true);
    object.Find<Engine::Text>("Text")->Content = btnName;
    auto& button = *object.Get<Engine::Button>();
    // The button is registered as the listener of its own click, because the action comes without
    // an owner.
    button.Clicked.Add(&button, std::move(action));
    return button;
}

Engine::Object& Console::ContentOf(const std::string& page) {
    // The lookup leaves an empty Ref for an unknown page, which is then filled below. Later calls
    // find it, so a page gets one tab however many buttons it has.
    Engine::Ref<Engine::Object>& content = m_Pages[page];
    if (!content) {
        Engine::Object& made = ButtonPage->Clone(*ButtonPage->Parent());
        made.Name = page;
        Tabs->AddTab(page, made);
        content = made.Find("Viewport/Content");
    }
    return *content;
}

void Console::ShowStackTrace(const LogItem& item) {
    StackTrace->Color = ColorOf(item.Type);
    StackTrace->Content = item.Content + "\n" + item.StackTrace;
}

} // namespace KorvaneFramework::Runtime
