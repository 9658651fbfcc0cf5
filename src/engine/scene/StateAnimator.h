#pragma once

#include "engine/core/Signal.h"
#include "engine/scene/AnimationStates.h"
#include "engine/scene/Component.h"

#include <memory>

namespace Engine {

// A component whose operations an animation may call. Those beside the animator are asked.
class AnimationListener {
public:
    virtual ~AnimationListener() = default;
    virtual void OnAnimationEvent(std::string_view call, std::string_view with) = 0;
};

// Moves the objects below its own as its states say. One state is played at a time.
class StateAnimator : public Component {
public:
    std::shared_ptr<const AnimationStates> States;
    std::string DefaultState; // the state played whenever the object becomes active
    float Speed = 1;          // 0: the pose stands still where Play put it
    bool RealTime = false;

    // A state has run its course: it reached its end, or another one or the object's deactivation came first. Told once
    // for each Play, whatever happens, so that nobody waits for ever.
    Signal<const std::string&> Finished;

    void Play(const std::string& state, float at = 0);    // at once, from a fraction of its length
    const std::string& Playing() const { return m_Name; } // also when it stands still at its end

protected:
    void OnEnable() override;
    void OnUpdate() override;
    void OnDisable() override;

private:
    struct Channel; // a track that has found its target
    void Finish();
    void Pose();
    void RaiseEvents(float from, float to);

    std::string m_Name;
    const AnimationStates::State* m_State = nullptr;
    std::shared_ptr<const AnimationStates> m_Held; // keeps m_State alive when States is replaced
    std::vector<std::shared_ptr<Channel>> m_Channels;
    float m_Time = 0;
    float m_Told = -1; // up to where events were raised
    bool m_Running = false;
    int m_Plays = 0; // tells whether a listener has played something else
};
REFLECT_DERIVED(StateAnimator, Component, States, DefaultState, Speed, RealTime)

} // namespace Engine
