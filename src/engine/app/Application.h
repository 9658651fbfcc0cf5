#pragma once

#include "engine/core/Signal.h"

#include <filesystem>

namespace Engine {

// The running game. A window or a script drives it, frame by frame.
class Application {
public:
    // Changes take effect with the next frame, those of Samples with the next window.
    static inline int FrameRate = 30;
    static inline int VerticalSync = 0;     // so many refreshes of the screen a frame; 0: FrameRate decides
    static inline int Samples = 4;          // of anti-aliasing
    static inline bool IsLandscape = false; // the window lies on its side
    static inline bool RunsInBackground = true;
    static inline bool KeepsScreenOn = true;

    static inline Signal<float> UpdateWorld; // by so many game seconds; after all scene objects, before drawing

    static void Frame(float realSeconds, bool isSeen = true); // what nobody sees isn't drawn
    static void Draw();                                       // once more, while time stands still

    static void SetInBackground(bool inBackground); // tells the scene: pause and focus
    static bool IsInBackground();
    static void NoticeSleep(int64_t utcTicks); // between frames: when a laptop is shut, only its clock tells afterwards
    static inline Signal<> PlayerIsBack;       // to a phone's game that nobody could see, or to a laptop that slept

    static void Quit(); // at the end of the frame
    static bool HasQuit();
    static void Close(); // destroys the scene, so that everything in it can put its things away

    static void SaveScreenshot(std::filesystem::path file); // of this frame; it's there in the next
};

} // namespace Engine
