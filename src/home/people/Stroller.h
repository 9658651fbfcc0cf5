#pragma once

#include "engine/ui/Image.h"
#include "ui/widgets/UnitFigure.h"

namespace Dusktide {

// Somebody at the home base. Now and then he takes a few steps, and says what he feels.
class Stroller final : public Component {
public:
    Ref<UnitFigure> Figure;
    Ref<Image> Emoji;
    Float2 Range{170, 50}; // how far he strolls from where he was put, in canvas units
    bool Sits = false;     // and looks at the fire, which burns at 0,0

    void Face(float x) const; // looks there

protected:
    void OnStart() override;

private:
    Routine Live();
    Routine WalkTo(Float2 place);
    Routine Feel();
    bool HasRoomAt(Float2 place) const;

    Float2 m_Place; // where he is, or goes
};
REFLECT_DERIVED(Stroller, Component, Figure, Emoji, Range, Sits)

} // namespace Dusktide
