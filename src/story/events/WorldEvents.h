#pragma once

#include "levels/scene/SceneObjectPath.h"
#include "playerdata/UserData.h"
#include "tables/Event.h"

// What changes the world in which the story takes place. All of these are done at once.

namespace Dusktide {

// Scenery of the level map comes and goes by such keys.
struct AddLevelSceneKey final : Event {
    std::string Key;
    Routine Invoke() const override;
};
REFLECT_DERIVED(AddLevelSceneKey, Event, Key)

struct RemoveLevelSceneKey final : Event {
    std::string Key;
    Routine Invoke() const override;
};
REFLECT_DERIVED(RemoveLevelSceneKey, Event, Key)

struct AdjustLevelDifficulty final : Event {
    int LevelId = -1;
    int LevelDifficulty = 0;
    Routine Invoke() const override;
};
REFLECT_DERIVED(AdjustLevelDifficulty, Event, LevelId, LevelDifficulty)

struct ForceLevelComplete final : Event { // as if it had been played and won
    int LevelId = -1;
    Routine Invoke() const override;
};
REFLECT_DERIVED(ForceLevelComplete, Event, LevelId)

struct KillAllZombies final : Event {
    Routine Invoke() const override;
    EventKind Kind() const override { return EventKind::Notice; }
};
REFLECT_DERIVED(KillAllZombies, Event)

struct EnableArea final : Event {
    Dusktide::MotherBaseAreaSwitchType MotherBaseAreaSwitchType = Dusktide::MotherBaseAreaSwitchType::LeaderBuilding;
    Routine Invoke() const override;
};
REFLECT_DERIVED(EnableArea, Event, MotherBaseAreaSwitchType)

struct DisableUseZombieAndSkill final : Event {
    bool IsDisable = false;
    Routine Invoke() const override;
    EventKind Kind() const override { return EventKind::Notice; }
};
REFLECT_DERIVED(DisableUseZombieAndSkill, Event, IsDisable)

struct SetActive final : Event { // something in the level's scene
    SceneObjectPath Path;
    bool Active = false;
    Routine Invoke() const override;
    EventKind Kind() const override { return EventKind::Notice; }
};
REFLECT_DERIVED(SetActive, Event, Path, Active)

struct SetLighthouseOrganizationActive final : Event {
    bool Active = false;
    Routine Invoke() const override;
};
REFLECT_DERIVED(SetLighthouseOrganizationActive, Event, Active)

struct AddTag final : Event { // others ask for it by its name
    std::string Tag;
    Routine Invoke() const override;
};
REFLECT_DERIVED(AddTag, Event, Tag)

} // namespace Dusktide
