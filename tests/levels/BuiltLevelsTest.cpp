/*
 * Starts the levels of the chapters and comics one after another and checks what their scenes and
 * maps put into the world. The Expect functions read the path finding grid, the object tree and
 * World::Current(), which belong to the level being played, so they have to run between its start
 * and Leave(). Within a level the order counts too: areas are unlocked before targets are looked
 * for, and goals are added before their signs on the HUD are checked. The later tests gather
 * keepsakes, book entries and crowd sizes and compare them with the tables or between two starts.
 */
#include "levels/LevelGame.h"

#include "battle/bosses/Boss.h"
#include "battle/map/BuildingData.h"
#include "battle/map/MapSystem.h"
#include "battle/map/QuadrantData.h"
#include "battle/movement/VehicleData.h"
#include "battle/units/StaticUnit.h"
#include "battle/units/TransportCarrier.h"
#include "battle/world/LevelAttempt.h"
#include "engine/assets/Files.h"
#include "engine/ecs/Transform.h"
#include "framework/LogLines.h"
#include "levels/scene/DeployAreaSlice.h"
#include "levels/scene/DeployUnit.h"
#include "levels/scene/SceneObjectPath.h"
#include "levels/scene/Spawners.h"
#include "tables/ConfigComponent.h"
#include "tables/levels/ChallengeLevelDatabase.h"
#include "tables/levels/ChapterDatabase.h"
#include "tables/player/ItemDatabase.h"
#include "tables/units/UnitDatabase.h"
#include "tables/units/WeaponDatabase.h"

#include <set>

