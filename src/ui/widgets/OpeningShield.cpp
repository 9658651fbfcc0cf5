/*
 * Holds an opening callback back until the pictures under an object are there, then counts down
 * and removes the shield. Open tries at once; if something is still missing, OnUpdate tries again
 * each frame.
 */
#include "ui/widgets/OpeningShield.h"

#include "engine/core/Time.h"
#include "engine/ui/Image.h"
#include "engine/ui/Pictures.h"

namespace Dusktide {

void OpeningShield::Open(Object& opening, std::function<void()> open, float seconds) {
    opening.GetOrAdd<RectTransform>().IsAwaited = true;
    OpeningShield& shield = Cover(opening, seconds);
    shield.m_Open = std::move(open);
    shield.Bring();
}

void OpeningShield::Bring() {
    Object& opening = *Owner().Parent();
    Pictures shown;
    shown.Add(opening);
    if (!shown.Bring()) return;
    opening.Rectangle->IsAwaited = false;
    // m_Open is emptied before the callback runs, so it can't run twice, and OnUpdate turns to the
    // countdown.
    Guard("opening of " + opening.Name, std::exchange(m_Open, {}));
}

void OpeningShield::OnCreate() {
    Component::OnCreate();
    Owner().GetOrAdd<Image>().SetAlpha(0);
    Owner().Rectangle->Stretch();
}

void OpeningShield::OnUpdate() {
    if (m_Open) return Bring();
    m_Left -= Time::RealDelta();
    if (m_Left <= 0) Owner().Destroy();
}

} // namespace Dusktide
