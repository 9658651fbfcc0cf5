/*
 * Starts the game's services in a fixed order. The static pointers are filled first, because the
 * later steps reach settings, language, font and sound through them. Then the stored choices are
 * read, completed and applied, and at the end OnLauncher is called, so that what it launches finds
 * pointers and settings ready. Language and font are chosen in the same way: stored text, a test,
 * a fallback, and writing back.
 */
#include "game/Game.h"

#include "battle/effects/EffectComponent.h"
#include "framework/ads/AdsComponent.h"
#include "framework/audio/AudioComponent.h"
#include "framework/core/Game.h"
#include "framework/core/MessageComponent.h"
#include "framework/core/ObjectPoolComponent.h"
#include "framework/debug/Log.h"
#include "framework/device/Device.h"
#include "framework/localization/FontComponent.h"
#include "framework/localization/LocalizationComponent.h"
#include "framework/net/ServerComponent.h"
#include "framework/storage/SaveComponent.h"
#include "framework/storage/SettingComponent.h"
#include "game/CenterControlComponent.h"
#include "levels/GoalComponent.h"
#include "levels/touch/SpawnTipComponent.h"
#include "tables/ConfigComponent.h"
#include "ui/hud/HUDComponent.h"

#include <algorithm>

namespace KorvaneGame {

using namespace KorvaneFramework::Runtime;

namespace {

// T comes from the pointer's own type, so a new service needs just a field and a call. The full
// name is needed because KorvaneGame has a Game too.
template <class T> void Find(T*& service) { service = KorvaneFramework::Runtime::Game::GetFrameworkComponent<T>(); }

// What the player chose, as long as this version of the game has it; else what the game chooses, which is then written
// down.
template <class E, class Choose>
E ReadChoice(std::string_view setting, const Choose& choose, bool (*exists)(E) = [](E) { return true; }) {
    // A missing entry reads as Unspecified, and text that names no value of E is turned into it,
    // so both end in choose().
    E choice = Engine::ParseEnum<E>(Game::Setting->GetString(setting, "Unspecified")).value_or(E::Unspecified);
    if (choice == E::Unspecified || !exists(choice)) choice = choose();
    Game::Setting->SetString(setting, Engine::EnumName(choice));
    return choice;
}

} // namespace

void Game::OnStart() {
    InitBuiltinComponents();
    InitCustomComponents();
    InitLanguageSettings();
    InitGameFontSettings();
    // Comes after the language is set, as the dictionary depends on that choice.
    Localization->LoadLanguageDictionary();
    InitSettingConfig();
    KorvaneFramework::Runtime::Game::OnLauncher();
}

void Game::InitBuiltinComponents() {
    Find(Setting);
    Find(Localization);
    Find(Ads);
    Find(ObjectPool);
    Find(Save);
    Find(Audio);
    Find(Server);
    Find(Message);
    Find(GameFont);
}

void Game::InitCustomComponents() {
    Find(CenterControl);
    Find(HUD);
    Find(Config);
    Find(Effect);
    Find(Goal);
    Find(SpawnTip);
}

void Game::InitLanguageSettings() {
    const auto choose = [] {
        // Asked only if no usable choice is stored: with the flag on and the system's language
        // supported, that one is taken; in the other cases the default.
        const Language system = LocalizationComponent::SystemLanguage();
        const bool isSupported = std::ranges::count(Localization->SupportLanguages, system) > 0;
        return Localization->UseSystemLanguageForFirstLaunch && isSupported ? system
                                                                            : Localization->DefaultSupportLanguage;
    };
    const auto language = ReadChoice<Language>("Setting.Language", choose, Dusktide::ConfigComponent::HasLanguage);
    Localization->SetLanguage(language);
    KorvaneFramework::Log::Info("Init language settings complete, current language is '{0}'.",
                                Engine::EnumName(language));
    Localization->RegisterOnLanguageChangedCallback(
        Localization, [](Language changed) { Message->SendUIMessage("ChangeLanguage", changed); });
}

void Game::InitGameFontSettings() {
    const auto font = ReadChoice<GameFontStyle>("Setting.GameFont", [] { return GameFont->DefaultSupportFont; });
    GameFont->SetGameFont(font);
    KorvaneFramework::Log::Info("Init gameFont settings complete, current gameFont is '{0}'.", Engine::EnumName(font));
    GameFont->RegisterOnGameFontChangedCallback(
        GameFont, [](GameFontStyle changed) { Message->SendUIMessage("ChangeGameFont", changed); });
}

void Game::InitSettingConfig() {
    // Muting sets volume 0 and leaves the stored volume as it is, so it is there again afterwards.
    // Unmuted and with no volume stored, music gets 1 and both sound groups 0.8.
    const bool musicMuted = Setting->GetBool("Setting.MusicMuted"), soundMuted = Setting->GetBool("Setting.SoundMuted");
    Audio->SetVolume(SoundModuleType::Music, musicMuted ? 0 : Setting->GetFloat("Setting.MusicVolume", 1));
    for (const SoundModuleType group : {SoundModuleType::Sound, SoundModuleType::UISound})
        Audio->SetVolume(group, soundMuted ? 0 : Setting->GetFloat("Setting.SoundVolume", 0.8f));
    Device::SetVibratorEnabled(Setting->GetBool("Setting.Vibration", true));
}

} // namespace KorvaneGame
