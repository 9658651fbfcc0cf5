#pragma once

#include "home/people/Stroller.h"
#include "levels/touch/WorldTap.h"
#include "playerdata/SavedRecords.h"

namespace Dusktide {

// A character of the story who lives at the home base. On some days he has something to say.
class MotherBaseFreePerson final : public WorldTap {
public:
    Ref<Object> CanChatTip;

    void Init(MotherBaseFreePersonData& person); // saved with the player
    void Tap() { OnTap(); }

protected:
    void OnTap() override;
    bool IsTappedFirst() const override { return m_IsCanClick; } // a house may stand before him

private:
    Routine Chat();
    MotherBaseFreePersonData* Person() const; // nothing when another player has been loaded

    static inline RoutineHandle s_Chat; // one speaks at a time
    int m_UnitId = -1;
    bool m_IsCanClick = false;
};
REFLECT_DERIVED(MotherBaseFreePerson, WorldTap, CanChatTip)

} // namespace Dusktide
