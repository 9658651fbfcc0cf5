/*
 * Describes steps of a conversation as plain data: whom the camera follows, where it goes, how
 * large it sees and what is switched on or off. ReadRecord creates such a command, finds its
 * fields through the REFLECT_DERIVED lists and fills in what the .talk line gives; a field left
 * out keeps the default written here. Flowchart::Run then calls Enter and waits for its routine.
 * Enter is const because the commands belong to a Talk that is shared and stays as it was read.
 */
#pragma once

#include "engine/core/Math.h"
#include "story/flowchart/Command.h"

// What the player sees of the field or the map while others talk. Times are seconds.

namespace Dusktide {

struct CameraFollowTarget final : Command {
    std::string Target; // an object of the level's scene, as in SceneObjectPath
    float Time = 0;
    bool WaitUntilFinished = true;
    Routine Enter(Flowchart& flow) const override;
};
// A .talk line can set a field only if it is listed here: ReadRecord throws on a name that it
// can't find.
REFLECT_DERIVED(CameraFollowTarget, Command, Target, Time, WaitUntilFinished)

struct CameraFollowEntityTarget final : Command {
    // A name with spaces needs quotes in the .talk line, or SplitWords parts it.
    std::string TargetEntity; // an EntityVariable
    float Time = 0;
    bool WaitUntilFinished = true;
    Routine Enter(Flowchart& flow) const override;
};
REFLECT_DERIVED(CameraFollowEntityTarget, Command, TargetEntity, Time, WaitUntilFinished)

struct MoveCameraTo final : Command {
    std::string Target;
    float Time = 0;
    bool WaitUntilFinished = true;
    Routine Enter(Flowchart& flow) const override;
};
REFLECT_DERIVED(MoveCameraTo, Command, Target, Time, WaitUntilFinished)

struct MoveCameraToPos final : Command {
    Float3 Position;
    float Time = 0;
    bool WaitUntilFinished = true;
    Routine Enter(Flowchart& flow) const override;
};
REFLECT_DERIVED(MoveCameraToPos, Command, Position, Time, WaitUntilFinished)

struct SetCameraOrthographicSize final : Command {
    float FinallySize = 0;
    Routine Enter(Flowchart& flow) const override;
};
REFLECT_DERIVED(SetCameraOrthographicSize, Command, FinallySize)

struct SetControlCameraEnable final : Command { // the player can touch the field
    bool Enable = true;
    Routine Enter(Flowchart& flow) const override;
};
REFLECT_DERIVED(SetControlCameraEnable, Command, Enable)

struct SetCameraConfinerEnable final : Command { // the camera stays within the map
    bool Enable = true;
    Routine Enter(Flowchart& flow) const override;
};
REFLECT_DERIVED(SetCameraConfinerEnable, Command, Enable)

struct SetMainCameraActive final : Command {
    bool Active = true;
    Routine Enter(Flowchart& flow) const override;
};
REFLECT_DERIVED(SetMainCameraActive, Command, Active)

struct SetMovieCameraActive final : Command {
    bool Active = true;
    float CustomCameraOrthographicSize = 20;
    bool UseCurrentCameraOrthographicSize = false;
    Routine Enter(Flowchart& flow) const override;
};
REFLECT_DERIVED(SetMovieCameraActive, Command, Active, CustomCameraOrthographicSize, UseCurrentCameraOrthographicSize)

} // namespace Dusktide
