#pragma once

#include "engine/reflect/Reflect.h"
#include "engine/scene/Routine.h"

#include <string>

namespace Dusktide {

using namespace Engine;

class Flowchart;

// One step of a conversation or guide. Its fields are what a .talk file writes behind its name:
//
//     > MoveCameraToPos position=-3,2,0 time=0.6
//
// The flowchart goes on when the routine has ended, however it ends.
struct Command {
    virtual ~Command() = default;
    virtual Routine Enter(Flowchart& flow) const = 0;
    virtual std::string* Spoken() { return nullptr; } // what it says, if anything; translations stand below it
};
REFLECT(Command)

} // namespace Dusktide
