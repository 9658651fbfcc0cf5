/*
 * Shows the Lighthouse's power in two ways: as one child picked when the component is enabled, and
 * as a bar whose length and colours follow on every update.
 */
#include "home/LighthousePower.h"

#include "playerdata/UserData.h"
#include "tables/Constant.h"

namespace Dusktide {

using Constant::Bytes;

namespace {

struct PowerLook {
    float From;
    Color Fill, Center;
};
constexpr PowerLook Looks[] = {
    {0, Bytes(177, 185, 185), Bytes(137, 148, 149)},   {100, Bytes(131, 131, 174), Bytes(97, 94, 142)},
    {150, Bytes(166, 208, 237), Bytes(131, 158, 198)}, {170, Bytes(235, 189, 175), Bytes(194, 121, 109)},
    {190, Bytes(233, 216, 171), Bytes(224, 192, 135)}, {200, Bytes(239, 233, 179), Bytes(243, 233, 135)}};

} // namespace

void LightHousePowerControl::OnEnable() {
    const float power = UserData::Instance().UserWorld.LighthouseOrganization.Power.CurrentValue;
    // As Values ascend, the count is one more than the index of the last value reached: with 0,
    // 50, 100 and a power of 60 it is 2, so child 1 shows. Below the first value no child does.
    const auto reached = std::ranges::count_if(Values, [power](float value) { return value <= power; });
    for (Object* stage : Owner().Children()) stage->SetActive(stage->SiblingIndex() == reached - 1);
}

void LighthouseOrganizationPowerBar::OnUpdate() {
    const LighthouseOrganization& lighthouse = UserData::Instance().UserWorld.LighthouseOrganization;
    Bar->SetActive(lighthouse.Active);
    const float power = lighthouse.Power.CurrentValue;
    const PowerLook* look = Looks;
    // The last entry reached wins, so Looks must stay ascending: 160 takes the colours of 150.
    for (const PowerLook& next : Looks)
        if (power >= next.From) look = &next;
    Fill->FillAmount = Center->FillAmount = std::clamp(power / lighthouse.Power.OriginalValue, 0.0f, 1.0f);
    Fill->Color = look->Fill;
    Center->Color = look->Center;
}

} // namespace Dusktide
