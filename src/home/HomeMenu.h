#pragma once

#include "engine/ui/Button.h"

namespace Dusktide {

using namespace Engine;

// What the main screen offers between battles, and the way from the home base to the map and back. Upgrades can be
// bought in battle too.
class HomeMenu final : public Component {
public:
    Ref<Object> Bar;
    std::vector<Ref<Object>> Counters; // of what counts for nothing in battle
    Ref<Button> LevelMapButton, MotherBaseButton;
    Ref<Object> StoreInBattle;
    std::vector<Ref<Object>> StoreTips; // an upgrade can be paid
    Ref<Object> TeamTip;
    Ref<Object> OpenBlindBoxBtn; // once the phone is the player's

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    static bool ProcessLockEvent(); // the player has to build something first, and is shown what
};
REFLECT_DERIVED(HomeMenu, Component, Bar, Counters, LevelMapButton, MotherBaseButton, StoreInBattle, StoreTips, TeamTip,
                OpenBlindBoxBtn)

} // namespace Dusktide
