/*
 * Brings zombies of the selected slot to a point of the screen, and can show a tip when it
 * refuses. SpawnZombie asks about the level first, then the ground, then the order, and the first
 * refusal ends the attempt before anything is paid or counted. After that it pays, perhaps
 * exchanges the unit, looks for room and places one or two groups. Price, sound and count stay
 * with the slot's own unit, even when another comes in its place.
 */
#include "battle/effects/EffectComponent.h"
#include "battle/map/MapSystem.h"
#include "battle/map/QuadrantSystem.h"
#include "battle/render/SpriteSheetMatrixSystem.h"
#include "battle/units/UnitFactory.h"
#include "battle/world/LevelAttempt.h"
#include "engine/draw/Camera.h"
#include "engine/ui/Collider2D.h"
#include "framework/audio/AudioComponent.h"
#include "framework/core/Game.h"
#include "framework/utility/Random.h"
#include "levels/LevelSystem.h"
#include "levels/hud/CurrencyDrop.h"
#include "levels/hud/Main.h"
#include "levels/scene/DeployAreaSlice.h"
#include "levels/touch/SpawnQuad.h"
#include "levels/touch/SpawnTipComponent.h"
#include "levels/touch/UnitSlot.h"
#include "playerdata/UserData.h"
#include "tables/ConfigComponent.h"
#include "tables/Game.h"
#include "tables/Words.h"
#include "tables/units/UnitDatabase.h"

// What a tap on the field does: it brings zombies, or says why not.

