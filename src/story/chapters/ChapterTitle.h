#pragma once

#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Text.h"

namespace Dusktide {

using namespace Engine;

// "Chapter 2, The Valley", typed over the whole screen. It goes by itself.
class ChapterTitle final : public Component {
public:
    Ref<Text> Label;

    // From the moment it is asked for until it is gone: whoever wants to say something waits.
    struct Turn {
        Turn() { ++s_Turns; }
        ~Turn() { --s_Turns; }
        Turn(const Turn&) = delete;
        Turn& operator=(const Turn&) = delete;
    };
    static bool IsTurnTaken() { return s_Turns > 0; }

    void Show(int index, const std::string& name);

private:
    static inline int s_Turns = 0;
};
REFLECT_DERIVED(ChapterTitle, Component, Label)

} // namespace Dusktide
