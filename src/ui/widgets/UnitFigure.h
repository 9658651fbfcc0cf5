#pragma once

#include "engine/ui/Image.h"

namespace Dusktide {

using namespace Engine;

enum class UnitAnimType;

// A unit as it moves in battle, on any canvas. It stands on the middle of the image's lower edge and looks left.
class UnitFigure final : public Component {
public:
    int UnitId = -1;
    float PerUnit = 64; // its size: canvas units for one of the battlefield

    void ShowUnit(int unitId); // in the look that the player has given it
    void Play(UnitAnimType animation);
    void Sit(); // those that can't sit stand

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    void Begin(std::vector<SpritePtr> frames, float rate, float drawnPerUnit);

    std::string m_Look; // of those that it has, one by chance
    std::vector<SpritePtr> m_Frames;
    float m_Rate = 1, m_Scale = 1, m_Time = 0;
};
REFLECT_DERIVED(UnitFigure, Component, UnitId, PerUnit)

} // namespace Dusktide