namespace Dusktide {
namespace {

// Applies only where a DeployUnit has UnitId 50 and returns at once elsewhere. The straight ways
// between the BrutalChargePoints are sampled in steps of 2%, and the cells under them have to be
// walkable. A failed ASSERT leaves just this function, so a level reports one blocked spot and
// goes on with its other checks.
void ExpectArenaOfKnightThug() {
    constexpr int knightThug = 50;
    const auto units = Object::Root().GetAllInChildren<DeployUnit>();
    if (std::ranges::none_of(units, [](const DeployUnit* unit) { return unit->UnitId == knightThug; })) return;
    const NativeGrid<GridNode>& grid = MapSystem::PathFindingGrid;
    // Rounding may carry the last step past 1 and skip the end of a way, but the same pair in
    // reverse order begins there.
    for (const Float3 from : BrutalChargePoints)
        for (const Float3 to : BrutalChargePoints)
            for (float way = 0; way <= 1; way += 0.02f)
                ASSERT_TRUE(grid.GetGridObject(grid.GetXY(Lerp(from, to, way))).IsWalkable)
                    << "something stands in his way to " << to.X << ", " << to.Y;
}

// Between two things that touch only at a corner a horde would squeeze through one by one.
void ExpectRoomForHordes() {
    const NativeGrid<GridNode>& grid = MapSystem::PathFindingGrid;
    const auto isFree = [&](int x, int y) { return grid.GetGridObject(x, y).IsWalkable; };
    for (int x = 0; x + 1 < grid.Width; ++x)
        for (int y = 0; y + 1 < grid.Height; ++y) {
            // True when two cells on one diagonal are free and the two on the other are blocked.
            // Free at (0, 0) and (1, 1) with walls at (1, 0) and (0, 1) is a gap; three free cells
            // are none.
            const bool isGap = isFree(x, y) != isFree(x + 1, y) && isFree(x, y) == isFree(x + 1, y + 1) &&
                               isFree(x + 1, y) == isFree(x, y + 1);
            // Here y counts from the bottom, while the message counts lines from the top: in a
            // grid 10 high, y 8 is 1 line below the first.
            EXPECT_FALSE(isGap) << "its map has a diagonal gap in column " << x + 1 << ", " << grid.Height - y - 1
                                << " lines below its first";
        }
}

// The camera stops where the map ends.
void ExpectNobodyHalfOutsideThePicture() {
    const NativeGrid<GridNode>& grid = MapSystem::PathFindingGrid;
    // Looks at the leftmost and the rightmost column only, which have to be blocked over the whole
    // height.
    for (int y = 0; y < grid.Height; ++y)
        EXPECT_FALSE(grid.GetGridObject(0, y).IsWalkable || grid.GetGridObject(grid.Width - 1, y).IsWalkable) << y;
}

// A door whose attackers would stand in a wall is never attacked.
void ExpectDoorsToBeBroken() {
    World::Current().ForEachInOrder([](const DoorData& door, const Buffer<ReleasePosBuffer>& cells) {
        const Float3 at = door.AttackWorldPos;
        const NativeGrid<GridNode>& grid = MapSystem::PathFindingGrid;
        EXPECT_TRUE(grid.GetGridObject(grid.GetXY(at)).IsWalkable)
            << "nobody gets at the door at " << at.X << ", " << at.Y;
        // The buffer lists the cells that the door sets free when it falls, so an empty one would
        // make breaking it pointless.
        EXPECT_FALSE(cells.Empty()) << "nothing opens with the door at " << at.X << ", " << at.Y;
    });
}

// Whoever is sent to a point in a wall stands where he is for the whole battle.
void ExpectScriptsToBeWalked() {
    const NativeGrid<GridNode>& grid = MapSystem::PathFindingGrid;
    for (const CustomBehavior* point : Object::Root().GetAllInChildren<CustomBehavior>()) {
        // Points of the kind ForceTranslation are let off and may lie where nobody can walk.
        const bool isPassable = grid.GetGridObject(grid.GetXY(point->Owner().WorldPosition())).IsPassable();
        EXPECT_TRUE(isPassable || point->BehaviorType == BehaviorType::ForceTranslation)
            << "nobody gets to " << point->Owner().Path();
    }
}

// Prey in a wall or in the water counts only when there is no other, and the battle would be long over by then.
void ExpectTargetsToBeReached(const GoalBindData& subGoal) {
    const NativeGrid<GridNode>& grid = MapSystem::PathFindingGrid;
    for (const EntityGoal& target : subGoal.EntityGoals) {
        // Whoever isn't static may still move to a better place, and doors have a check of their
        // own.
        if (!Has<StaticUnit>(target.Entity) || Has<DoorData>(target.Entity)) continue;
        // Units of the player's own team aren't prey, wherever they stand.
        if (Get<TeamId>(target.Entity).Value == Constant::PlayerZombieTeamId) continue;
        const Float3 at = Get<Translation>(target.Entity).Value;
        EXPECT_TRUE(grid.GetGridObject(grid.GetXY(at)).IsPassable())
            << "the horde leaves " << subGoal.SubGoal->Id << " at " << at.X << ", " << at.Y << " for last";
    }
}

// Without it the way to the victory would be gone.
void ExpectNobodyShootsWhatIsPushed() {
    // Asks for entities that have both components. A carrier may exist and so may a target, but
    // one thing must not be both.
    EXPECT_TRUE(World::Current().Entities(With<TransportCarrier, GoalTarget>).empty());
}

// Her nodes become targets only when they wake.
bool IsNodeOfSilentLady(const std::string& subGoalId) { return subGoalId.size() == 36; }

std::vector<LevelDataConfig> AllLevels() {
    std::vector<LevelDataConfig> levels;
    for (const ChapterConfig& chapter : ConfigComponent::Get<ChapterDatabase>()->ChapterConfigs)
        levels.insert(levels.end(), chapter.Levels.begin(), chapter.Levels.end());
    for (const ChallengeLevelGroupConfig& comics : ConfigComponent::Get<ChallengeLevelDatabase>()->Values)
        for (const ChallengeLevelData& comic : comics.LevelDatas) levels.push_back(comic.LevelConfig);
    return levels;
}

// Whatever a designer misspells in a map or a scene is logged and left out, and may decide a goal by its absence.
TEST(BuiltLevels, StandAsTheyWereDrawn) {
    LevelGame game;
    ASSERT_TRUE(game.Until([] { return LevelAttempt::Current().IsInLevel; })); // the prologue, which begins by itself
    game.Leave();
    for (const LevelDataConfig& level : AllLevels()) {
        if (level.Scene.empty()) continue;
        SCOPED_TRACE(level.Scene);
        // Made anew for each level and before its start, so that errors logged while the scene
        // loads are caught and told under the right name.
        const LogLines log(LogType::Error);
        LevelSystem::StartLevel(level);
        ASSERT_TRUE(game.Until([] { return LevelAttempt::Current().IsInLevel; }));
        for (const std::string& line : log) ADD_FAILURE() << line;
        ExpectNobodyHalfOutsideThePicture();
        ExpectRoomForHordes();
        ExpectDoorsToBeBroken();
        ExpectScriptsToBeWalked();
        // A set, because several goals may open the same area, which is then unlocked once. A path
        // that leads nowhere puts a nullptr in; it has been reported by then and is erased before
        // the unlocking.
        std::set<DeployAreaSlice*> areas;
        for (const Goal& goal : level.Goals)
            for (const GoalResult& result : goal.SuccessfulResult) {
                if (result.ResultType != GoalResultType::UnlockArea) continue;
                const SceneObjectComponentPath<DeployAreaSlice> area{std::get<std::string>(result.Para)};
                EXPECT_TRUE(area.GetSceneObjectComponent()) << goal.Id << " opens " << area.Value;
                areas.insert(area.GetSceneObjectComponent());
            }
        areas.erase(nullptr);
        for (DeployAreaSlice* area : areas) area->Unlock(); // some targets come only then
        game.Frames(2);
        for (const auto& [id, subGoal] : game.Goals().GoalBindEntity) {
            // Only these two kinds need entities to be reached. One whose id has 36 characters is
            // excused for being empty at this point.
            const bool hasTargets =
                subGoal->SubGoal->GoalType == GoalType::KillTarget || subGoal->SubGoal->GoalType == GoalType::AreaGoal;
            EXPECT_TRUE(!hasTargets || !subGoal->EntityGoals.empty() || IsNodeOfSilentLady(id))
                << id << " has no targets";
            if (subGoal->SubGoal->GoalType == GoalType::KillTarget) ExpectTargetsToBeReached(*subGoal);
        }
        ExpectArenaOfKnightThug();
        for (const Goal& goal : level.Goals) {
            // Hidden goals have no sign to look for. The others are added by hand, since many
            // begin only when an earlier goal is reached.
            if (goal.NeedHide) continue;
            game.Goals().AddGoal(goal);
            // The goal just added is the last in the list, and one part with a sign is enough.
            const auto& parts = game.Goals().CurrentGoalDataList.back()->SubGoalBindDataList;
            EXPECT_TRUE(std::ranges::any_of(parts, [](const auto& part) { return part->GoalHUD != nullptr; }))
                << "nobody sees the goal " << goal.Id;
        }
        game.Frames(2);
        // Comes last, when the goals added above have had two frames to mark their targets.
        ExpectNobodyShootsWhatIsPushed();
        game.Leave();
    }
}

// Whoever collects is told where a thing is to be found.
TEST(BuiltLevels, HaveTheKeepsakesThatAreSaidToBeThere) {
    LevelGame game;
    // Levels and items are matched by name. If no name matched any more, the loops would check
    // nothing and pass, so the number found is checked too.
    int found = 0;
    for (const LevelDataConfig& level : AllLevels())
        for (const auto& item : ConfigComponent::Get<ItemDatabase>()->ItemConfigs) {
            if (level.Scene.empty() || item->Type != ItemType::Collection || item->Source != level.Name) continue;
            game.Level = level;
            game.Start();
            bool isThere = false;
            World::Current().ForEachInOrder([&](const Buffer<DestroyRewardItem>& drops) {
                for (const DestroyRewardItem& drop : drops) isThere |= drop.Value.Id == item->Id;
            });
            EXPECT_TRUE(isThere) << item->Name << " isn't in " << level.Name;
            game.Leave();
            ++found;
        }
    EXPECT_GT(found, 0);
}

// Whoever begins to collect after the story still meets everybody and every weapon, in levels that can be played again.
TEST(BuiltLevels, LetThePlayerMeetTheWholeBookAgain) {
    LevelGame game;
    const auto& weapons = *ConfigComponent::Get<WeaponDatabase>();
    std::set<std::string> libraries;
    std::set<int> units, arms;
    for (const LevelDataConfig& level : AllLevels()) {
        if (level.Scene.empty() || level.LevelType == LevelType::Story || level.LevelType == LevelType::EndLess)
            continue;
        std::set<int> unitsHere, armsHere;
        // A single visit shows only the weapons that chance picked, so the scene's text is
        // searched for the libraries it names, and everything in them counts as present.
        const std::string scene = Files::Read(*Files::FindContent(level.Scene)).value();
        for (const auto& [name, library] : weapons.WeaponLibrary) { // chance hands them out
            // Two spellings are looked for, an attribute and a JSON field. The first letter is
            // left off so that a large and a small one both match.
            if (scene.find("eaponLibrary=\"" + name) == std::string::npos &&
                scene.find("eaponLibrary\": \"" + name) == std::string::npos)
                continue;
            libraries.insert(name);
            for (const WeaponDetail& weapon : library) armsHere.insert(weapon.Id);
        }
        LevelSystem::StartLevel(level);
        ASSERT_TRUE(game.Until([] { return LevelAttempt::Current().IsInLevel; }));
        // Opens the whole level, so that those who appear only in later areas are in the book's
        // list too.
        for (DeployAreaSlice* area : Object::Root().GetAllInChildren<DeployAreaSlice>()) area->Unlock();
        game.Frames(2);
        for (const auto& [type, id] : game.Goals().PictorialBookParas)
            (type == PictorialBookType::Unit ? unitsHere : armsHere).insert(id);
        // A negative WeaponId asks for no weapon, and an enemy whose unit isn't here yet can't be
        // checked. For the rest, the weapon must be among those of this level.
        for (const EnemyInfoConfig& enemy : level.EnemyInfoConfigs) // the book sends collectors there; some come later
            EXPECT_TRUE(enemy.WeaponId < 0 || !unitsHere.contains(enemy.UnitId) || armsHere.contains(enemy.WeaponId))
                << level.Name << " has no weapon " << enemy.WeaponId;
        // merge() moves the entries out of the level's own sets, so it has to come after the check
        // above, which still needs them.
        units.merge(unitsHere);
        arms.merge(armsHere);
        game.Leave();
    }
    // Judged after the last level, since a unit or weapon needs to turn up in just one of them.
    for (const UnitDataConfig& unit : ConfigComponent::Get<UnitDatabase>()->HumanUnitDataConfigs)
        EXPECT_TRUE(!unit.AddToPictorialBook || units.contains(unit.UnitId)) << unit.Name;
    for (const WeaponDataConfig& weapon : weapons.Configs)
        EXPECT_TRUE(!weapon.AddToPictorialBook || arms.contains(weapon.Id)) << weapon.Name;
    // A library that no scene names would keep its weapons out of reach.
    for (const auto& [name, library] : weapons.WeaponLibrary) EXPECT_TRUE(libraries.contains(name)) << name;
}

TEST(BuiltLevels, AreNotTheSameEveryNightWhereARaidLeavesItToChance) {
    constexpr int vault = 3051;
    LevelGame game;
    game.Level = *ConfigComponent::Get<ChapterDatabase>()->FindLevelDataConfig(vault);
    std::set<size_t> crowds;
    // Stops as soon as two nights differ in size. If two sizes were equally likely, thirty equal
    // nights would come about once in 500 million runs, so a failure hardly comes from bad luck.
    for (int night = 0; night < 30 && crowds.size() < 2; ++night) {
        game.Start();
        crowds.insert(game.Humans().size());
        game.Leave();
    }
    EXPECT_EQ(crowds.size(), 2u);
}

TEST(BuiltLevels, BringMoreDefendersInHardMode) {
    // A spawner counts as one, however many it sends, and vehicles count beside the people.
    // Defenders who arrive later are thus included without playing the battle.
    const auto countWhoIsThereOrComes = [] {
        return LevelGame::Humans().size() + World::Current().Entities(With<VehicleData>).size() +
               Object::Root().GetAllInChildren<UnitSpawnObject>().size();
    };
    LevelGame game;
    for (const LevelDataConfig& level : AllLevels()) {
        // A level without rewards for hard mode is taken as having none and is left out.
        if (level.HardGoalRewards.empty()) continue;
        game.Level = level;
        game.Start();
        const size_t ordinary = countWhoIsThereOrComes();
        game.Leave();
        // The same level is started twice, so the difficulty is the only thing the test changes.
        // An equal number isn't enough; hard mode has to add somebody.
        game.Start({}, Difficulty::Hard);
        EXPECT_GT(countWhoIsThereOrComes(), ordinary) << level.Id;
        game.Leave();
    }
}

} // namespace
} // namespace Dusktide
