/*
 * Lets the zombies around one tap share health through ShareOfBloodInRangeZombie, then shows the
 * mark striking and fading before the skill ends.
 */
#include "battle/units/UnitSkills.h"
#include "engine/core/Format.h"
#include "engine/ui/TweenUi.h"
#include "skills/SkillLogic.h"

namespace Dusktide {

struct ShareOfBloodPara final : CharacterSkillPara {
    float Radius = 0;

    std::vector<std::string> GetPara() const override { return {Format("{0:F1}", Radius)}; }
};
REFLECT_DERIVED(ShareOfBloodPara, CharacterSkillPara, Radius)

// The horde around the tap shares its health.
class ShareOfBlood final : public SkillLogic<ShareOfBloodPara> {
    float Radius() const override { return Para().Radius; }

    void OnPointerClick(Float2 at) override {
        // The exchange sets the flag and returns its old value: the first tap reads false and goes
        // on, a later one reads true and stops.
        if (std::exchange(IsHasClick, true)) return;
        ShareOfBloodInRangeZombie(at.X, at.Y, Radius());
        LeaveEffect(at);
        OnSkillUse();
        // The fade follows the 0.3 seconds of Strike and takes one second more, so Dispose comes
        // after about 1.3 seconds.
        Strike(at).Then(TweenAlpha(*Range, 0, 1).OnComplete([this] { Dispose(); }));
    }

    bool IsHasClick = false;
};
REFLECT_DERIVED(ShareOfBlood, SkillLogicBase)

} // namespace Dusktide
