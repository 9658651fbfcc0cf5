/*
 * Gives all code one place to reach the running services through static pointers. Each pointer
 * starts as null, is set from outside this struct and is set back to null by Forget. The pointers
 * own nothing: Forget deletes no service, it only makes them unreachable. The classes are merely
 * declared here, so including this header stays cheap, but whoever calls a service must include
 * that service's own header.
 */
#pragma once

namespace KorvaneFramework::Runtime {
// Declarations are enough for pointers. They must stand in the namespace of the real class, or
// they would declare another, unrelated type.
class AdsComponent;
class AudioComponent;
class DebugComponent;
class DialogComponent;
class FontComponent;
class LocalizationComponent;
class MessageComponent;
class ObjectPoolComponent;
class SaveComponent;
class ServerComponent;
class SettingComponent;
class SplashComponent;
class ToastComponent;
} // namespace KorvaneFramework::Runtime

namespace Dusktide {
class CenterControlComponent;
class ConfigComponent;
class EffectComponent;
class HUDComponent;
class Main;
class GoalComponent;
class SpawnTipComponent;
} // namespace Dusktide

namespace KorvaneGame {

// Every service of the game under its name, from the first frame on.
struct Game {
    // Inline makes this one variable for the whole program, though many sources include the
    // header.
    static inline KorvaneFramework::Runtime::SettingComponent* Setting = nullptr;
    static inline KorvaneFramework::Runtime::LocalizationComponent* Localization = nullptr;
    static inline KorvaneFramework::Runtime::AdsComponent* Ads = nullptr;
    static inline KorvaneFramework::Runtime::ObjectPoolComponent* ObjectPool = nullptr;
    static inline KorvaneFramework::Runtime::DialogComponent* Dialog = nullptr;
    static inline KorvaneFramework::Runtime::SaveComponent* Save = nullptr;
    static inline KorvaneFramework::Runtime::AudioComponent* Audio = nullptr;
    static inline KorvaneFramework::Runtime::ServerComponent* Server = nullptr;
    static inline KorvaneFramework::Runtime::SplashComponent* Splash = nullptr;
    static inline KorvaneFramework::Runtime::ToastComponent* Toast = nullptr;
    static inline KorvaneFramework::Runtime::MessageComponent* Message = nullptr;
    static inline KorvaneFramework::Runtime::FontComponent* GameFont = nullptr;
    static inline KorvaneFramework::Runtime::DebugComponent* Debugger = nullptr;
    static inline Dusktide::CenterControlComponent* CenterControl = nullptr;
    static inline Dusktide::HUDComponent* HUD = nullptr;
    static inline Dusktide::Main* MainHUD = nullptr; // from the moment the player is in
    static inline Dusktide::ConfigComponent* Config = nullptr;
    static inline Dusktide::EffectComponent* Effect = nullptr;
    static inline Dusktide::GoalComponent* Goal = nullptr;
    static inline Dusktide::SpawnTipComponent* SpawnTip = nullptr;

    // For tests, when the services are gone: whoever asks for one must find none.
    static void Forget() {
        // Takes the pointers by reference, each with its own type, and the fold sets one after the
        // other to null. By value only copies would be cleared.
        const auto forget = [](auto*&... services) { ((services = nullptr), ...); };
        // A new service has to be added here too, or its pointer would still hold the old address
        // after Forget.
        forget(Setting, Localization, Ads, ObjectPool, Dialog, Save, Audio, Server, Splash, Toast, Message, GameFont,
               Debugger, CenterControl, HUD, MainHUD, Config, Effect, Goal, SpawnTip);
    }
};

} // namespace KorvaneGame

namespace Dusktide {
using KorvaneGame::Game;
}
