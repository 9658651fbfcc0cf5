#pragma once

#include "engine/core/Math.h"
#include "engine/ecs/World.h"
#include "framework/core/KorvaneFrameworkComponent.h"
#include "framework/storage/SaveComponent.h"
#include "playerdata/UserData.h"

namespace Dusktide {

using namespace Engine;

class LevelScene;
class Map;
class UnitSlot;

class CenterControlComponent : public KorvaneFramework::Runtime::KorvaneFrameworkComponent {
public:
    static inline Ref<Dusktide::LevelScene> LevelScene; // the map of the levels
    static void SetLevelMapVisible(bool visible);

    static inline std::string SceneType = "normal"; // or "hard", "challenge"
    static inline bool IsLevelStart = false;        // the battle runs: after its entry events, until it is decided
    static inline bool IsInLevel = false;           // from the level's scene on until it is left
    static inline bool IsInObserver = false;        // the battle is paused to be looked at
    static inline bool ExemptEnergyCost = false;    // a cheat of test builds

    // Lets a player in who was loaded; without one, the new player that there is.
    void Login(std::unique_ptr<UserData> player);
    void EnterGame();     // makes the main screen and the level map
    void PlayOpening();
    void NextFlowchart(); // where the player goes on: the prologue, the first level or home
    void SetLevelStatus(bool isStart);

    void Launcher() override;
    static void LoadResource(); // once all tables are there, before the first battle
    void LoadMainMenu();

    // Units, from their rows of the table. Nobody appears for an id that has none.
    static Entity SpawnUnitEntity(int teamId, int unitId, Float3 at);
    static std::vector<Entity> SpawnUnitEntities(int teamId, int unitId, int count, std::span<const Float3> at);
    static Entity HandleEntity(int teamId, Entity entity, World& world, int unitId); // makes a unit of an entity

    // Gives a unit a weapon, held at `pos` from its feet; the secondary one is carried on its back.
    static void EquipWeapon(Entity entity, int weaponId, Float3 pos, int totalBullet, bool isSecondary);
    static void EquipWeapon(Entity entity, int weaponId, Float3 pos, bool isSecondary); // with bullets without end

    static void ShowAdErrorDialog(); // a film could not be shown
    static void KillAllZombies();    // the player's

    static inline Ref<const Map> CurrentMap;    // of the level
    static inline Ref<UnitSlot> SelectUnitSlot; // whom a tap summons

    // The player's progress. It is written at commit points, such as the end of a battle, and never on quit.
    static KorvaneFramework::Runtime::SaveResult<UserData> LoadUserData(const std::string& guid);
    static bool SaveGame();                                    // true once it is on the disk
    static void UploadSave(std::function<void()> onDone = {}); // what was saved last; does nothing without a service
    // The copy of the last upload, else the one on the server. Nothing is found for a new account.
    static void CheckCloudSaveData(const std::string& accountId, const Tracked* owner,
                                   std::function<void(std::unique_ptr<UserData>)> onComplete,
                                   std::function<void()> onNetworkError);

    static void GoToUpdate(); // opens the page with the newest version

protected:
    void OnFixedUpdate() override;
};
REFLECT_DERIVED(CenterControlComponent, KorvaneFramework::Runtime::KorvaneFrameworkComponent)

} // namespace Dusktide
