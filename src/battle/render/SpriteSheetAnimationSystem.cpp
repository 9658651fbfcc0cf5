/*
 * Sets up, switches and advances the animations of sprites. Setup writes straight into the world
 * and switches go through the command buffer, but both use SetAnimation. An update first deals
 * with the waiting requests, then moves picture frames and transform frames on, which are counted
 * apart from each other.
 */
#include "battle/render/SpriteSheetAnimationSystem.h"

#include "battle/render/ReadOnlySpriteData.h"
#include "battle/world/TimeSystem.h"
#include "engine/ecs/Step.h"
#include "framework/debug/Log.h"

#include <algorithm>

namespace EcsSpriteSheetRender {

using KorvaneFramework::Log;

namespace {

using Dusktide::ReadOnlySpriteData;

// Frames of one kind, which an animation may lack. Changes go to a world or to its command buffer.
template <class Index, class Changes>
void SetFrames(Changes& changes, Entity entity, const SpriteSheetAnimation& animation, int key, int frames) {
    // Without frames of this kind the index of the animation before must go, or it would keep
    // counting under its old key.
    if (frames > 0)
        changes.template Add<Index>(entity, {{animation.PlayOnStart, 0, key, 0, frames}});
    else
        changes.template Remove<Index>(entity);
}

template <class Changes>
void SetAnimation(Changes& changes, Entity entity, const SpriteSheetAnimator& animator, PlayAnim play) {
    // The index isn't checked here: Switch does that before it calls, while
    // AddSpriteSheetAnimatorComponent relies on a DefaultAnimationIndex in range.
    const SpriteSheetAnimation& animation = animator.Animations[static_cast<size_t>(play.AnimationIndex)];
    const auto& sprites = animation.SpriteAnimationData;
    const auto& moves = animation.TransformAnimationData;
    const int key = ReadOnlySpriteData::GetAnimationsKey(animator.Id, play.AnimationIndex);
    changes.Add(entity, SpriteSheetAnimatorData{animator.Id, play.AnimationIndex});
    changes.Add(entity, SpriteSheetAnimationData{animation.WrapMode, animation.Samples, play.PlaySpeed});
    SetFrames<SpriteIndex>(changes, entity, animation, key, sprites ? static_cast<int>(sprites->Sprites.size()) : 0);
    SetFrames<TransformIndex>(changes, entity, animation, key, moves ? static_cast<int>(moves->Position.size()) : 0);
}

void Advance(FrameIndex& index, const SpriteSheetAnimationData& animation, float dt) {
    if (!index.Play) return;
    // With 10 samples, speed 1 and a dt of 0.05 this adds half a frame, so Value moves on in every
    // second update.
    index.ElapsedFrames += animation.Speed * (dt * static_cast<float>(animation.Samples));
    index.Value = std::max(FloorToInt(index.ElapsedFrames), 0);
    if (index.Value < index.MaxValue) return;
    // The last frame is held for this update, in a loop too: with 4 frames, 4.2 elapsed shows
    // frame 3, and the loop counts from 0 in the next update without the 0.2.
    index.Value = std::max(index.MaxValue - 1, 0);
    if (animation.WrapMode == SpriteSheetWrapMode::Loop) index.ElapsedFrames = 0;
    // Once also stops the count. In a mode that is neither Loop nor Once it runs on, and the last
    // frame stays.
    if (animation.WrapMode == SpriteSheetWrapMode::Once) {
        index.ElapsedFrames = 0;
        index.Play = false;
    }
}

} // namespace

void SpriteSheetAnimationSystem::AddSpriteSheetAnimatorComponent(Engine::World& world, Entity entity,
                                                                 const SpriteSheetAnimator* animator) {
    if (!animator) return;
    SetAnimation(world, entity, *animator, {animator->DefaultAnimationIndex, 1});
    // The world has taken the index in by now, so the first picture can be given at once. An
    // animation without pictures has no SpriteIndex and gives none.
    if (const SpriteIndex* index = world.TryGet<SpriteIndex>(entity))
        world.Add(entity, ReadOnlySpriteData::SpriteSheetDataArray.TryGetValue(index->Key, 0));
}

void SpriteSheetAnimationSystem::OnUpdate() {
    for (const auto& [entity, request] : PlayAnimRequests.Entries()) Switch(entity, request);
    // Requests that couldn't be met go as well; they aren't tried again in the next frame.
    PlayAnimRequests.Clear();

    const float dt = Dusktide::TimeSystem::DeltaTime();
    ForEach(Without<DisableAnimation>,
            [=](SpriteIndex& index, const SpriteSheetAnimationData& animation) { Advance(index, animation, dt); });
    ForEach(Without<DisableAnimation>,
            [=](TransformIndex& index, const SpriteSheetAnimationData& animation) { Advance(index, animation, dt); });
}

void SpriteSheetAnimationSystem::Switch(Entity entity, PlayAnim request) {
    const SpriteSheetAnimatorData* current = TryGet<SpriteSheetAnimatorData>(entity);
    if (!current || !ReadOnlySpriteData::SpriteSheetDatabase) return;
    const auto& animators = ReadOnlySpriteData::SpriteSheetDatabase->SpriteSheetAnimators;
    const auto animator = static_cast<size_t>(current->AnimatorId),
               animation = static_cast<size_t>(request.AnimationIndex);
    if (animator < animators.size() && animation < animators[animator].Animations.size())
        return SetAnimation(Commands(), entity, animators[animator], request);

    // One warning for each animator is enough, or a request repeated in every frame would flood
    // the log.
    if (std::ranges::find(m_Faulty, current->AnimatorId) != m_Faulty.end()) return;
    m_Faulty.push_back(current->AnimatorId);
    Log::Warning("Animator {0} has no animation {1}; it goes on with the one that runs", current->AnimatorId,
                 request.AnimationIndex);
}

} // namespace EcsSpriteSheetRender

SYSTEM(EcsSpriteSheetRender::SpriteSheetAnimationSystem)
