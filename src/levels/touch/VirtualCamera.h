#pragma once

#include "engine/ui/RectTransform.h"

namespace Dusktide {

using namespace Engine;

// Where the main camera should be and how much it should show. It goes there smoothly. When several are active, the
// last one switched on decides.
class VirtualCamera final : public Component {
public:
    float OrthographicSize = 11; // taller screens than 9:16 see as much from side to side, and more above and below
    Ref<Object> Follow;          // unless set, it stands where its own object is
    bool IsConfined = true;      // sees nothing outside of the area
    Rect Confiner;
    Ref<RectTransform>
        Window; // the part of the screen that nothing covers, while there is one; its middle shows the aim

    void Snap();                      // jumps there in this frame
    Float2 Confine(Float2 aim) const; // the nearest that can be seen in the middle

protected:
    void OnEnable() override;
    void OnDisable() override;
    void OnLateUpdate() override;

private:
    Rect View() const; // what is seen, around where the camera stands

    bool m_Jumps = true;
};
REFLECT_DERIVED(VirtualCamera, Component, OrthographicSize, Follow, IsConfined)

} // namespace Dusktide
