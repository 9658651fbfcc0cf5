#pragma once

#include "engine/reflect/Reflect.h"
#include "engine/scene/Ease.h"

#include <string>
#include <string_view>
#include <vector>

namespace Engine {

// What a StateAnimator can play, read from an .anim file:
//
//     <Animation>
//       <State name="Open" seconds="0.5" next="Idle">
//         <Track object="Panel/Icon" scale="0:0 0.3:1.2:OutBack 0.5:1" color.w="0:0 0.2:1"/>
//         <Event at="0.3" call="PlaySound" with="UISound_Stamp"/>
//       </State>
//       <State name="Idle" seconds="2" loop="true"> … </State>
//     </Animation>
//
// A track names an object below the animator's (none: itself) and any of position, rotation (degrees), scale, active
// and the fields of its components, .x to .w for one number of several. Keys are time:value:ease; numbers glide to
// their key, everything else changes there.
struct AnimationStates {
    struct Key {
        float Time = 0;
        std::string Value;
        Engine::Ease Ease = Ease::Linear;
    };
    struct Track {
        std::string Object, Field;
        std::vector<Key> Keys; // by time
    };
    struct Event {
        float Time = 0;
        std::string Call, With;
    };
    struct State {
        std::string Name, Next; // Next: what follows the end by itself
        float Seconds = 0;
        bool Loop = false;
        std::vector<Track> Tracks;
        std::vector<Event> Events;
    };
    std::vector<State> All;

    const State* Find(std::string_view name) const;
    static AnimationStates Read(std::string_view markup); // throws what is wrong with it
};
REFLECT(AnimationStates)

} // namespace Engine
