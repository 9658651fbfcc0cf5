/*
 * Leads to GrantSpeed in two ways: through the Free button while the free turn is unused, and
 * through the film offer afterwards. Init shows the buttons of one way and hides those of the
 * other.
 */
#include "levels/dialogs/SpeedDoubleAdDialog.h"

#include "battle/world/LevelAttempt.h"
#include "battle/world/TimeSystem.h"
#include "playerdata/save/PlayerSave.h"
#include "ui/RewardVideo.h"

namespace Dusktide {

namespace {

constexpr float QuarterHour = 900;
constexpr int SpeedOffer = 2;

void GrantSpeed() {
    // Added to what is left, so 300 remaining seconds become 1200.
    UserData::Instance().DoubleSpeedRemaining += QuarterHour;
    PlayerSave::SaveGame();
    if (LevelAttempt::Current().IsInLevel) TimeSystem::GameSpeed = 2;
}

} // namespace

bool SpeedDoubleAdDialog::CanBeOffered() { return AreFilmsShown() || !UserData::Instance().IsFirstUseSwitchGameSpeed; }

void SpeedDoubleAdDialog::Init(const std::any&) {
    const bool hadFreeUse = UserData::Instance().IsFirstUseSwitchGameSpeed;
    Refuse->Owner().SetActive(hadFreeUse);
    Play->Owner().SetActive(hadFreeUse);
    Free->Owner().SetActive(!hadFreeUse);
    SetOffer(SpeedOffer, &GrantSpeed);
    Free->Clicked.Add(this, [this] {
        // Set before GrantSpeed, because that saves the game and the save should find the free
        // turn used.
        UserData::Instance().IsFirstUseSwitchGameSpeed = true;
        GrantSpeed();
        Dispose();
    });
}

} // namespace Dusktide
