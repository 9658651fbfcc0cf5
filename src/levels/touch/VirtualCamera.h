#pragma once

#include "engine/scene/Component.h"

namespace Dusktide {

using namespace Engine;

// Where the main camera should be and how much it should show. It goes there smoothly. When several are active, the
// last one switched on decides.
class VirtualCamera final : public Component {
public:
    float OrthographicSize = 11;
    Ref<Object> Follow;     // unless set, it stands where its own object is
    bool IsConfined = true; // sees nothing outside of the area
    Rect Confiner;

    void Snap(); // jumps there in this frame

protected:
    void OnEnable() override;
    void OnDisable() override;
    void OnLateUpdate() override;

private:
    Float2 Confine(Float2 at, Float2 halfView) const;

    bool m_Jumps = true;
};
REFLECT_DERIVED(VirtualCamera, Component, OrthographicSize, Follow, IsConfined)

} // namespace Dusktide
