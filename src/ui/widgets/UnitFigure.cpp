/*
 * Turns a unit's look into a row of pictures and shows them in turn on the Image beside it.
 * ShowUnit settles the look, Play or Sit gathers the frames for it, and Begin takes them over and
 * draws at once; after that OnUpdate goes on by itself. Play and Sit read what ShowUnit has
 * stored, so it comes first.
 */
#include "ui/widgets/UnitFigure.h"

#include "battle/units/UnitData.h"
#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "playerdata/UserData.h"
#include "tables/ConfigComponent.h"
#include "tables/Constant.h"
#include "tables/sprites/SpriteSheetDatabase.h"
#include "tables/units/UnitDatabase.h"
#include "tables/units/UnitSkinDatabase.h"

namespace Dusktide {

namespace {

constexpr float DrawnPerUnit = 96; // of the pictures that were drawn for the interface

} // namespace

void UnitFigure::OnCreate() {
    // With -1 nothing is shown until somebody calls ShowUnit.
    if (UnitId != -1) ShowUnit(UnitId);
}

void UnitFigure::ShowUnit(int unitId) {
    UnitId = unitId;
    const UserData& player = UserData::Instance();
    const UnitSkinSpriteConfig* skin = unitId >= Constant::DefaultZombieUnitId
                                           ? player.GetZombieSkinSpriteConfig(unitId)
                                           : player.GetHumanSkinSpriteConfig(unitId);
    // The look of an earlier unit mustn't stay when this one has no skin.
    m_Look.clear();
    if (skin && !skin->SpriteSheetAnimator.empty())
        m_Look = skin->SpriteSheetAnimator[Random::Shared().Int(0, std::ssize(skin->SpriteSheetAnimator))];
    Play(UnitAnimType::Idle);
}

void UnitFigure::Play(UnitAnimType animation) {
    static const auto atlas = SpriteAtlas::Load("battle");
    const auto* animator = ConfigComponent::Get<SpriteSheetDatabase>()->FindAnimator(m_Look);
    const auto index = static_cast<size_t>(animation);
    std::vector<SpritePtr> frames;
    float rate = 1, perUnit = DrawnPerUnit;
    // A look without an animator, or an animation beyond its rows, falls back on the unit's single
    // picture.
    if (animator && index < animator->Animations.size()) {
        const auto& row = animator->Animations[index];
        for (const std::string& name : row.SpriteAnimationData->Sprites) frames.push_back(atlas->GetSprite(name));
        rate = static_cast<float>(row.Samples);
        perUnit = frames[0]->PixelsPerUnit;
    } else if (const UnitDataConfig* unit = ConfigComponent::Get<UnitDatabase>()->FindUnit(UnitId)) {
        frames.push_back(SpriteAtlas::Find(unit->Sprite));
    }
    Begin(std::move(frames), rate, perUnit);
}

void UnitFigure::Sit() {
    const SpritePtr first = SpriteAtlas::FindOptional("sit_" + m_Look + "_1");
    if (!first) return Play(UnitAnimType::Idle);
    Begin({first, SpriteAtlas::Find("sit_" + m_Look + "_2")}, 1.5f, DrawnPerUnit);
}

void UnitFigure::Begin(std::vector<SpritePtr> frames, float rate, float drawnPerUnit) {
    // Pictures that weren't found drop out here, so OnUpdate never meets an empty one.
    std::erase(frames, nullptr);
    m_Frames = std::move(frames);
    m_Rate = rate;
    // At 64 canvas units for a battlefield unit and 96 pixels drawn for it, a picture 96 wide
    // becomes 64 wide.
    m_Scale = PerUnit / drawnPerUnit;
    m_Time = Random::Shared().Float(0, 1); // a crowd doesn't breathe as one
    OnUpdate();
}

void UnitFigure::OnUpdate() {
    if (m_Frames.empty()) return;
    m_Time += Time::Delta();
    // With two frames at 1.5 a second, time 1 gives 1 % 2, the second, and time 1.4 gives 2 % 2,
    // the first again.
    const SpritePtr& frame = m_Frames[static_cast<size_t>(m_Time * m_Rate) % m_Frames.size()];
    auto& image = *Get<Image>();
    if (image.Sprite == frame) return;
    image.Sprite = frame;
    Owner().Rectangle->SizeDelta = frame->Size * m_Scale;
}

} // namespace Dusktide
