#pragma once

#include "engine/core/Math.h"
#include "engine/scene/Ease.h"
#include "framework/audio/AudioEnum.h"
#include "framework/audio/SoundGroupHelper.h"
#include "story/flowchart/Command.h"

// Time, pictures, subtitles and sounds. Times are seconds.

namespace Dusktide {

struct ControlGameTime final : Command { // the battle stands still
    bool IsGamePause = false;
    Routine Enter(Flowchart& flow) const override;
};
REFLECT_DERIVED(ControlGameTime, Command, IsGamePause)

struct ControlTimeSystem final : Command {
    float TimeScale = 1;
    Routine Enter(Flowchart& flow) const override;
};
REFLECT_DERIVED(ControlTimeSystem, Command, TimeScale)

struct FadeScreen final : Command {
    float Duration = 1, TargetAlpha = 1;
    bool WaitUntilFinished = true;
    Ease FadeTweenType = Ease::InOutQuad;
    Color FadeColor{0, 0, 0, 1};
    Routine Enter(Flowchart& flow) const override;
};
REFLECT_DERIVED(FadeScreen, Command, Duration, TargetAlpha, WaitUntilFinished, FadeTweenType, FadeColor)

struct PlayAudio final : Command {
    KorvaneFramework::Runtime::SoundModuleType SoundModuleType = KorvaneFramework::Runtime::SoundModuleType::Sound;
    KorvaneFramework::Runtime::AudioEnum AudioAsset = KorvaneFramework::Runtime::AudioEnum::None;
    float FadeInSeconds = 0;
    Routine Enter(Flowchart& flow) const override;
};
REFLECT_DERIVED(PlayAudio, Command, SoundModuleType, AudioAsset, FadeInSeconds)

struct ShowImage final : Command { // until the player taps, or until the next picture or the conversation's end
    std::string Image;             // none: only the last one goes
    bool WaitClick = true;
    Routine Enter(Flowchart& flow) const override;
};
REFLECT_DERIVED(ShowImage, Command, Image, WaitClick)

} // namespace Dusktide
