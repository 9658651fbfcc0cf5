#pragma once

#include "engine/reflect/Reflect.h"

#include <filesystem>
#include <optional>
#include <string>

namespace Engine {

enum class SystemLanguage {
    Afrikaans,
    Arabic,
    Basque,
    Belarusian,
    Bulgarian,
    Catalan,
    Chinese,
    Czech,
    Danish,
    Dutch,
    English,
    Estonian,
    Faroese,
    Finnish,
    French,
    German,
    Greek,
    Hebrew,
    Hungarian,
    Icelandic,
    Indonesian,
    Italian,
    Japanese,
    Korean,
    Latvian,
    Lithuanian,
    Norwegian,
    Polish,
    Portuguese,
    Romanian,
    Russian,
    SerboCroatian,
    Slovak,
    Slovenian,
    Spanish,
    Swedish,
    Thai,
    Turkish,
    Ukrainian,
    Vietnamese,
    ChineseSimplified,
    ChineseTraditional,
    Unknown
};
ENUM_NAMES(SystemLanguage, Afrikaans, Arabic, Basque, Belarusian, Bulgarian, Catalan, Chinese, Czech, Danish, Dutch,
           English, Estonian, Faroese, Finnish, French, German, Greek, Hebrew, Hungarian, Icelandic, Indonesian,
           Italian, Japanese, Korean, Latvian, Lithuanian, Norwegian, Polish, Portuguese, Romanian, Russian,
           SerboCroatian, Slovak, Slovenian, Spanish, Swedish, Thai, Turkish, Ukrainian, Vietnamese, ChineseSimplified,
           ChineseTraditional, Unknown)

enum class NetworkKind { None, MobileData, LocalNetwork };

// The device under the game. See Screen for its display.
struct Platform {
    static SystemLanguage Language();
    static void SetLanguage(SystemLanguage language); // in place of what the device says
    static std::string DeviceModel();
    static std::string OperatingSystem();
    static NetworkKind Network();
    static std::optional<float> BatteryLevel(); // 0 to 1; nothing without a battery

    static bool CanVibrate();
    static void Vibrate(float seconds); // where something can

    // Hands a text, or a PNG file with it, to whatever program the player chooses. False where there is no way.
    static bool Share(const std::string& text, const std::filesystem::path& picture = {});

    // In the system's browser; http and https only. False when it isn't opened.
    static bool OpenLink(const std::string& address);
    static inline bool (*LinkOpener)(const std::string& address) = nullptr; // none: links are only logged
};

} // namespace Engine
