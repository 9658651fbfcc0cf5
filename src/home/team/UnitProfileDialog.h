#pragma once

#include "engine/ui/Toggle.h"
#include "ui/Dialog.h"

namespace Dusktide {

struct UnitDataConfig;
struct ZombieDetailData;

// What one of the player's zombies is and does, how it grows, and what it wears. Opened with its id.
class UnitProfileDialog final : public Dialog {
public:
    const Dusktide::UnitDataConfig* UnitDataConfig = nullptr;

    Ref<Toggle> Info, Upgrade, Skin;
    Ref<Object> InfoPanel, UpgradePanel, SkinPanel;

protected:
    void Init(const std::any& userData) override;
    void OnOpen() override;
    void OnDispose() override;

private:
    const ZombieDetailData& Zombie() const;
    void AddTab(Toggle& tab, Object& page);
    void UpdateInfoPanel();
    void UpdateUpgradePanel();
    void ShowData(const Object& data, bool isNextShown) const;
    void ShowNextStep(const Object& panel) const;
    void ShowExperience(const Object& panel) const;
    void UseExpBottle();
    void LevelUp();

    void UpdateSkinPanel();
    void ShowPictures(const std::vector<std::string>& sprites, bool isHidden);
    void EquipSkin();

    int m_SelectSkinIndex = -1;
};
REFLECT_DERIVED(UnitProfileDialog, Dialog, Info, Upgrade, Skin, InfoPanel, UpgradePanel, SkinPanel)

} // namespace Dusktide
