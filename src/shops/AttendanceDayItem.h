#pragma once

#include "engine/core/DateTime.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "tables/player/AttendanceRewardConfig.h"
#include "ui/UIObject.h"

namespace Dusktide {

// A day of the calendar; its user data is the number of the day. A tap takes what it brings, when it is its turn.
class AttendanceDayItem final : public UIObject<AttendanceRewardConfig> {
public:
    Ref<Image> Icon;
    Ref<Object> Active; // today's
    Ref<Text> Day, Title;
    Ref<Text> Desc; // of the last one
    Ref<Button> ClaimButton;
    Ref<Object> AlreadyClaim; // the stamp
    Ref<Button> DoubleBtn;    // once more, for a film

    Signal<> OnClaim;

    void UpdateData(const AttendanceRewardConfig& value, const std::any& userData) override;

    // Counts the day, gives what it brings and saves both. False when it isn't its turn.
    static bool Claim(const AttendanceRewardConfig& config, int day, DateTime now);
    static bool ClaimAgain(const AttendanceRewardConfig& config); // any of them, once a day

protected:
    void OnCreate() override;

private:
    void Tap();
    void Stamp();

    int m_Day = 0;
};
REFLECT_DERIVED(AttendanceDayItem, UIObjectBase, Icon, Active, Day, Title, Desc, ClaimButton, AlreadyClaim, DoubleBtn)

} // namespace Dusktide
