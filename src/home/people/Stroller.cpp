/*
 * Brings a figure at the home base to life. OnStart starts Live, an endless loop that waits a few
 * seconds and then runs either WalkTo or Feel to its end, so the two never overlap. HasRoomAt
 * checks a destination against building names, the fire and the other strollers. They keep clear
 * of each other through m_Place, which each sets before moving.
 */
#include "home/people/Stroller.h"

#include "battle/units/UnitData.h"
#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "engine/scene/Tween.h"
#include "home/MotherBaseBuilding.h"
#include "tables/ConfigComponent.h"
#include "tables/VariableDatabase.h"
#include "tables/sprites/SpriteSheetDatabase.h"

namespace Dusktide {

constexpr Float2 Fire{0, 0};

void Stroller::OnStart() {
    m_Place = Owner().Rectangle->AnchoredPosition;
    Emoji->Owner().SetActive(false);
    Start(Live());
}

void Stroller::Face(float x) const {
    // The picture looks left at scale 1, so it is mirrored to look right.
    Figure->Owner().LocalScale.X = x > Owner().Rectangle->AnchoredPosition.X ? -1.0f : 1.0f;
}

Routine Stroller::Live() {
    Random& random = Random::Shared();
    const Float2 home = Owner().Rectangle->AnchoredPosition;
    if (Sits) Figure->Sit();
    Face(Fire.X);
    while (true) {
        co_await Seconds(random.Float(3, 12));
        // Measured from the starting place, not the present one, so he never drifts further away
        // than Range.
        const Float2 to = home + Float2{random.Float(-Range.X, Range.X), random.Float(-Range.Y, Range.Y)};
        // Sitters never walk, and a place that is taken turns the walk into a feeling.
        if (Sits || random.Percent(40) || !HasRoomAt(to)) {
            const RoutineHandle feeling = Start(Feel());
            co_await Ended(feeling);
        } else {
            // Claimed before the first step, so others already avoid the place he is heading for.
            m_Place = to;
            const RoutineHandle walk = Start(WalkTo(to));
            co_await Ended(walk);
        }
    }
}

// Nobody stands inside somebody else or the fire, nor hides him while he speaks, nor the name of a building.
bool Stroller::HasRoomAt(Float2 place) const {
    constexpr Float2 room{120, 60};
    constexpr float halfWidth = 50, height = 130;
    const Object& yard = *Owner().Parent();
    for (const MotherBaseBuilding* building : yard.GetAllInChildren<MotherBaseBuilding>()) {
        const Object& name = *building->Plate->Owner().Parent();
        const Float2 size = name.Rectangle->Size();
        // The top of the name as seen from the place, in the yard's own units.
        const Float2 top = (name.WorldPosition() - yard.WorldPosition()).Xy() * (1 / yard.LocalScale.X) - place;
        // Blocked when figure and name overlap: a name 100 wide and 40 high with its top at 60,
        // 120 fails, as 60 < 50 + 50 and 120 - 40 < 130.
        if (std::abs(top.X) < size.X / 2 + halfWidth && top.Y > 0 && top.Y - size.Y < height) return false;
    }
    const auto isAt = [&](Float2 other) {
        // Both distances must be short: 100 across and 50 up is too close, 100 and 60 is not.
        return std::abs(other.X - place.X) < room.X && std::abs(other.Y - place.Y) < room.Y;
    };
    return !isAt(Fire) && std::ranges::none_of(yard.GetAllInChildren<Stroller>(), [&](const Stroller* other) {
        return other != this && isAt(other->m_Place);
    });
}

Routine Stroller::WalkTo(Float2 place) {
    RectTransform& at = *Owner().Rectangle;
    Face(place.X);
    Figure->Play(UnitAnimType::Move);
    while (Distance(at.AnchoredPosition, place) > 1) {
        const float step = Figure->PerUnit * Time::Delta(); // as the feet go
        const Float2 way = place - at.AnchoredPosition;
        // The last step is cut to land on the place: 5 to go with a step of 8 gives a factor of 1.
        // The loop's condition keeps the length above 1, so it never divides by zero.
        at.AnchoredPosition += way * std::min(step / Length(way), 1.0f);
        co_await NextFrame();
    }
    Figure->Play(UnitAnimType::Idle);
}

Routine Stroller::Feel() {
    // Static, so the atlas is loaded once for all strollers.
    static const auto atlas = SpriteAtlas::Load("battle");
    const auto& emojis = ConfigComponent::Get<VariableDatabase>()->IdleEmojis;
    const auto which = static_cast<size_t>(Random::Shared().Int(0, static_cast<int>(emojis.size())));
    Object& bubble = Emoji->Owner();
    Emoji->Sprite = atlas->GetSprite(SpriteSheetDatabase::EmojiSprite(emojis[which]));
    bubble.SetActive(true);
    // Shrunk to nothing first, for the tween to grow it from there.
    bubble.LocalScale = {};
    TweenScale(bubble, {1, 1, 1}, 0.25f).SetEase(Ease::OutBack);
    co_await Seconds(2);
    bubble.SetActive(false);
}

} // namespace Dusktide
