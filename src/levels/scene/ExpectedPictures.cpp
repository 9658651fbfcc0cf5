/*
 * Works out which pages of the battle atlas a level will draw from, and how far they have arrived.
 * Unit ids are gathered from the scene and from the player's team, then followed through skins,
 * animators and frames to the page of each sprite. A PageSet holds one bit for each page, so
 * results are joined with a bitwise or, and duplicates cost nothing. ExpectedPictures starts from
 * NeededPictures and so always contains it; ArrivedShare turns either set into a progress figure.
 */
#include "levels/scene/ExpectedPictures.h"

#include "battle/render/ReadOnlySpriteData.h"
#include "engine/assets/Arrival.h"
#include "engine/draw/SpriteBatch.h"
#include "levels/scene/DeployStaticUnit.h"
#include "levels/scene/DeployUnit.h"
#include "levels/scene/EndLessUnitSpawnObject.h"
#include "playerdata/UserData.h"
#include "tables/ConfigComponent.h"
#include "tables/sprites/EcsParticleDatabase.h"
#include "tables/units/StaticUnitDatabase.h"
#include "tables/units/UnitDatabase.h"
#include "tables/units/UnitSkinDatabase.h"

#include <bit>
#include <set>

namespace Dusktide {
namespace {

// A set, because the same unit often stands in several groups and its look needs to be followed
// only once.
std::set<int> UnitsIn(const Object& scene) {
    std::set<int> units;
    const auto add = [&](const UnitDeployController& group) {
        for (const UnitDeployConfig& unit : group.UnitDeployConfigs) units.insert(unit.Id);
    };
    for (const DeployUnit* unit : scene.GetAllInChildren<DeployUnit>()) units.insert(unit->UnitId);
    // Reaches components that inherit their group, such as DeployUnitArea. Spawners hold theirs
    // inside lists of waves, hence the loops below.
    for (const UnitDeployController* group : scene.GetAllInChildren<UnitDeployController>()) add(*group);
    for (const UnitSpawnObject* waves : scene.GetAllInChildren<UnitSpawnObject>())
        for (const UnitCombinationWare& wave : waves->UnitCombinationWares) add(wave.UnitDeploy);
    for (const EndLessUnitSpawnObject* waves : scene.GetAllInChildren<EndLessUnitSpawnObject>())
        for (const UnitCombinationWare& wave : waves->UnitCombinationWares) add(wave.UnitDeploy);
    return units;
}

// The team, and whom its summons bring now and then.
std::set<int> Horde() {
    UserData& player = UserData::Instance();
    std::set<int> units;
    for (const int id : player.GetSelectTeam().UnitIds) {
        const UnitDataConfig* unit = ConfigComponent::Get<UnitDatabase>()->FindUnit(id);
        const ZombieDetailData* owned = player.GetZombieDetailData(id);
        // A unit without a record of its own counts as level 1. If the unit or its step isn't
        // found, only its own id goes in.
        const UpgradeConfig* step = unit ? unit->GetUpgradeConfig(owned ? owned->Level : 1) : nullptr;
        units.insert(id);
        if (step) units.insert(step->SwitchUnitId);
    }
    return units;
}

// An unknown look gives an empty set, and animations without frames are passed over. Every frame
// is looked up, as one animation may be spread over several pages.
PageSet PagesOf(std::string_view look) {
    PageSet pages = 0;
    if (const SpriteSheetAnimator* animator = ConfigComponent::Get<SpriteSheetDatabase>()->FindAnimator(look))
        for (const SpriteSheetAnimation& animation : animator->Animations)
            if (const auto& frames = animation.SpriteAnimationData)
                for (const std::string& sprite : frames->Sprites)
                    pages |= PageOf(ReadOnlySpriteData::Find(sprite).Value);
    return pages;
}

// Accepts null, so callers can pass on the result of a skin lookup unchecked.
PageSet PagesOf(const UnitSkinSpriteConfig* looks) {
    PageSet pages = 0;
    if (!looks) return pages;
    for (const std::string& look : looks->SpriteSheetAnimator) pages |= PagesOf(look);
    return pages;
}

} // namespace

PageSet NeededPictures(const Object& scene) {
    PageSet pages = 0;
    UserData& player = UserData::Instance();
    for (const int unit : Horde()) pages |= PagesOf(player.GetZombieSkinSpriteConfig(unit));
    // Both looks are taken for units of the scene, since either may be shown; the horde above
    // needs only the zombie one.
    for (const int unit : UnitsIn(scene)) // prisoners among them
        pages |= PagesOf(player.GetHumanSkinSpriteConfig(unit)) | PagesOf(player.GetZombieSkinSpriteConfig(unit));
    // All weapons, not only those of this scene's libraries.
    for (const SpriteUvScaleData& weapon : ReadOnlySpriteData::WeaponSpriteUvScaleDataArray)
        pages |= PageOf(weapon.Value);
    const auto& things = *ConfigComponent::Get<StaticUnitDatabase>();
    for (const DeployStaticUnit* place : scene.GetAllInChildren<DeployStaticUnit>())
        if (const StaticUnitDataConfig* thing = things.Find(place->AssetGuid))
            pages |= PageOf(ReadOnlySpriteData::Find(thing->Sprite).Value);
    return pages;
}

PageSet ExpectedPictures(const Object& scene) {
    PageSet pages = NeededPictures(scene);
    // Company names looks, not units, so it goes straight to the animators.
    for (const int unit : UnitsIn(scene))
        if (const UnitSkinSpriteConfig* looks = UserData::Instance().GetHumanSkinSpriteConfig(unit))
            for (const std::string& other : looks->Company) pages |= PagesOf(other);
    for (const SpriteUvScaleData& emoji : ReadOnlySpriteData::EmojiSpriteDataArray) pages |= PageOf(emoji.Value);
    for (const auto& effect : ConfigComponent::Get<EcsParticleDatabase>()->SpriteSheetParticle)
        for (const std::string& sprite : effect.Sprites) pages |= PageOf(ReadOnlySpriteData::Find(sprite).Value);
    return pages;
}

// The mean over the pages in the set, each weighing the same: one page complete and another half
// there give 0.75. The set must hold at least one page, as the sum is divided by their number.
float ArrivedShare(PageSet pictures) {
    float share = 0;
    // Page n is bit n of the set and also the number in the file name.
    for (int page = 0; page < Texture::MostPages; ++page)
        if (pictures >> page & 1) share += Arrival::Share("Atlas/battle" + std::to_string(page) + ".page");
    return share / static_cast<float>(std::popcount(pictures));
}

} // namespace Dusktide
