/*
 * Fills the home base with the player's zombies and keeps figures in drawing order. HordeAtHome
 * collects the kinds once at the start and clones a person for each place it fills. SortByDepth
 * works on its own object's children after each frame's updates.
 */
#include "home/people/HordeAtHome.h"

#include "engine/core/Random.h"
#include "home/people/Stroller.h"
#include "playerdata/UserData.h"
#include "tables/ConfigComponent.h"
#include "tables/units/UnitDatabase.h"
#include "tables/units/UnitSkinDatabase.h"

namespace Dusktide {

void HordeAtHome::OnStart() {
    const UserData& player = UserData::Instance();
    std::vector<int> kinds;
    for (const auto& [id, zombie] : player.ZombieDetailDic) {
        const UnitDataConfig* unit = ConfigComponent::Get<UnitDatabase>()->FindUnit(id);
        if (!unit) continue;
        for (const int each : unit->WithCompany()) {
            // Who only comes along in battle, and not at every level, shows here what he has been given to wear.
            const UnitSkinSpriteConfig* skin = player.GetZombieSkinSpriteConfig(each);
            if (each == id || (skin && skin->SkinGetStyle != SkinGetStyle::InitGet)) kinds.push_back(each);
        }
    }
    // Ten finished levels and three kinds make 4 + 5 + 3 = 12 people, if there are that many
    // places.
    const size_t crowd = 4 + player.CompleteLevelDetailDic.size() / 2 + kinds.size();
    for (size_t i = 0; i < std::min(Places.size(), crowd) && !kinds.empty(); ++i) {
        Object& person = Person->Clone(Owner());
        person.Rectangle->AnchoredPosition = Places[i]->Rectangle->AnchoredPosition;
        auto& stroller = *person.Get<Stroller>();
        stroller.Sits = Places[i]->Name.starts_with("Sit");
        // Starts over when the kinds run out: with three, the fourth person shows the first again.
        stroller.Figure->ShowUnit(kinds[i % kinds.size()]);
        person.SetActive(true);
    }
}

void SortByDepth::OnLateUpdate() {
    std::vector<Object*> things;
    for (Object* thing : Owner().Children()) things.push_back(thing);
    const auto height = [](const Object* thing) { return thing->Rectangle->AnchoredPosition.Y; };
    // Leaves the siblings alone while the order holds. Larger Y comes first, so lower figures are
    // drawn over higher ones.
    if (std::ranges::is_sorted(things, std::greater(), height)) return;
    // Stable, so that figures at equal height don't swap places.
    std::ranges::stable_sort(things, std::greater(), height);
    for (size_t i = 0; i < things.size(); ++i) things[i]->SetSiblingIndex(static_cast<int>(i));
}

} // namespace Dusktide
