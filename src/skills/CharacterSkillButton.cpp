/*
 * Runs one skill slot in battle, from the tap that arms it to the end of its cool-down. Refresh
 * looks up the skill at the player's level and starts loading its template; arming creates the
 * skill object from it, and Begin gives that object its numbers and a way back to this button. The
 * logic then reports a use or a cancel, and either leads to ShowColdDown. ShowState redraws the
 * button from the armed, sealed and resting states, so it has to follow a change to them.
 */
#include "skills/CharacterSkillButton.h"

#include "battle/world/LevelAttempt.h"
#include "engine/app/Elements.h"
#include "engine/core/Format.h"
#include "engine/ui/TweenUi.h"
#include "framework/audio/AudioComponent.h"
#include "framework/debug/Log.h"
#include "framework/utility/Coroutine.h"
#include "playerdata/UserData.h"
#include "skills/SkillLogic.h"
#include "tables/ConfigComponent.h"
#include "tables/Game.h"
#include "tables/Words.h"

namespace Dusktide {

using KorvaneFramework::Runtime::AudioEnum;
void CharacterSkillButton::OnCreate() {
    Button->Clicked.Add(this, [this] {
        if (IsOn())
            OnSkillCancel();
        else if (m_Config)
            Arm();
    });
    LockMask->Get<Dusktide::Button>()->Clicked.Add(
        this, [this] { Game::SpawnTip->Hint(Elements::PlaceOf(Owner()).Center(), Words(m_WhySealed)); });
    ShowState();
}

void CharacterSkillButton::UpdateData(int skillId) {
    // Refresh loads a template only when it holds none, so the old skill's must be let go here, or
    // the new skill would run with it.
    if (std::exchange(m_SkillId, skillId) != skillId) m_Template.Release();
    Refresh();
}

void CharacterSkillButton::Refresh() {
    const int level = UserData::Instance().GetSkillLevel(m_SkillId);
    // Level 0 means the player doesn't have the skill: config and step stay null, and ShowState
    // hides the button.
    m_Config = level ? ConfigComponent::Get<CharacterSkillDatabase>()->GetCharacterSkillConfig(m_SkillId) : nullptr;
    m_Step = m_Config ? m_Config->GetUpgradeConfig(level) : nullptr;
    if (m_Step) m_ColdDownTime = m_Step->ColdDown;
    if (m_Config) Icon->Sprite = SpriteAtlas::Find(m_Config->Icon);
    if (m_Config && !m_Template.IsValid()) m_Template = Assets::Load(m_Config->SkillLogicReference);
    ReleaseSkillObject();
    ShowState();
}

// The cool-down belongs to the attempt and is found by skill id, so giving this slot another skill
// doesn't wipe it out.
Value& CharacterSkillButton::Rest() const { return LevelAttempt::Current().SkillColdDown[m_SkillId]; }

void CharacterSkillButton::ShowState() {
    const bool rests = Rest().CurrentValue > 0;
    constexpr Color armed{100 / 255.0f, 100 / 255.0f, 101 / 255.0f, 1};
    Button->Owner().SetActive(m_Config);
    Icon->Color = IsOn() ? armed : White;
    Active->SetActive(IsOn() && !rests);
    ColdDown->Owner().SetActive(rests);
    LockMask->SetActive(m_IsSealed);
    LockIcon->SetActive(m_IsSealed);
    Button->Interactable = !m_IsSealed && !rests;
}

const SkillLogicBase* CharacterSkillButton::Logic() const {
    return m_SkillObject ? m_SkillObject->Get<SkillLogicBase>() : nullptr;
}

void CharacterSkillButton::Arm() {
    if (Armed) Armed->OnSkillCancel();
    Armed = this;
    if (m_Step)
        m_Template.OnComplete(this, [this](const AssetHandle& load) {
            // Loading may end after the player has disarmed the skill, or when its object exists
            // already; neither may create another one.
            if (IsOn() && !m_SkillObject) Begin(load.Get<Template>().get());
        });
    Game::Audio->PlayUISound(AudioEnum::UISound_UseSkill);
    ShowState();
}

void CharacterSkillButton::Begin(const Template* skill) {
    if (skill) m_SkillObject = &skill->Instantiate(SkillLogicBase::Scene());
    SkillLogicBase* logic = m_SkillObject ? m_SkillObject->Get<SkillLogicBase>() : nullptr;
    if (!logic || !m_Step->Para) {
        KorvaneFramework::Log::Error("The skill {0} has no logic or no numbers; it can't be used.", m_SkillId);
        return OnSkillCancel();
    }
    logic->SkillPara = m_Step->Para;
    logic->CharacterSkillButton = this;
    // Other skills stay armed and wait for a tap on the field.
    if (!m_Config->IsPromptUse) return;
    ShowEffect(0.7f);
    // OnPromptUse may destroy the very object that is being set up here, so it waits for the next
    // frame.
    logic->Start(KorvaneFramework::Runtime::Utility::Coroutine::NextFrameMethod([logic] { logic->OnPromptUse(); }));
}

// To take back a skill that has struck already is no way around its cool-down, which has begun by then, or begins as it
// is released.
void CharacterSkillButton::OnSkillCancel() {
    ReleaseSkillObject();
    // Looked at only after the release, so that a cool-down begun there is kept; otherwise a short
    // one of 1 follows, scaled like the others.
    if (Rest().CurrentValue <= 0) ShowColdDown(1);
    ShowState();
}

void CharacterSkillButton::ReleaseSkillObject() {
    if (IsOn()) Armed = nullptr;
    if (m_SkillObject) m_SkillObject->Destroy();
    m_SkillObject = nullptr;
}

void CharacterSkillButton::ShowColdDown(float time) {
    const LevelAttempt& attempt = LevelAttempt::Current();
    const float total = time * attempt.GetStatValue(StatType::SkillColdDown) * attempt.SkillColdDownRatio;
    Value& rest = Rest();
    // A time of 20 with a stat of 0.9 and a ratio of 0.5 gives 9. With 5 left the 5 stay; with 12
    // left they drop to 9. A total of 0 ends a running cool-down.
    if (rest.CurrentValue > 0 && rest.CurrentValue <= total) return;
    rest = Value(std::max(total, 0.0f));
    ShowState();
}

void CharacterSkillButton::OnUpdate() {
    // ShowState hides this image once nothing is left, so the closing steps below run once for
    // each cool-down.
    if (!ColdDown->Owner().IsActive()) return;
    const auto [total, left] = Rest();
    ColdDown->FillAmount = left > 0 ? left / total : 0;
    // Rounded up, so 2.1 shows as 3 and 0 is never shown while the skill rests. A total of 1 or
    // less gets no number.
    ColdDownTime->Content = total > 1 ? std::to_string(static_cast<int>(std::ceil(left))) : "";
    if (left > 0) return;
    ShowState();
    // The last sweep left the slider at 1, so it must go back to 0 or there would be nothing to
    // see.
    Icon->OwnMaterial().Values["_WaveSlider"] = {0.0f};
    TweenMaterial(*Icon, "_WaveSlider", 1, 1.5f);
}

void CharacterSkillButton::SetSealState(bool isSeal, const char* why) {
    m_IsSealed = isSeal;
    // Only the pointer is kept, so the text must live as long as the button may show it.
    m_WhySealed = why;
    if (isSeal && IsOn()) OnSkillCancel(); // it would take every tap, and the player couldn't take it back
    ShowState();
}

void CharacterSkillButton::ShowEffect(float lifeTime) {
    Object& burst = Effect->Owner().Clone(Owner());
    burst.SetActive(true);
    TweenScale(burst, {2.4f, 2.4f, 1}, lifeTime);
    TweenAlpha(*burst.Get<Image>(), 0, lifeTime).OnComplete([&burst] { burst.Destroy(); });
}

} // namespace Dusktide
