#include "battle/bosses/Boss.h"
#include "battle/combat/Dead.h"
#include "battle/combat/NeedHpBar.h"
#include "battle/render/ReadOnlySpriteData.h"
#include "battle/units/UnitData.h"
#include "engine/ecs/Linked.h"
#include "engine/ecs/Step.h"
#include "engine/ecs/Transform.h"

namespace Dusktide {
namespace {

// Over the whole crowd, and each one's filling so close to its frame that no other bar comes between them.
constexpr Float3 InFront{0, 0, -3}, OnFrame{0, 0, -0.0002f};

float Ratio(const HPData& hp) { return hp.Hp.CurrentValue / hp.Hp.OriginalValue; }

void CreateHpBar(Entity unit, Float3 headPos, float scale) {
    constexpr Float3 above{0, 0.15f, 0};
    const Entity bar = Commands().Create(HpBarData{unit}, Translation{headPos + above + InFront}, Scale{{scale, 1, 1}},
                                         LocalToWorld{}, Parent{unit}, LocalToParent{},
                                         ReadOnlySpriteData::HPBarSpriteUvScaleData, SpriteColor{}, SpriteMatrix{});
    const float inMiddle = (ReadOnlySpriteData::HPBarSpriteUvScaleData.QuadScale.Y -
                            ReadOnlySpriteData::HPBarFillSpriteUvScaleData.QuadScale.Y) /
                           2;
    const Entity fill = Commands().Create(
        HpBarFillData{unit}, Translation{Float3{0, inMiddle, 0} + OnFrame}, LocalToWorld{}, Parent{bar},
        LocalToParent{}, ReadOnlySpriteData::HPBarFillSpriteUvScaleData, SpriteColor{}, SpriteMatrix{});
    Commands().Add(bar, Buffer<LinkedEntity>{{bar}, {fill}});
    Commands().Add(unit, LinkHpBar{bar});
}

} // namespace

// Shows a bar over the head of everyone who has lost half of their hit points. It comes after all that turns units, or
// their bars would be mirrored for one picture.
class HpBarSystem final : public System {
    void OnUpdate() override;
};

void HpBarSystem::OnUpdate() {
    constexpr float half = 0.5f;
    ForEach(Without<LinkHpBar, Dead>,
            [](Entity unit, const NeedHpBar& need) { CreateHpBar(unit, need.HeadPos, need.Scale); });
    ForEach(WithAny<HumanData, ZombieData>, Without<NeedHpBar, Dead, Hero>, // theirs is on the screen
            [](Entity unit, const HPData& hp, const BoneData& bones) {
                constexpr float narrow = 0.7f; // or neighbours' bars would cross
                const bool hasJustFallen = hp.Hp.CurrentValue <= 0;
                if (Ratio(hp) <= half && !hasJustFallen && !Has<LinkHpBar>(unit))
                    CreateHpBar(unit, bones.HeadPos, narrow);
            });
    ForEach(WithAny<HumanData, ZombieData>, Without<NeedHpBar>,
            [](Entity unit, const HPData& hp, const LinkHpBar& bar) {
                if (!(Ratio(hp) > half)) return;
                Commands().Remove<LinkHpBar>(unit);
                DestroyCommands().Destroy(bar.Entity);
            });

    ForEach([](SpriteUv& sprite, Translation& at, const HpBarFillData& fill) {
        const HPData* hp = TryGet<HPData>(fill.UnitEntity);
        if (!hp) return;
        const float ratio = std::max(0.0f, std::min(1.0f, Ratio(*hp)));
        const float width = ReadOnlySpriteData::HPBarFillSpriteUvScaleData.QuadScale.X;
        sprite.QuadScale.X = width * ratio;
        at.Value.X = -width * (1 - ratio) / 2; // it shrinks to the left
    });
    ForEach([](Entity bar, Scale& scale, const HpBarData& data) {
        if (!Has<Translation>(data.UnitEntity) || Has<Dead>(data.UnitEntity)) {
            scale.Value = {}; // the bar is drawn once more, without its unit in the middle of the map
            return DestroyCommands().Destroy(bar);
        }
        // Turned with its unit, it would be read from right to left.
        if (const Scale* unit = TryGet<Scale>(data.UnitEntity))
            scale.Value.X = std::copysign(scale.Value.X, unit->Value.X);
    });
}

} // namespace Dusktide

SYSTEM(Dusktide::HpBarSystem)
