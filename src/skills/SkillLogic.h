#pragma once

#include "engine/scene/Tween.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Image.h"
#include "tables/player/CharacterSkillDatabase.h"

#include <optional>

namespace Dusktide {

class CharacterSkillButton;

// An armed skill. It lies over the whole battlefield and takes the taps; drags still move the camera. Its tweens and
// routines belong to it, so that nothing of it acts any more once it is released.
class SkillLogicBase : public Component, public PointerHandler {
public:
    std::shared_ptr<const CharacterSkillPara> SkillPara;
    Ref<Dusktide::CharacterSkillButton> CharacterSkillButton; // that armed it
    Ref<Image> Range;                                         // marks the ground that a tap would reach
    std::string Effect;                                       // the template that it leaves where it acts
    std::string Hint;                                         // the key of what the player should do now

    virtual void OnPointerClick(Float2 at) = 0;
    virtual void OnPromptUse() {} // without a tap, as the table's IsPromptUse wants it

    static Object& Scene(); // for what belongs to the level

    bool Handles(PointerEventKind kind) const override;
    void OnPointer(PointerEventKind kind, PointerEvent& event) override;

protected:
    void OnStart() override;
    void OnUpdate() override;

    virtual float Radius() const { return 0; } // world units
    static void SetRadius(Image& circle, float radius);
    Tween Strike(Float2 at); // from now on the mark stays there; it shoots up, which takes as long as the tween
    void LeaveEffect(Float2 at, std::function<void(Object&)> begin = {}) const;
    static void Refuse(Float2 at, const char* reason); // the key of a text
    static bool IsWalkable(Float2 at);                 // else the player is told why not
    void LetGo();                                      // taps summon zombies again, though it isn't over
    void OnSkillUse();                                 // the effect is given: the cool-down begins, and the use counts
    void Dispose();

private:
    bool IsSecondOfDoubleTap(Float2 at);
    void MoveTo(Float2 at);
    std::optional<Float2> m_Finger; // that may still become a tap
    bool m_IsAiming = true;
    double m_TapTime = -1;
    Float2 m_TapPlace;
};
REFLECT_DERIVED(SkillLogicBase, Component, Range, Effect, Hint)

// Para: the skill's own numbers.
template <class TPara> class SkillLogic : public SkillLogicBase {
protected:
    const TPara& Para() const { return dynamic_cast<const TPara&>(*SkillPara); }
};

} // namespace Dusktide
