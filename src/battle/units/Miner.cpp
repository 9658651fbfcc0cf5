/*
 * Takes a unit through one job: walk to a spot, dig there, drop what it found and die. SetOut
 * orders the way once and turns Search into Move when a path is found; Work starts the digging on
 * arrival or when time runs out. After enough digging the MinerDig marker passes the miner to
 * BringUpFinds, which draws the finds by weight and adds Dead.
 */
#include "battle/combat/Dead.h"
#include "battle/combat/WeaponData.h"
#include "battle/effects/SpriteSheetParticleSystem.h"
#include "battle/map/MapSystem.h"
#include "battle/movement/PathFollow.h"
#include "battle/render/SpriteSheetAnimationSystem.h"
#include "battle/units/UnitLogic.h"
#include "battle/world/TimeSystem.h"
#include "battle/world/UserDataModifySystem.h"
#include "engine/ecs/Step.h"
#include "engine/ecs/Transform.h"
#include "playerdata/UserData.h"
#include "tables/Constant.h"
#include "tables/units/UnitLogicVariable.h"

namespace Dusktide {

enum class MinerBehaviorStatus { Search, Move, Dig };

// Walks off, digs in some quiet corner and brings up what lies there. That is the last thing he does.
struct MinerData {
    using Rare = void;
    // Must be longer than DigTime. Work restarts the digging when this runs out, so with 5 here
    // and a DigTime of 8 the clock would go back to 0 every 5 seconds and not reach 8.
    float MoveTime = 0; // the longest that anything may last, digging too
    int MinMoveCell = 1;
    float DigTime = 0;
    int MatCount = 0; // finds
    int MoneyWeight = 0;
    Int2 MoneyRangeCount;
    int BuildingMatWeight = 0;
    Int2 BuildingMatRangeCount;
    int BioMatWeight = 0;
    Int2 BioMatRangeCount;
    int StarDustWeight = 0;
    Int2 StarDustRangeCount;
    int DiamondWeight = 0;
    Int2 DiamondRangeCount;

    MinerBehaviorStatus BehaviorStatus = MinerBehaviorStatus::Search;
    float StatusTime = 0;
    float NextDigTime = 0;

    // Sets the clock back as well, so the limits in Work and Dig are measured from the start of
    // the current status.
    void SwitchBehavior(MinerBehaviorStatus status) {
        BehaviorStatus = status;
        StatusTime = 0;
    }
};
// Just the settings; status and clocks are running state and are left out.
REFLECT(MinerData, MoveTime, MinMoveCell, DigTime, MatCount, MoneyWeight, MoneyRangeCount, BuildingMatWeight,
        BuildingMatRangeCount, BioMatWeight, BioMatRangeCount, StarDustWeight, StarDustRangeCount, DiamondWeight,
        DiamondRangeCount)

struct MinerLogicVariable : UnitLogicVariable<MinerData> {};
REFLECT_DERIVED(MinerLogicVariable, UnitLogicVariableBase, Value)

namespace {

struct MinerState {
    using Rare = void;
};                  // he knows where to go
struct MinerDig {}; // he has dug long enough

// Also called when time runs out, so the miner may be digging where he happens to stand, even if
// no way was ever found.
void StartDigging(Entity miner, MinerData& data, PathFollow& follow) {
    follow.StartFollow = false;
    data.SwitchBehavior(MinerBehaviorStatus::Dig);
    SpriteSheetParticleSystem::CreateParticle(
        {.Id = SpriteSheetParticleValue::Inspiration, .Position = {-0.6f, 0.87f, -0.01f}, .Parent = miner});
}

void Dig(Entity miner, MinerData& data, UnitData& unit, const LinkWeaponData* link, float dt) {
    constexpr float swing = 0.5f;
    // Checked before the swing, so an update that finds the time over brings no further blow.
    if (data.StatusTime > data.DigTime) return Commands().Add(miner, MinerDig{});
    data.NextDigTime -= dt;
    if (data.NextDigTime >= 0) return;
    // Starts over at 0.5 and drops the remainder. With updates of 0.2 seconds it goes 0.3, 0.1,
    // -0.1, so the swings come 0.6 seconds apart. The first comes at once, since the count begins
    // at 0.
    data.NextDigTime = swing;
    unit.SwitchAnim(UnitAnimType::Attack);
    SpriteSheetParticleSystem::CreateParticle({.Id = SpriteSheetParticleValue::Mole_burrow,
                                               .Position = {-0.6f, -0.05f, -0.01f},
                                               .Scale = {0.7f, 0.7f, 1},
                                               .Parent = miner});
    if (link) Commands().Add(link->WeaponEntity, UseWeapon{});
}

using CurrencyDropEvent = UserDataModifySystem::OnCurrencyDropEvent;

// Takes the weights off the draw until it falls below zero. With 50, 30, 10, 10, 0 and a draw of
// 85, it goes to 35, 5 and -5, which means biological material. A weight of 0 can't be hit, and
// once the diamonds are used up their weight goes to stardust.
std::optional<CurrencyDropEvent> Find(const MinerData& data, bool areDiamondsLeft, Float3 at, Random& random) {
    const struct {
        CurrencyType Type;
        int Weight;
        Int2 Range;
    } finds[] = {{CurrencyType::Money, data.MoneyWeight, data.MoneyRangeCount},
                 {CurrencyType::BuildingMaterial, data.BuildingMatWeight, data.BuildingMatRangeCount},
                 {CurrencyType::BiologicalMaterial, data.BioMatWeight, data.BioMatRangeCount},
                 {CurrencyType::Stardust, data.StarDustWeight, data.StarDustRangeCount},
                 {areDiamondsLeft ? CurrencyType::Diamond : CurrencyType::Stardust, data.DiamondWeight,
                  areDiamondsLeft ? data.DiamondRangeCount : data.StarDustRangeCount}};
    int weights = 0;
    for (const auto& find : finds) weights += find.Weight;
    int draw = random.Int(0, weights);
    for (const auto& find : finds)
        if ((draw -= find.Weight) < 0) return CurrencyDropEvent{find.Type, random.Int(find.Range.X, find.Range.Y), at};
    // With no weights at all there is nothing to find, and the caller drops nothing.
    return {};
}

} // namespace

class MinerSystem final : public System {
    void OnUpdate() override {
        if (!MapSystem::DataValid) return;
        SetOut();
        Work(TimeSystem::DeltaTime());
        BringUpFinds();
    }

