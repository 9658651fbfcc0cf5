#pragma once

#include "engine/draw/Picture.h"

#include <cstdint>
#include <functional>
#include <string>

namespace KorvaneFramework::Runtime {

// The phone in the player's hand.
struct Device {
    static std::string GetIMEICode(); // tells this installation from others; made up, nothing of the phone is in it

    static void SetVibratorEnabled(bool enabled) { s_VibratorEnable = enabled; } // as the player likes it
    static bool GetVibratorEnabled() { return s_VibratorEnable; }
    static void Vibrate(int64_t milliseconds);
    static void Tap() { Vibrate(15); } // barely felt, as an answer to a finger

    // With people who aren't playing. False where the device knows no way to.
    struct Share {
        static bool ShareText(const std::string& text);
        static bool ShareImage(const Engine::Picture& picture);
        static void ShareScreenCapture(const std::string& body, std::function<void()> completeCallback = {});
    };

private:
    static inline bool s_VibratorEnable = true;
};

} // namespace KorvaneFramework::Runtime
