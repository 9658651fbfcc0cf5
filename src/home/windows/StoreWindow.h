#pragma once

#include "engine/ui/ScrollRect.h"
#include "engine/ui/Toggle.h"
#include "home/windows/UpgradeItem.h"
#include "ui/Windows.h"

namespace Dusktide {

// An upgrade or a skill on the tree that grows out of the player's head.
class Milestone final : public Component {
public:
    Ref<Image> Glow, Icon;
    Ref<Object> Lock;
    Ref<Text> Count;

    struct Value {
        std::string Icon;
        int UnlockLevel; // of levels that open it; 0: no say
    };
    enum class State { Open, Next, Locked };
    void Show(const Value& value, State state);
};
REFLECT_DERIVED(Milestone, Component, Glow, Icon, Lock, Count)

// The player's own upgrades: mind, body and skills. It can be opened in battle too, which then runs slowly.
class StoreWindow final : public Windows {
public:
    Ref<Object> Scenery; // not in battle
    Ref<Object> Shade;   // only in battle: over its counters, and a tap on the field leads back to it
    Ref<ScrollRect> Items;
    std::vector<Ref<Toggle>> Toggles; // by upgrade type
    Ref<Text> Title, Level, Source;   // of the tab; where its currency comes from
    Ref<Text> NextDesc, NextCount;    // of the upgrade that opens next
    Ref<Image> NextIcon, NextFill;
    std::vector<Ref<Milestone>> Milestones;

    static bool CanBuy(UpgradeType type); // anything of it, now

protected:
    void OnInit() override;
    void OnShow(const std::any& userData) override;
    void OnHide(const std::any& userData) override;
    void OnUpdate() override;

private:
    void Select(UpgradeType type);
    void ShowWhatCanBeBought(UpgradeType type);
    void RefreshUpgradeItem(UpgradeType type);
    void RefreshCharacterSkill();
    void RefreshUpgradeHeader(UpgradeType type);
    void RefreshNext(UpgradeType type, const UpgradeEffectConfig* next);
    void ShowMilestones(const std::vector<Milestone::Value>& values, ptrdiff_t open, bool hasNext);
    void OnBought(const UpgradeEffectConfig& upgrade);

    UpgradeType m_CurrentUpgradeType = UpgradeType::Ability;
    bool m_IsInBattle = false;
};
REFLECT_DERIVED(StoreWindow, Windows, Scenery, Shade, Items, Toggles, Title, Level, Source, NextDesc, NextCount,
                NextIcon, NextFill, Milestones)

} // namespace Dusktide
