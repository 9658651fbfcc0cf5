#include "levels/touch/SpawnTipComponent.h"

#include "engine/assets/Assets.h"
#include "engine/draw/Camera.h"
#include "engine/ui/Text.h"
#include "engine/ui/TweenUi.h"

namespace Dusktide {

void SpawnTipComponent::Show(Float2 screen, const std::string& text, Color color) {
    const Camera* camera = Camera::Main();
    if (!camera) return;
    const Float3 at = camera->ScreenToWorld(screen);
    // A finger that stays there asks in every frame.
    const bool isThere = m_Last.Tip.IsValid() && m_Last.Text == text && Distance(m_Last.At, at) < 1;
    if (isThere) return;
    m_Last = {Assets::Instantiate(TipTemplate, Owner()), text, at};
    m_Last.Tip.OnComplete(this, [=](const AssetHandle& tip) {
        Text* label = tip.Instance() ? tip.Instance()->GetInChildren<Text>() : nullptr;
        if (!label) return;
        label->Content = text;
        label->Color = color;
        Object& object = *tip.Instance();
        object.SetWorldPosition({at.X, at.Y, -10});
        const Float3 above = object.LocalPosition + Float3{0, 0.6f, 0};
        TweenLocalPosition(object, above, 0.4f);
        TweenAlpha(*label, 0, 0.2f).SetDelay(0.2f).OnComplete([tip] { tip.Release(); });
    });
}

} // namespace Dusktide
