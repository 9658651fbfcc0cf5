/*
 * Brings the game up in one pass: logging, services, language, font, dictionary, volumes, and last
 * the launch of the framework. The Init methods keep nothing themselves; they fill the static
 * pointers of Game, and from there the later steps take Setting, Localization, GameFont or Audio.
 * So both rounds of Find must come before the rest, and OnLauncher after everything that a
 * launched service may want to read.
 */
#include "game/GameStart.h"

#include "battle/effects/EffectComponent.h"
#include "framework/ads/AdsComponent.h"
#include "framework/audio/AudioComponent.h"
#include "framework/build/BuildConfiguration.h"
#include "framework/core/Game.h"
#include "framework/core/MessageComponent.h"
#include "framework/core/ObjectPoolComponent.h"
#include "framework/debug/DebugComponent.h"
#include "framework/debug/Log.h"
#include "framework/device/Device.h"
#include "framework/localization/FontComponent.h"
#include "framework/localization/LocalizationComponent.h"
#include "framework/net/ServerComponent.h"
#include "framework/storage/SaveComponent.h"
#include "framework/storage/SettingComponent.h"
#include "framework/ui/DialogComponent.h"
#include "framework/ui/SplashComponent.h"
#include "framework/ui/ToastComponent.h"
#include "game/CenterControlComponent.h"
#include "levels/GoalComponent.h"
#include "levels/touch/SpawnTipComponent.h"
#include "playerdata/save/UserLoginData.h"
#include "tables/ConfigComponent.h"
#include "tables/Game.h"
#include "ui/hud/HUDComponent.h"
#include "ui/settings/SettingDialog.h"

#include <algorithm>

namespace KorvaneGame {

using namespace KorvaneFramework::Runtime;

namespace {

// The type of the pointer picks the service, so a pointer cannot be filled with the wrong
// component.
template <class T> void Find(T*& service) { service = KorvaneFramework::Runtime::Game::GetFrameworkComponent<T>(); }

// What the player chose, as long as this version of the game has it; else what the game chooses, which is then written
// down.
template <class E, class Choose> E ReadChoice(
    std::string_view setting, const Choose& choose, bool (*exists)(E) = [](E) { return true; }) {
    // The choice is stored as a name, not a number, so the values of E may be reordered; a name
    // that E no longer has is read as Unspecified.
    E choice = Engine::ParseEnum<E>(Game::Setting->GetString(setting, "Unspecified")).value_or(E::Unspecified);
    // The test is asked only about a specified value. By default it accepts every one, as for
    // fonts; a stored language that HasLanguage refuses is replaced by what choose() gives.
    if (choice == E::Unspecified || !exists(choice)) choice = choose();
    Game::Setting->SetString(setting, Engine::EnumName(choice));
    return choice;
}

} // namespace

void GameStart::OnStart() {
    // The filter is set before this method switches logging on, so that the lines written from
    // here on pass through it.
    Engine::EngineLog::SetFilter(Dusktide::UserLoginData::WithoutIds);
    Engine::EngineLog::SetEnabled(BuildConfiguration::Instance().ShowLog);
    InitBuiltinComponents();
    InitCustomComponents();
    InitLanguageSettings();
    InitGameFontSettings();
    // Needs the language chosen above.
    Game::Localization->LoadLanguageDictionary();
    InitSettingConfig();
    KorvaneFramework::Runtime::Game::OnLauncher();
}

void GameStart::InitBuiltinComponents() {
    Find(Game::Setting);
    Find(Game::Localization);
    Find(Game::Ads);
    Find(Game::ObjectPool);
    Find(Game::Dialog);
    Find(Game::Save);
    Find(Game::Audio);
    Find(Game::Server);
    Find(Game::Splash);
    Find(Game::Toast);
    Find(Game::Message);
    Find(Game::GameFont);
    Find(Game::Debugger);
}

void GameStart::InitCustomComponents() {
    Find(Game::CenterControl);
    Find(Game::HUD);
    Find(Game::Config);
    Find(Game::Effect);
    Find(Game::Goal);
    Find(Game::SpawnTip);
}

void GameStart::InitLanguageSettings() {
    // A system language outside the supported list gives the default even with the flag on, and so
    // does a supported one with the flag off.
    const auto choose = [] {
        const Language system = LocalizationComponent::SystemLanguage();
        const bool isSupported = std::ranges::count(Game::Localization->SupportLanguages, system) > 0;
        return Game::Localization->UseSystemLanguageForFirstLaunch && isSupported
                   ? system
                   : Game::Localization->DefaultSupportLanguage;
    };
    const auto language = ReadChoice<Language>("Setting.Language", choose, Dusktide::ConfigComponent::HasLanguage);
    Game::Localization->SetLanguage(language);
    KorvaneFramework::Log::Info("Init language settings complete, current language is '{0}'.",
                                Engine::EnumName(language));
    // A later change is passed on as a UI message, so whoever changes the language need not know
    // the texts on screen.
    Game::Localization->RegisterOnLanguageChangedCallback(
        Game::Localization, [](Language changed) { Game::Message->SendUIMessage("ChangeLanguage", changed); });
}

void GameStart::InitGameFontSettings() {
    const auto font = ReadChoice<GameFontStyle>("Setting.GameFont", [] { return Game::GameFont->DefaultSupportFont; });
    Game::GameFont->SetGameFont(font);
    KorvaneFramework::Log::Info("Init gameFont settings complete, current gameFont is '{0}'.", Engine::EnumName(font));
    Game::GameFont->RegisterOnGameFontChangedCallback(
        Game::GameFont, [](GameFontStyle changed) { Game::Message->SendUIMessage("ChangeGameFont", changed); });
}

void GameStart::InitSettingConfig() {
    using Dusktide::SettingDialog;
    // A muted group gets 0 without its stored volume being touched. The two branches are int and
    // float, which makes the result float.
    const auto volume = [](const char* muted, const char* setting, float normal) {
        return Game::Setting->GetBool(muted) ? 0 : Game::Setting->GetFloat(setting, normal);
    };
    // Read once, since Sound and UISound share one volume and one mute switch.
    const float sound = volume("Setting.SoundMuted", "Setting.SoundVolume", SettingDialog::DefaultSound);
    Game::Audio->SetVolume(SoundModuleType::Music,
                           volume("Setting.MusicMuted", "Setting.MusicVolume", SettingDialog::DefaultMusic));
    for (const SoundModuleType group : {SoundModuleType::Sound, SoundModuleType::UISound})
        Game::Audio->SetVolume(group, sound);
    Device::SetVibratorEnabled(Game::Setting->GetBool("Setting.Vibration", true));
}

} // namespace KorvaneGame
