/*
 * Shows the build's version and closes on a tap on the background or on Submit, which shows a tip
 * first. Opening and disposing each play their own sound of a wooden board.
 */
#include "ui/settings/FeedbackDialog.h"

#include "engine/core/Format.h"
#include "framework/audio/AudioComponent.h"
#include "framework/build/BuildConfiguration.h"
#include "tables/Game.h"
#include "tables/Words.h"
#include "ui/TipDialog.h"

namespace Dusktide {

using namespace KorvaneFramework::Runtime;

constexpr const char* VersionKey = "[FeedbackDialog.b167f70291f0b54da35495abe6551ddc]";
constexpr const char* WellSaidKey = "[FeedbackDialog.fca183c97502c0f94b2c574e4d73f70b]";

void FeedbackDialog::Init(const std::any& userData) {
    Dialog::Init(userData);
    // The translated text has a slot that Format fills with the version code.
    Version->Content = Format(Words(VersionKey), BuildConfiguration::Instance().VersionCode());
    Owner().Find<Button>("CloseBackground")->Clicked.Add(this, [this] { Dispose(); });
    Submit->Clicked.Add(this, [this] {
        TipDialog::Show(TipType::Tip, Words(WellSaidKey));
        Dispose();
    });
}

void FeedbackDialog::OnOpen() {
    Dialog::OnOpen();
    FadeIn();
    Game::Audio->PlayUISound(AudioEnum::UISound_PickUpWoodBoard);
}

// The sound hangs on disposal and not on a button, so both ways of closing play it.
void FeedbackDialog::OnDispose() {
    Dialog::OnDispose();
    Game::Audio->PlayUISound(AudioEnum::UISound_PutDownWoodBoard);
}

} // namespace Dusktide