    void SetOut() {
        ForEach(Without<MinerState>, [](Entity miner, const MinerData& data, const Translation& at, Random& random) {
            TakeFromPlanner(miner);
            WalkSomewhere(miner, at.Value, data.MinMoveCell, random);
            Commands().Add(miner, MinerState{});
        });
        // Who gets stuck asks for the way again, but not for more time.
        ForEach(With<PathFindingSuccess>, [](MinerData& data) {
            // Limited to Search, so a path that arrives late doesn't pull a digging miner away or
            // restart his clock.
            if (data.BehaviorStatus == MinerBehaviorStatus::Search) data.SwitchBehavior(MinerBehaviorStatus::Move);
        });
    }

    void Work(float dt) {
        ForEach(Without<Dead>, [dt](Entity miner, UnitData& unit, MinerData& data, PathFollow& follow,
                                    const Translation& at, const LinkWeaponData* link) {
            data.StatusTime += dt;
            // Covers searching and walking alike, so a miner without a path still gets to dig. The
            // status is Dig afterwards, and the next line begins the work in the same update.
            if (data.StatusTime > data.MoveTime) StartDigging(miner, data, follow);
            if (data.BehaviorStatus == MinerBehaviorStatus::Dig) return Dig(miner, data, unit, link, dt);
            if (data.BehaviorStatus != MinerBehaviorStatus::Move) return;
            follow.StartFollow = true;
            // A squared distance, so the constant is compared as a square too.
            if (DistanceSq(at.Value.Xy(), follow.EndWorldPos.Xy()) < Constant::ClosetDistance)
                StartDigging(miner, data, follow);
        });
    }

    void BringUpFinds() {
        constexpr int diamondsADay = 5;
        constexpr PlayAnim intoTheHole{static_cast<int>(UnitAnimType::CustomSkill0), 1};
        const DailyReset& today = UserData::Instance().UserWorld.DailyReset;
        // Asked once before the loop, so all finds of this update go by the same answer.
        const bool areDiamondsLeft = today.GetCount("MinerDiamondCount") < diamondsADay;
        ForEach(With<MinerDig>, Without<Dead>,
                [=, this](Entity miner, MinerData& data, const Translation& at, Random& random) {
                    // Counts down in the miner's own data, so a second pass over him would bring
                    // up nothing more.
                    for (; data.MatCount > 0; --data.MatCount)
                        if (const auto find = Find(data, areDiamondsLeft, at.Value, random)) m_Drops.Add(*find);
                    // Keeps him out of Work and of this loop from then on; the finds have to be
                    // drawn before.
                    Commands().Add(miner, Dead{});
                    SpriteSheetAnimationSystem::PlayAnimRequests.TryAdd(miner, intoTheHole);
                });
    }

    EcsEvent<CurrencyDropEvent> m_Drops;
};

} // namespace Dusktide

SYSTEM(Dusktide::MinerSystem)
