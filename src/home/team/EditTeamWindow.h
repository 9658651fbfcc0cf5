#pragma once

#include "engine/ui/Toggle.h"
#include "engine/ui/VirtualList.h"
#include "home/team/TeamSlot.h"
#include "home/team/UnitProfileItem.h"
#include "ui/Windows.h"

namespace Dusktide {

// Up to nine of the player's zombies.
struct UnitItem {
    static constexpr int Size = 9;
    std::vector<const UnitDataConfig*> UnitDataConfigList;
};

class UnitCell final : public ListCell<UnitItem> {
public:
    std::vector<Ref<UnitProfileItem>> UnitProfileItems;

    void UpdateContent(const UnitItem& page) override;
};
REFLECT_DERIVED(UnitCell, Component, UnitProfileItems)

class UnitScrollView final : public ListOf<UnitItem> {};
REFLECT_DERIVED(UnitScrollView, VirtualList)

// Where the player puts his teams together, and looks at his zombies. What he changes is his at once, and is saved when
// he goes on to another team or closes the window.
class EditTeamWindow final : public Windows {
public:
    Ref<Dusktide::UnitScrollView> UnitScrollView;
    Ref<Button> ExitButton;
    std::vector<Ref<Toggle>> TeamToggles;
    std::vector<Ref<TeamSlot>> UnitSlots;
    Ref<Object> Pages;    // a marker for each; the first is the pattern
    Ref<Object> DragRoot; // holds what is dragged, over everything else

    static bool HasNews(); // a zombie is new, or ready for its next level

protected:
    void OnInit() override;
    void OnShow(const std::any& userData) override;
    void OnHide(const std::any& userData) override;
    void OnUpdate() override;
    bool IsKept() const override { return false; }

private:
    void ShowPages();
    void SelectTeam(int index);
    void RefreshTeam();
    void RefreshProfileItem();
};
REFLECT_DERIVED(EditTeamWindow, Windows, UnitScrollView, ExitButton, TeamToggles, UnitSlots, Pages, DragRoot)

} // namespace Dusktide
