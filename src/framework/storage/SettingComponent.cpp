/*
 * Holds the engine's running options and passes the player's settings on to the settings store.
 * Each option is kept in a member and copied to the engine by its setter, and creation sends all
 * of them once. A pause is no state of its own but a game speed of 0, with the earlier speed
 * remembered beside it. The named settings aren't cached here: each call goes to the store.
 */
#include "framework/storage/SettingComponent.h"

#include "engine/app/Application.h"
#include "engine/assets/SettingsStore.h"
#include "engine/core/Time.h"

#include <algorithm>

namespace KorvaneFramework::Runtime {

using Engine::Application;
namespace Store = Engine::SettingsStore;

void SettingComponent::OnCreate() {
    KorvaneFrameworkComponent::OnCreate();
    // The members hold the defaults or what reflection has put there. Until they go through the
    // setters, the engine doesn't know them.
    SetFrameRate(m_FrameRate);
    SetGameSpeed(m_GameSpeed);
    SetRunInBackground(m_RunInBackground);
    SetNeverSleep(m_NeverSleep);
    SetAntiAliasing(m_AntiAliasing);
    SetSyncCount(m_SyncCount);
}

void SettingComponent::SetFrameRate(int framesPerSecond) { Application::FrameRate = m_FrameRate = framesPerSecond; }
void SettingComponent::SetGameSpeed(float gameSpeed) {
    // Of the options only this one is limited: -1 becomes 0, which is a pause.
    m_GameSpeed = std::max(gameSpeed, 0.0f);
    Engine::Time::Scale = m_GameSpeed;
}
void SettingComponent::SetRunInBackground(bool runInBackground) {
    Application::RunsInBackground = m_RunInBackground = runInBackground;
}
void SettingComponent::SetNeverSleep(bool neverSleep) { Application::KeepsScreenOn = m_NeverSleep = neverSleep; }
void SettingComponent::SetSyncCount(int syncCount) { Application::VerticalSync = m_SyncCount = syncCount; }
void SettingComponent::SetAntiAliasing(int samples) { Application::Samples = m_AntiAliasing = samples; }

void SettingComponent::PauseGame() {
    // A second pause would otherwise remember 0 as the speed to return to. At speed 2, pausing
    // twice and resuming once gives 2 again.
    if (IsGamePaused()) return;
    m_GameSpeedBeforePause = m_GameSpeed;
    SetGameSpeed(0);
}
void SettingComponent::ResumeGame() {
    // Does nothing while the game runs, so a speed set during the pause ends it and stays. After a
    // speed of 0 that was set directly, it returns to the one before the last pause, or to 1 if
    // there was none.
    if (IsGamePaused()) SetGameSpeed(m_GameSpeedBeforePause);
}

bool SettingComponent::HasSetting(std::string_view settingName) const { return Store::Has(settingName); }
void SettingComponent::RemoveSetting(std::string_view settingName) { Store::Delete(settingName); }
void SettingComponent::RemoveAllSettings() { Store::DeleteAll(); }
bool SettingComponent::GetBool(std::string_view settingName, bool defaultValue) const {
    // Stored as a whole number by SetBool, so GetInt can read the same setting, and any number but
    // 0 is true.
    return Store::GetInt(settingName, defaultValue) != 0;
}
int SettingComponent::GetInt(std::string_view settingName, int defaultValue) const {
    return Store::GetInt(settingName, defaultValue);
}
float SettingComponent::GetFloat(std::string_view settingName, float defaultValue) const {
    return Store::GetFloat(settingName, defaultValue);
}
std::string SettingComponent::GetString(std::string_view settingName, std::string_view defaultValue) const {
    return Store::GetString(settingName, defaultValue);
}
void SettingComponent::SetBool(std::string_view settingName, bool value) { Store::SetInt(settingName, value); }
void SettingComponent::SetInt(std::string_view settingName, int value) { Store::SetInt(settingName, value); }
void SettingComponent::SetFloat(std::string_view settingName, float value) { Store::SetFloat(settingName, value); }
// SetObject also ends here, with JSON as the value, so an object and a text of the same name
// replace each other.
void SettingComponent::SetString(std::string_view settingName, std::string_view value) {
    Store::SetString(settingName, value);
}
bool SettingComponent::Save() { return Store::Save(); }

} // namespace KorvaneFramework::Runtime
