#include "home/people/HordeAtHome.h"

#include "engine/core/Random.h"
#include "home/people/Stroller.h"
#include "playerdata/UserData.h"

namespace Dusktide {

void HordeAtHome::OnStart() {
    const UserData& player = UserData::Instance();
    std::vector<int> kinds;
    for (const auto& [unit, zombie] : player.ZombieDetailDic) kinds.push_back(unit);
    const size_t crowd = 4 + player.CompleteLevelDetailDic.size() / 2 + kinds.size();
    for (size_t i = 0; i < std::min(Places.size(), crowd) && !kinds.empty(); ++i) {
        Object& person = Person->Clone(Owner());
        person.Rectangle->AnchoredPosition = Places[i]->Rectangle->AnchoredPosition;
        auto& stroller = *person.Get<Stroller>();
        stroller.Sits = Places[i]->Name.starts_with("Sit");
        stroller.Figure->ShowUnit(kinds[i % kinds.size()]);
        person.SetActive(true);
    }
}

void SortByDepth::OnLateUpdate() {
    std::vector<Object*> things;
    for (Object* thing : Owner().Children()) things.push_back(thing);
    const auto height = [](const Object* thing) { return thing->Rectangle->AnchoredPosition.Y; };
    if (std::ranges::is_sorted(things, std::greater(), height)) return;
    std::ranges::stable_sort(things, std::greater(), height);
    for (size_t i = 0; i < things.size(); ++i) things[i]->SetSiblingIndex(static_cast<int>(i));
}

} // namespace Dusktide
