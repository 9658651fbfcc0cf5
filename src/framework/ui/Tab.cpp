/*
 * Clones a button from the template for each page and lets its toggle drive that page: Changed
 * shows or hides it, and Show then calls the callback. HasShow tells the callback whether the page
 * has come up before. The handler and the list share one TabData, so a reset through the list
 * reaches the handler.
 */
#include "framework/ui/Tab.h"

#include "engine/ui/Text.h"

namespace KorvaneFramework::Runtime {

void Tab::TabData::Show() {
    // The exchange hands over the old flag and sets the new one before the callback runs: false
    // the first time, true after that.
    if (Callback && Page) Callback(*Page, std::exchange(HasShow, true));
}

void Tab::TabData::Refresh() {
    if (Callback && Page) Callback(*Page, false);
}

void Tab::AddTab(const std::string& label, Engine::Object& page, ClickCallback clickCallback) {
    Engine::Object& button = Toggle->Owner().Clone(Owner());
    button.Name = label;
    button.SetActive(true);
    button.Find<Engine::Text>("Label")->Content = label;
    const auto tab = std::make_shared<TabData>(button.Get<Engine::Toggle>(), &page, std::move(clickCallback));
    page.SetActive(false);
    tab->Toggle->Changed.Add(&page, [this, tab](bool isOn) {
        tab->Page->SetActive(isOn);
        if (isOn) tab->Show();
        if (CustomSelectChanged) CustomSelectChanged(*tab->Toggle, isOn);
    });
    m_TabDataList.push_back(tab);
    // Comes last, as the handler must be attached and the tab listed when the first page comes up.
    if (m_TabDataList.size() == 1) tab->Toggle->SetOn(true);
}

void Tab::RefreshEnableTab() {
    for (const auto& tab : m_TabDataList)
        if (tab->Toggle && tab->Toggle->IsOn) tab->Refresh();
}

void Tab::RefreshAllTab() {
    for (const auto& tab : m_TabDataList) tab->Refresh();
}

void Tab::ResetAllTab() {
    for (const auto& tab : m_TabDataList) tab->HasShow = false;
}

void Tab::Clear() {
    // The list is emptied first, so code that runs during the destruction finds no tabs.
    for (const auto& tab : std::exchange(m_TabDataList, {})) {
        if (tab->Toggle) tab->Toggle->Owner().Destroy();
        if (tab->Page) tab->Page->Destroy();
    }
}

} // namespace KorvaneFramework::Runtime
