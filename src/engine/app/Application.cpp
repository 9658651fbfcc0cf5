/*
 * Runs one frame in a fixed order: clock, callbacks from other threads, input, scene, world, and
 * last drawing and screenshots. It also turns a switch to the background, or a long gap in the
 * device's clock, into pause and focus calls for the scene. The flags, the time last seen and the
 * waiting screenshots are shared by all these static methods.
 */
#include "engine/app/Application.h"

#include "engine/app/MainThread.h"
#include "engine/app/Screen.h"
#include "engine/core/Time.h"
#include "engine/draw/Device.h"
#include "engine/draw/Painter.h"
#include "engine/draw/WorldLayers.h"
#include "engine/scene/Object.h"
#include "engine/scene/SceneLoop.h"
#include "engine/scene/Tween.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/EventSystem.h"

namespace Engine {
namespace {

bool s_InBackground = false, s_HasQuit = false;
int64_t s_LastSeen = 0; // by the device's clock, while the game is in front
std::vector<std::filesystem::path> s_Screenshots;

} // namespace

void Application::Frame(float realSeconds, bool isSeen) {
    Time::Advance(realSeconds);
    MainThread::Run();
    EventSystem::Update();

    SceneLoop::Begin();
    SceneLoop::Tweens();
    SceneLoop::Routines();
    SceneLoop::Late();
    UpdateWorld.Raise(Time::Delta());

    // A waiting screenshot forces a drawing even when nobody sees the frame, because its pixels
    // are read back from the screen just below.
    if (isSeen || !s_Screenshots.empty()) Draw();
    for (const std::filesystem::path& file : std::exchange(s_Screenshots, {}))
        if (!SavePng(Device::Read(Screen::Pixels()), file))
            EngineLog::Error("The screenshot " + file.string() + " can't be written");
    SceneLoop::EndOfFrame();
}

void Application::Draw() {
    static Painter& painter = *new Painter; // the graphics card is gone before static objects are
    WorldLayers::DrawGround();
    Canvas::DrawOnGround(painter);
    WorldLayers::DrawSprites();
    Canvas::DrawAll(painter);
}

void Application::SetInBackground(bool inBackground) {
    // Telling the same state twice does nothing, so the scene gets one pause and one resume for
    // each real change.
    if (inBackground == std::exchange(s_InBackground, inBackground)) return;
    // Forgets the time last seen, so that NoticeSleep doesn't take the stay in the background for
    // sleep. Its next call only stores a new time.
    s_LastSeen = 0;
    if (inBackground) {
        EventSystem::LetGo();
        SceneLoop::Focus(false);
    }
    // The order mirrors itself: focus goes before the pause, and the pause ends before focus
    // returns.
    SceneLoop::Pause(inBackground);
    if (!inBackground) SceneLoop::Focus(true);
}
bool Application::IsInBackground() { return s_InBackground; }

void Application::NoticeSleep(int64_t utcTicks) {
    // Ticks of which a second has 10,000,000, so the limit is 100,000,000: a gap of 9 seconds
    // passes unnoticed, one of 10 counts as sleep.
    constexpr int64_t second = 10'000'000, longerThanAFrame = 10 * second;
    if (s_InBackground) return;
    const int64_t before = std::exchange(s_LastSeen, utcTicks);
    if (before == 0 || utcTicks - before < longerThanAFrame) return;
    SceneLoop::Focus(true);
    PlayerIsBack.Raise();
}

void Application::Quit() { s_HasQuit = true; }
bool Application::HasQuit() { return s_HasQuit; }

void Application::Close() {
    Object::Root().DestroyChildren();
    SceneLoop::EndOfFrame();
    AdvanceTweens(0, 0); // lets go of what they hold, while everything is still there to be told
}

void Application::SaveScreenshot(std::filesystem::path file) { s_Screenshots.push_back(std::move(file)); }

} // namespace Engine
