/*
 * Runs the settings dialog inside a nearly whole game and checks what the player hears and reads.
 * Sliders and mute toggles act on the audio component, whose volumes are compared as text. The
 * first test then throws the running game away, makes the store read the disk again and starts a
 * second game, which must have the same volumes. The second changes language and font under an
 * open dialog. PlayerFolder is made before the game in both, so it outlives it.
 */
#include "ui/settings/SettingDialog.h"

#include "engine/app/Application.h"
#include "engine/app/MainThread.h"
#include "engine/core/Format.h"
#include "engine/ui/TestCanvas.h"
#include "framework/PlayerFolder.h"
#include "framework/audio/AudioComponent.h"
#include "framework/core/MessageComponent.h"
#include "framework/localization/FontComponent.h"
#include "framework/localization/LocalizationComponent.h"
#include "framework/storage/SettingComponent.h"
#include "game/GameStart.h"
#include "tables/Game.h"

#include <gtest/gtest.h>

namespace Dusktide {
namespace {

using namespace KorvaneFramework::Runtime;
// The game from its start, without title and tables.
struct RunningGame : TestCanvas {
    RunningGame() {
        Top.Add<SettingComponent>();
        Top.Add<LocalizationComponent>();
        Top.Add<AudioComponent>();
        Top.Add<MessageComponent>();
        Top.Add<FontComponent>();
        Top.Add<KorvaneGame::GameStart>();
        Frames(1);
    }
    ~RunningGame() { Game::Forget(); }
    static void Frames(int count) {
        while (count-- > 0) {
            MainThread::WaitForExpected();
            Application::Frame(1.0f / 30, false);
        }
    }
    // The dialog arrives through the callback during the five frames; only then may the reference
    // be followed.
    SettingDialog& OpenSettings() {
        Ref<SettingDialog> opened;
        Dialog::OpenDialog<SettingDialog>(Top, {}, [&](SettingDialog& dialog) { opened = &dialog; });
        Frames(5);
        return *opened;
    }
    static std::string Volumes() {
        std::string all;
        for (const auto group : {SoundModuleType::Music, SoundModuleType::Sound, SoundModuleType::UISound})
            all += Format("{0:0.0} ", Game::Audio->Volume(group));
        return all;
    }
};

TEST(SettingDialog, SoundsAreAsThePlayerLeftThem) {
    const PlayerFolder player;
    {
        RunningGame game;
        SettingDialog& dialog = game.OpenSettings();
        EXPECT_EQ(dialog.Music->Value, 1);
        EXPECT_EQ(dialog.Sound->Value, 0.8f);
        EXPECT_EQ(game.Volumes(), "1.0 0.8 0.8 ");

        // Zero on the slider counts as muted, and unmuting goes back to the level before it, here
        // 1, since zero would leave the player in silence.
        dialog.Music->SetValue(0);
        EXPECT_TRUE(dialog.MusicMute->IsOn);
        dialog.MusicMute->SetOn(false); // whoever wants to hear it hears it
        EXPECT_EQ(game.Volumes(), "1.0 0.8 0.8 ");
        EXPECT_EQ(dialog.Music->Value, 1);
        dialog.Music->SetValue(0);
        dialog.Music->SetValue(0.5f);
        EXPECT_FALSE(dialog.MusicMute->IsOn);
        dialog.MusicMute->SetOn(true);
        EXPECT_EQ(game.Volumes(), "0.0 0.8 0.8 ");
        dialog.MusicMute->SetOn(false);
        // One toggle mutes both Sound and UISound; the music is back at the 0.5 it had before its
        // own mute.
        dialog.SoundMute->SetOn(true);
        EXPECT_EQ(game.Volumes(), "0.5 0.0 0.0 ");
        dialog.Dispose();
        // Set right before the game goes to the background, with no frame in between: going there
        // has to be enough to save it.
        game.OpenSettings().Music->SetValue(0.3f);
        Application::SetInBackground(true); // a window that is closed has no other frame
    }
    Application::SetInBackground(false);
    // The store is pointed at the other folder and asked once, so that coming back makes it read
    // the files anew; the answer itself doesn't matter.
    Files::SetDataFolder(player.Before); // forgets what isn't on the disk
    SettingsStore::Has("");
    Files::SetDataFolder(player.Path);
    RunningGame again;
    EXPECT_EQ(again.Volumes(), "0.3 0.0 0.0 ");
    SettingDialog& dialog = again.OpenSettings();
    EXPECT_TRUE(dialog.SoundMute->IsOn);
    // The level under the mute was kept over the restart too: 0.8 comes back, not zero.
    dialog.SoundMute->SetOn(false);
    EXPECT_EQ(again.Volumes(), "0.3 0.8 0.8 ");
}

TEST(SettingDialog, FollowsTheLanguageWhileItIsOpen) {
    const PlayerFolder player;
    RunningGame game;
    // Static, so it outlives the dialog and has to be cleared at the end.
    SettingDialog::OnlineVersion = "9.0.0";
    SettingDialog& dialog = game.OpenSettings();
    // The same Text is read before and after, so the dialog has to refill it in place without
    // being opened again.
    const Text& title = *dialog.Owner().Find<Text>("Dialog/Title/Text");
    EXPECT_EQ(title.Content + dialog.CurrentLanguageLabel->Content + dialog.CurrentGameFont->Content,
              "SettingsEnglishNormal");

    Game::Localization->ChangeLanguage(Language::ChineseSimplified);
    Game::GameFont->ChangeGameFont(GameFontStyle::Pixel);
    game.Frames(3);
    EXPECT_EQ(title.Content + dialog.CurrentLanguageLabel->Content + dialog.CurrentGameFont->Content,
              "设置简体中文像素");
    EXPECT_EQ(dialog.NewVersion->Owner().Find<Text>("Label")->Content, "新版本9.0.0已发布");
    Game::GameFont->SetGameFont(GameFontStyle::Normal);
    SettingDialog::OnlineVersion.clear();
}

} // namespace
} // namespace Dusktide
