#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "tables/player/AttendanceRewardConfig.h"
#include "ui/Dialog.h"

namespace Dusktide {

// What another day of the calendar brings. A tap puts it away.
class AttendanceDayDialog final : public Dialog {
public:
    struct Data {
        Dusktide::AttendanceRewardConfig AttendanceRewardConfig;
        int Day = 1;
    };

    Ref<Image> Icon;
    Ref<Text> Title, TipInfo, Desc;

protected:
    void Init(const std::any& userData) override;
    void OnOpen() override;
    void OnDispose() override;
};
REFLECT_DERIVED(AttendanceDayDialog, Dialog, Icon, Title, TipInfo, Desc)

} // namespace Dusktide
