#pragma once

#include "levels/touch/WorldTap.h"
#include "playerdata/ChapterInfo.h"
#include "ui/Dialog.h"

namespace Dusktide {

struct LevelDataConfig;

// Stands on the map for a level. A tap brings the camera here and opens the level's dialog.
class Sign final : public WorldTap {
public:
    const Dusktide::LevelDataConfig* LevelDataConfig = nullptr;
    std::optional<Dusktide::LevelInfo> LevelInfo; // of an offer for a limited time

    // Its dialog comes or is there.
    bool HasClick() const { return s_Clicked.Get() == this && (!s_Dialog.IsOpen || *s_Dialog.IsOpen); }
    void ShowLevelDialog();

private:
    void OnTap() override;

    static inline Ref<Sign> s_Clicked; // another tap takes the camera away, and with it the earlier one's dialog
    static inline DialogHandle s_Dialog;
};
REFLECT_DERIVED(Sign, WorldTap)

} // namespace Dusktide
