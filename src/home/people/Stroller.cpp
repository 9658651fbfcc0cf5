#include "home/people/Stroller.h"

#include "battle/units/UnitData.h"
#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "engine/scene/Tween.h"
#include "tables/ConfigComponent.h"
#include "tables/VariableDatabase.h"
#include "tables/sprites/SpriteSheetDatabase.h"

namespace Dusktide {

void Stroller::OnStart() {
    Emoji->Owner().SetActive(false);
    Start(Live());
}

void Stroller::Face(float x) const {
    Figure->Owner().LocalScale.X = x > Owner().Rectangle->AnchoredPosition.X ? -1.0f : 1.0f;
}

Routine Stroller::Live() {
    Random& random = Random::Shared();
    const Float2 home = Owner().Rectangle->AnchoredPosition;
    if (Sits) Figure->Sit();
    Face(0);
    while (true) {
        co_await Seconds(random.Float(3, 12));
        if (Sits || random.Percent(40)) {
            const RoutineHandle feeling = Start(Feel());
            co_await Ended(feeling);
        } else {
            const Float2 to = home + Float2{random.Float(-Range.X, Range.X), random.Float(-Range.Y, Range.Y)};
            const RoutineHandle walk = Start(WalkTo(to));
            co_await Ended(walk);
        }
    }
}

Routine Stroller::WalkTo(Float2 place) {
    RectTransform& at = *Owner().Rectangle;
    Face(place.X);
    Figure->Play(UnitAnimType::Move);
    while (Distance(at.AnchoredPosition, place) > 1) {
        const float step = Figure->PerUnit * Time::Delta(); // as the feet go
        const Float2 way = place - at.AnchoredPosition;
        at.AnchoredPosition += way * std::min(step / Length(way), 1.0f);
        co_await NextFrame();
    }
    Figure->Play(UnitAnimType::Idle);
}

Routine Stroller::Feel() {
    static const auto atlas = SpriteAtlas::Load("battle");
    const auto& emojis = ConfigComponent::Get<VariableDatabase>()->IdleEmojis;
    const auto which = static_cast<size_t>(Random::Shared().Int(0, static_cast<int>(emojis.size())));
    Object& bubble = Emoji->Owner();
    Emoji->Sprite = atlas->GetSprite(SpriteSheetDatabase::EmojiSprite(emojis[which]));
    bubble.SetActive(true);
    bubble.LocalScale = {};
    TweenScale(bubble, {1, 1, 1}, 0.25f).SetEase(Ease::OutBack);
    co_await Seconds(2);
    bubble.SetActive(false);
}

} // namespace Dusktide
