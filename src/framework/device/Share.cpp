/*
 * Hands text, a picture or a screenshot to the platform's share function. Pictures travel as PNG
 * files in the data folder, and a new one overwrites or replaces the last.
 */
#include "engine/app/Application.h"
#include "engine/app/Platform.h"
#include "engine/assets/Files.h"
#include "framework/debug/Log.h"
#include "framework/device/Device.h"
#include "framework/utility/Coroutine.h"

namespace KorvaneFramework::Runtime {

bool Device::Share::ShareText(const std::string& text) { return Engine::Platform::Share(text); }

bool Device::Share::ShareImage(const Engine::Picture& picture) {
    const auto file = Engine::Files::DataFolder() / "ShareImage.png";
    return Engine::SavePng(picture, file) && Engine::Platform::Share("", file);
}

void Device::Share::ShareScreenCapture(const std::string& body, std::function<void()> completeCallback) {
    const auto file = Engine::Files::DataFolder() / "ScreensShot.png";
    std::error_code error;
    // A leftover file would pass the check in the next frame and be shared in place of a capture
    // that failed. With the error code, a failed removal doesn't throw.
    std::filesystem::remove(file, error); // of an earlier time
    Engine::Application::SaveScreenshot(file);
    Utility::Coroutine::Run(Utility::Coroutine::NextFrameMethod([=, then = std::move(completeCallback)] {
        if (std::filesystem::exists(file))
            Engine::Platform::Share(body, file);
        else
            Log::Error("截屏不存在");
        // Runs after a missing capture too, so it doesn't tell that anything was shared.
        if (then) then();
    }));
}

} // namespace KorvaneFramework::Runtime
