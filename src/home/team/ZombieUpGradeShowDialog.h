#pragma once

#include "ui/Dialog.h"

namespace Dusktide {

struct ZombieUpGradeShowData {
    int NowLevel; // before it grew
    std::string ZombieSprite;
    int ZombieId;
    std::vector<int> UnLockSkinList; // that the new level has brought
};

// Celebrates a zombie's new level, and then shows the skins that came with it, one after the other.
class ZombieUpGradeShowDialog final : public Dialog {
protected:
    void Init(const std::any& userData) override;
    void OnOpen() override;

private:
    Routine UpDateUpgradeEffect();
    void UpDateNewSkin(); // the next one, or the end

    ZombieUpGradeShowData m_Data{};
    size_t m_SkinIndex = 0;
};
REFLECT_DERIVED(ZombieUpGradeShowDialog, Dialog)

} // namespace Dusktide
