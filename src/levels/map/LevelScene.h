#pragma once

#include "engine/scene/StateAnimator.h"
#include "framework/core/KorvaneMonoBehavior.h"
#include "levels/map/Sign.h"

#include <set>

namespace Dusktide {

// The map on which the player chooses a level. It is built anew each time it is shown.
class LevelScene final : public KorvaneFramework::Runtime::KorvaneMonoBehavior {
public:
    static inline Ref<LevelScene> Current;
    static void SetLevelMapVisible(bool visible);
    static void OpenLand(); // the clouds part, and the camera goes to what lies below them
    static bool IsLevelMapVisible() { return Current && Current->Owner().IsActiveInHierarchy(); }

    Ref<Object> Map; // where signs, lines and markers stand
    Ref<Object> Clouds;
    Ref<StateAnimator> UnlockMapAnimator;      // "Chapter1" upwards: how much of the land can be seen
    std::map<int, Ref<Object>> SignDictionary; // by level

    void SetVisible(bool visible);
    void OnEnter();
    void ShowAllLevels();  // for tests
    Routine CreateLevel(); // the first chapter's, one after the other, as in a film
    void CreateLiner(const LevelDataConfig& level, int nextLevelId); // a line that grows towards the next one

    AssetHandle GenerateSign(const LevelDataConfig& level, bool isDebug = false);
    AssetHandle GenerateSign(const LevelDataConfig& level, Float3 position, std::function<void(Sign&)> onLoad,
                             bool isDebug);
    int GenerateLevelLine(const LevelDataConfig& level, bool isDebug = false); // how many lines leave the level

protected:
    void OnCreate() override;
    void OnStart() override;

private:
    Routine BuildSoon();
    void Build();
    Routine WaitForReplace(std::vector<AssetHandle> signs);
    void ReplaceSigns();
    void PlayClouds(float from);
    void HandleWithCameraPos();
    void ShowNews();
    void GenerateAllLines(bool isDebug);
    AssetHandle Place(const char* address, std::function<void(Object&)> onLoad);
    void PlaceMarker(const LevelDataConfig& level);
    void ShowFirst(const LevelDataConfig& level, Float3 position);
    void Clear();

    std::vector<AssetHandle> m_Placed;
    std::vector<int> m_Path; // the levels that the walk along the lines has come through
    RoutineHandle m_Building;
};
REFLECT_DERIVED(LevelScene, KorvaneFramework::Runtime::KorvaneMonoBehavior, Map, Clouds, UnlockMapAnimator)

// Scenery that the story shows and hides by its keys: the names of the objects in it.
class LevelSceneKey final : public Component {
public:
    std::map<std::string, Ref<Object>> ScenesObjectsDic;

protected:
    void OnCreate() override;
    void OnEnable() override;
};
REFLECT_DERIVED(LevelSceneKey, Component)

} // namespace Dusktide