namespace Dusktide {

using namespace KorvaneFramework::Runtime;
using namespace Constant;

namespace {

constexpr const char* HumansInsideKey = "[SpawnQuad.8b7b62b28332e7890b05799396c68f77]";
constexpr const char* NotReadyKey = "[SpawnQuad.4c675c79bd723c9c82ffb9583e797243]";
constexpr const char* NotEnoughEnergyKey = "[SpawnQuad.64e19a726488f4af91f2869c575a4856]";

struct Order {
    const UnitDataConfig* Unit;
    const UpgradeConfig* Step; // what it can at its level
    int Level;
    int Before; // how often this slot has summoned in this level
};

// A unit that the player doesn't own counts as level 1. Empty when the tables have no such unit or
// level. The count is looked up with find, so that asking adds no entry.
std::optional<Order> ReadOrder(const UnitSlot& slot) {
    const UnitDataConfig* unit = ConfigComponent::Get<UnitDatabase>()->FindUnit(slot.UnitId);
    if (!unit) return {};
    const ZombieDetailData* owned = UserData::Instance().GetZombieDetailData(unit->UnitId);
    const int level = owned ? owned->Level : 1;
    const UpgradeConfig* step = unit->GetUpgradeConfig(level);
    if (!step) return {};
    const auto& summons = LevelAttempt::Current().SpawnCount;
    const auto before = summons.find(unit->UnitId);
    return Order{unit, step, level, before == summons.end() ? 0 : before->second};
}

struct Refusal {
    const char* Text;
    Color TextColor;
    bool EndsByItself = false; // a finger that stays there just waits
};

// Tests the tapped point, and later the places that FindRoom tries. The grid has to accept the
// point before GetGridObject is asked for its cell.
std::optional<Refusal> RefuseGround(Float3 at) {
    const NativeGrid<GridNode>& grid = MapSystem::PathFindingGrid;
    const auto isClosed = [](const Object* thing) { return thing->Get<DeployAreaSlice>(); };
    if (!grid.IsValidate(at) || std::ranges::any_of(Collider2D::ObjectsAt(at.Xy()), isClosed))
        return Refusal{OutOfReachKey, ColdDownTipColor};
    if (!grid.GetGridObject(grid.GetXY(at)).IsWalkable) return Refusal{NoRoomKey, ColdDownTipColor};
    if (!QuadrantSystem::IsBuildingCanDeployUnit(at)) return Refusal{HumansInsideKey, HasEnemyTipColor};
    return {};
}

std::optional<Refusal> RefuseOrder(const Order& order, const UnitSlot& slot) {
    // A MaxSpawnCount below 1 sets no limit. With 3, the summons with Before at 0, 1 and 2 pass
    // and the fourth is refused.
    if (order.Step->MaxSpawnCount >= 1 && order.Before >= order.Step->MaxSpawnCount)
        return Refusal{"[SpawnQuad.OverstepMaxSpawnCount]", HasEnemyTipColor};
    if (!slot.CanSpawn()) return Refusal{NotReadyKey, ColdDownTipColor, true};
    UserData& player = UserData::Instance();
    const bool isAffordable =
        SpawnQuad::ExemptEnergyCost || player.CanAfford(CurrencyType::Energy, order.Unit->EnergyCost);
    const bool canWait = LevelAttempt::Current().EnergyIncreasePerSecond != 0; // not in a race
    if (!isAffordable) return Refusal{canWait ? NotEnoughEnergyKey : "[SpawnQuad.NoneComes]", NoEnergyTipColor, true};
    return {};
}

void Pay(const Order& order) {
    LevelAttempt& attempt = LevelAttempt::Current();
    if (Utility::Random::Probability(static_cast<double>(attempt.GetStatValue(StatType::SummonNoCost)))) return;
    UserData::Instance().Afford(CurrencyType::Energy, order.Unit->EnergyCost);
    attempt.LevelAnalyzeData.EnergyCost += order.Unit->EnergyCost;
}

// Now and then a summon brings somebody special.
Order SwitchUnit(const Order& order) {
    const UpgradeConfig& step = *order.Step;
    // The test for -1 also keeps the remainder below from dividing by -1 + 1 = 0.
    if (step.SummonCountBeforeSwitch == -1 || step.SwitchUnitId == -1 || order.Before == 0) return order;
    // Before counts the earlier summons, so this one is Before + 1. With SummonCountBeforeSwitch
    // at 4, the fifth, tenth and fifteenth are switched: at Before 4, 5 % 5 is 0.
    if ((order.Before + 1) % (step.SummonCountBeforeSwitch + 1) != 0) return order;
    const UnitDataConfig* other = ConfigComponent::Get<UnitDatabase>()->FindUnit(step.SwitchUnitId);
    const UpgradeConfig* itsStep = other ? other->GetUpgradeConfig(order.Level) : nullptr;
    return itsStep ? Order{other, itsStep, order.Level, order.Before} : order;
}

// Spreads places evenly around a centre: each index turns by 2.4 radians, about 137.5 degrees, and
// the root keeps them equally dense further out. Index 0 is the centre itself, index 4 lies 0.4 *
// 2 = 0.8 away.
Float3 InSpiral(int index) {
    constexpr float goldenAngle = 2.4f, apart = 0.4f;
    const auto i = static_cast<float>(index);
    return Float3{std::cos(goldenAngle * i), std::sin(goldenAngle * i), 0} * (apart * std::sqrt(i));
}

bool DoesSomebodyWaitAt(Float3 at) {
    constexpr float shoulder = 0.3f;
    bool isTaken = false;
    QuadrantSystem::VisitNear(at, shoulder, [&](const QuadrantData& other) {
        const UnitData* unit = TryGet<UnitData>(other.Entity);
        // Each neighbour overwrites isTaken, so the visitor returns false at the first hit to keep
        // it. Only the player's idle zombies take a place.
        isTaken = other.TeamId == PlayerZombieTeamId && unit && unit->UnitAnimType == UnitAnimType::Idle;
        return !isTaken;
    });
    return isTaken;
}

// In a fight everybody comes to the finger. Those who wait in one place would look like one, so the next stands beside
// them.
Float3 FindRoom(Float3 at) {
    constexpr int places = 40;
    // Index 0 is the finger itself, so the summon stays there when nobody idles near. The last
    // try, index 39, lies about 2.5 units away; after it the tapped point is used, which has
    // passed RefuseGround.
    for (int i = 0; i < places; ++i) {
        const Float3 place = at + InSpiral(i);
        const bool isOpen =
            !RefuseGround(place) && QuadrantSystem::CanSeeSomeOne(MapSystem::PathFindingGrid, at, place);
        if (isOpen && !DoesSomebodyWaitAt(place)) return place;
    }
    return at;
}

void SpawnGroup(const Order& order, Float3 at, int index) {
    const NativeGrid<GridNode>& grid = MapSystem::PathFindingGrid;
    Random& random = Random::Shared();
    std::vector<Float3> places(static_cast<size_t>(std::max(order.Step->SpawnCount, 0)));
    for (Float3& place : places) {
        const Float3 offset{random.Float(-0.1f, 0.1f), random.Float(-0.1f, 0.1f)};
        // index moves on with each zombie, so no two share a step of the spiral. MakePosInCell
        // gets the cell of at for each of them, not the one that the offset may lead into.
        place = grid.MakePosInCell(at + offset + InSpiral(index++), grid.GetXY(at));
    }
    for (const Entity unit : UnitFactory::SpawnUnitEntities(PlayerZombieTeamId, order.Unit->UnitId,
                                                            static_cast<int>(places.size()), places))
        World::Current().Add(unit, EcsSpriteSheetRender::Emerging{});
    Game::Effect->TrySpawnDeploySmoke(at);
}

// A little something for those who are in the thick of it, twice a level at most.
void DropInspiration(Float3 at) {
    LevelAttempt& attempt = LevelAttempt::Current();
    if (attempt.LevelAnalyzeData.KillCount <= 10 || attempt.AlreadyGet > 1 || !Utility::Random::Probability(10)) return;
    ++attempt.AlreadyGet;
    CurrencyDrop::Drop(CurrencyType::Inspiration, 1, at);
}

} // namespace

bool SpawnQuad::SpawnZombie(Float2 screen, int already) {
    UnitSlot* slot = Main::SelectUnitSlot.Get();
    const Camera* camera = Camera::Main();
    if (LevelAttempt::Current().IsInObserver || !LevelAttempt::Current().IsLevelStart || !slot || !camera) return false;
    // While the finger is held, a refusal that ends by itself, such as the cooldown, stays silent;
    // a single tap is told of it. The result is false either way.
    const auto refuse = [this, screen](Refusal refusal) {
        if (!IsHold || !refusal.EndsByItself) Game::SpawnTip->Show(screen, Words(refusal.Text), refusal.TextColor);
        return false;
    };
    if (slot->GetSealState()) return refuse({SealedKey, ColdDownTipColor});
    if (LevelAttempt::Current().PlayerEntityCount > MaxPlayerEntityCount)
        return refuse({"[SpawnQuad.MoreThanMaxZombieLimit]", ColdDownTipColor});
    const Float3 at = camera->ScreenToWorld(screen);
    if (const auto refusal = RefuseGround(at)) return refuse(*refusal);
    const std::optional<Order> order = ReadOrder(*slot);
    if (!order) return false;
    if (const auto refusal = RefuseOrder(*order, *slot)) return refuse(*refusal);

    Pay(*order);
    LevelAttempt& attempt = LevelAttempt::Current();
    const bool isDouble =
        Utility::Random::Probability(static_cast<double>(attempt.GetStatValue(StatType::AdditionalSummon)));
    const int groups = isDouble ? 2 : 1;
    const Order summoned = SwitchUnit(*order);
    const Float3 room = FindRoom(at);
    for (int group = 0; group < groups; ++group) {
        // Places go on after those who came in this frame. With already 1, SpawnCount 3 and a
        // double summon, the groups start at 3 and 6 and fill places 3 to 5 and 6 to 8.
        SpawnGroup(summoned, room, (already + group) * summoned.Step->SpawnCount);
        Game::Audio->PlaySound(SoundModuleType::Sound, order->Unit->AudioAsset);
    }
    slot->ResetColdTime();
    attempt.LevelAnalyzeData.SummonCount += groups;
    // Adds one even for a double summon. ReadOrder gives it back as Before next time, for the
    // limit and the switch.
    ++attempt.SpawnCount[order->Unit->UnitId];
    UserData::Instance().CountDeed("ZombieSpawn", groups);
    DropInspiration(at);
    return true;
}

} // namespace Dusktide
