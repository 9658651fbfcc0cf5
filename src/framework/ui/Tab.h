#pragma once

#include "engine/ui/Toggle.h"

#include <functional>
#include <string>

namespace KorvaneFramework::Runtime {

// A row of tabs, of which one is on, and the page that belongs to each. Its object has the toggle group.
class Tab : public Engine::Component {
public:
    Engine::Ref<Engine::Toggle> Toggle; // the template of a tab, with a text "Label"

    // The page is seen while its tab is on, and filled each time it comes up. The first one is on.
    using ClickCallback = std::function<void(Engine::Object& page, bool hasShown)>;
    void AddTab(const std::string& label, Engine::Object& page, ClickCallback clickCallback = {});
    void RefreshEnableTab(); // fills the page that is seen as if for the first time
    void RefreshAllTab();    // and those behind it
    void ResetAllTab();      // all are filled as if for the first time when they next come up
    void Clear();            // without tabs, and their pages gone

    std::function<void(Engine::Toggle& button, bool isOn)> CustomSelectChanged;

private:
    struct TabData {
        Engine::Ref<Engine::Toggle> Toggle;
        Engine::Ref<Engine::Object> Page;
        ClickCallback Callback;
        bool HasShow = false;

        void Show();
        void Refresh();
    };
    std::vector<std::shared_ptr<TabData>> m_TabDataList;
};
REFLECT_DERIVED(Tab, Engine::Component, Toggle)

} // namespace KorvaneFramework::Runtime
