#pragma once

#include "battle/units/UnitFactory.h"
#include "framework/core/KorvaneFrameworkComponent.h"
#include "playerdata/save/PlayerSave.h"

namespace Dusktide {

// From the start of the game to the first thing that the player can play. What the layers below need too is theirs.
class CenterControlComponent : public KorvaneFramework::Runtime::KorvaneFrameworkComponent,
                               public PlayerSave,
                               public UnitFactory {
public:
    void Launcher() override;
    static void LoadResource(); // once all tables are there, before the first battle
    void LoadMainMenu();

    // Lets a player in who was loaded; without one, the new player that there is.
    void Login(std::unique_ptr<UserData> player);
    void EnterGame(); // makes the main screen and the level map
    void PlayOpening();
    void NextFlowchart(); // where the player goes on: the prologue, the first level or home

protected:
    void OnFixedUpdate() override;
    void OnPause(bool inBackground) override;
    void OnFocus(bool hasFocus) override;

private:
    void CountEarnings(CurrencyType currency, const char* event); // for the quests of the day

    RoutineHandle m_TimeCheck;
};
REFLECT_DERIVED(CenterControlComponent, KorvaneFramework::Runtime::KorvaneFrameworkComponent)

} // namespace Dusktide
