#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "tables/player/MotherBaseBuildingDatabase.h"

namespace Dusktide {

using namespace Engine;

// What the player has and needs of one thing.
struct Demand {
    SpritePtr Icon;
    std::string Text; // "120/150"
    bool IsEnough = false;
};
std::vector<Demand> DemandsOf(const std::vector<CurrencyReward>& costs);
std::vector<Demand> DemandsOf(const MotherBaseBuildingConfig& building); // to build it

bool CanAffordAll(const std::vector<CurrencyReward>& costs);
bool CanConstruct(const MotherBaseBuildingConfig& building);
void PayAll(const std::vector<CurrencyReward>& costs);

// One of them on the screen. Made of the first cell of a row, which stays as the pattern.
class DemandItem final : public Component {
public:
    Ref<Image> Icon;
    Ref<Engine::Text> Label;
    Ref<Object> Enough; // a tick, where there is one

    static void ShowAll(Object& row, const std::vector<Demand>& demands);

private:
    void Init(const Demand& demand);
};
REFLECT_DERIVED(DemandItem, Component, Icon, Label, Enough)

} // namespace Dusktide
