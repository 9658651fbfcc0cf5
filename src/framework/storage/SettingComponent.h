#pragma once

#include "engine/assets/Json.h"
#include "engine/core/Log.h"
#include "framework/core/KorvaneFrameworkComponent.h"

#include <string>
#include <string_view>

namespace KorvaneFramework::Runtime {

// How fast and how smoothly the game runs, and the player's settings.
class SettingComponent : public KorvaneFrameworkComponent {
public:
    int FrameRate() const { return m_FrameRate; }
    void SetFrameRate(int framesPerSecond);
    float GameSpeed() const { return m_GameSpeed; }
    void SetGameSpeed(float gameSpeed); // of everything that runs on game time; never below 0
    bool IsGamePaused() const { return m_GameSpeed <= 0; }
    bool IsNormalGameSpeed() const { return m_GameSpeed == 1; }
    void SetRunInBackground(bool runInBackground);
    void SetNeverSleep(bool neverSleep); // the screen stays on
    void SetSyncCount(int syncCount);    // refreshes of the screen a frame; 0: the frame rate decides
    void SetAntiAliasing(int samples);   // from the next start on

    void PauseGame();
    void ResumeGame(); // at the speed before the pause
    void ResetNormalGameSpeed() { SetGameSpeed(1); }

    // The settings. What isn't there reads as the default.
    bool HasSetting(std::string_view settingName) const;
    void RemoveSetting(std::string_view settingName);
    void RemoveAllSettings();
    bool GetBool(std::string_view settingName, bool defaultValue = false) const;
    int GetInt(std::string_view settingName, int defaultValue = 0) const;
    float GetFloat(std::string_view settingName, float defaultValue = 0) const;
    std::string GetString(std::string_view settingName, std::string_view defaultValue = "") const;
    void SetBool(std::string_view settingName, bool value);
    void SetInt(std::string_view settingName, int value);
    void SetFloat(std::string_view settingName, float value);
    void SetString(std::string_view settingName, std::string_view value);
    template <class T> T GetObject(std::string_view settingName, T defaultObj = {}) const {
        if (HasSetting(settingName))
            Engine::Guard(settingName, [&] {
                defaultObj = Engine::FromJson<T>(GetString(settingName), Engine::JsonOrigin::Outside);
            });
        return defaultObj;
    }
    template <class T> void SetObject(std::string_view settingName, const T& obj) { // any declared type
        SetString(settingName, Engine::ToJson(obj));
    }
    bool Save(); // until then changes are lost with the program; false when the disk refuses them

protected:
    void OnCreate() override;

private:
    REFLECT_FRIEND(SettingComponent);
    int m_FrameRate = 30;
    float m_GameSpeed = 1;
    float m_GameSpeedBeforePause = 1;
    bool m_RunInBackground = true;
    bool m_NeverSleep = true;
    int m_SyncCount = 0;
    int m_AntiAliasing = 4;
};
REFLECT_DERIVED(SettingComponent, KorvaneFrameworkComponent, m_FrameRate, m_GameSpeed, m_RunInBackground, m_NeverSleep,
                m_SyncCount, m_AntiAliasing)

} // namespace KorvaneFramework::Runtime
