#include "levels/scene/Props.h"

#include "engine/core/Time.h"
#include "engine/scene/Tween.h"
#include "tables/Constant.h"

namespace Dusktide {

void Props::OnEnable() {
    Owner().SetWorldPosition(OriginalPos);
    m_CurrentSpeed = Speed;
}

void Props::OnFixedUpdate() {
    Float3 at = Owner().WorldPosition();
    if (m_IsClaimed || at.Y < OriginalPos.Y) return;
    constexpr float inFront = -19;
    at += m_CurrentSpeed * Time::FixedStep;
    m_CurrentSpeed += Constant::Gravity * (2 * Time::FixedStep);
    Owner().SetWorldPosition({at.X, at.Y, inFront});
}

void Props::PopOutAt(Float3 position) {
    OriginalPos = position;
    OnEnable();
}

void Props::Claim() {
    if (std::exchange(m_IsClaimed, true)) return;
    Claimed.Raise();
    constexpr float seconds = 0.5f;
    TweenScale(Owner(), {2, 2, 2}, seconds);
    TweenLocalPosition(Owner(), Owner().LocalPosition + Float3{0, 2, 0}, seconds)
        .Then(TweenValue(this, 0, 1, 1, [](float) {}).OnComplete([this] { Owner().Destroy(); }));
}

} // namespace Dusktide
