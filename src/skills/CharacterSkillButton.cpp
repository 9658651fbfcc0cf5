#include "skills/CharacterSkillButton.h"

#include "battle/world/LevelAttempt.h"
#include "battle/world/TimeSystem.h"
#include "engine/core/Format.h"
#include "engine/ui/TweenUi.h"
#include "framework/audio/AudioComponent.h"
#include "framework/debug/Log.h"
#include "framework/utility/Coroutine.h"
#include "playerdata/UserData.h"
#include "skills/SkillLogic.h"
#include "tables/ConfigComponent.h"
#include "tables/Game.h"

namespace Dusktide {

using KorvaneFramework::Runtime::AudioEnum;
void CharacterSkillButton::OnCreate() {
    Button->Clicked.Add(this, [this] {
        if (IsOn())
            OnSkillCancel();
        else if (m_Config)
            Arm();
    });
    ShowState();
}

void CharacterSkillButton::UpdateData(int skillId) {
    m_SkillId = skillId;
    Refresh();
}

void CharacterSkillButton::Refresh() {
    const int level = UserData::Instance().GetSkillLevel(m_SkillId);
    m_Config = level ? ConfigComponent::Get<CharacterSkillDatabase>()->GetCharacterSkillConfig(m_SkillId) : nullptr;
    m_Step = m_Config ? m_Config->GetUpgradeConfig(level) : nullptr;
    if (m_Step) m_ColdDownTime = m_Step->ColdDown;
    if (m_Config) Icon->Sprite = SpriteAtlas::Find(m_Config->Icon);
    ReleaseSkillObject();
    ShowState();
}

void CharacterSkillButton::ShowState() {
    constexpr Color armed{100 / 255.0f, 100 / 255.0f, 101 / 255.0f, 1};
    Button->Owner().SetActive(m_Config);
    Icon->Color = IsOn() ? armed : White;
    Active->SetActive(IsOn() && m_Remaining <= 0);
    ColdDown->Owner().SetActive(m_Remaining > 0);
    LockMask->SetActive(m_IsSealed);
    LockIcon->SetActive(m_IsSealed);
    Button->Interactable = !m_IsSealed && m_Remaining <= 0;
}

const SkillLogicBase* CharacterSkillButton::Logic() const {
    const Object* instance = m_SkillObject.Instance();
    return instance ? instance->Get<SkillLogicBase>() : nullptr;
}

void CharacterSkillButton::Arm() {
    if (Armed) Armed->OnSkillCancel();
    Armed = this;
    if (m_Step) {
        m_SkillObject = Assets::Instantiate(m_Config->SkillLogicReference, SkillLogicBase::Scene());
        m_SkillObject.OnComplete(this, [this](const AssetHandle& load) { Begin(load); });
    }
    Game::Audio->PlayUISound(AudioEnum::UISound_UseSkill);
    ShowState();
}

void CharacterSkillButton::Begin(const AssetHandle& load) {
    SkillLogicBase* logic = load.Instance() ? load.Instance()->Get<SkillLogicBase>() : nullptr;
    if (!logic || !m_Step->Para) {
        KorvaneFramework::Log::Error("The skill {0} has no logic or no numbers; it can't be used.", m_SkillId);
        return OnSkillCancel();
    }
    logic->SkillPara = m_Step->Para;
    logic->CharacterSkillButton = this;
    if (!m_Config->IsPromptUse) return;
    ShowEffect(0.7f);
    logic->Start(KorvaneFramework::Runtime::Utility::Coroutine::NextFrameMethod([logic] { logic->OnPromptUse(); }));
}

// To take back a skill that has struck already is no way around its cool-down, which has begun by then, or begins as it
// is released.
void CharacterSkillButton::OnSkillCancel() {
    ReleaseSkillObject();
    if (m_Remaining <= 0) ShowColdDown(1);
    ShowState();
}

void CharacterSkillButton::ReleaseSkillObject() {
    if (IsOn()) Armed = nullptr;
    m_SkillObject.Release();
}

void CharacterSkillButton::ShowColdDown(float time) {
    const float total =
        time * UserData::Instance().GetStatValue(StatType::SkillColdDown) * LevelAttempt::Current().SkillColdDownRatio;
    if (m_Remaining > 0 && m_Remaining <= total) return;
    m_Total = m_Remaining = std::max(total, 0.0f);
    ShowState();
}

void CharacterSkillButton::OnUpdate() {
    if (m_Remaining <= 0) return;
    m_Remaining -= TimeSystem::DeltaTime();
    ColdDown->FillAmount = m_Remaining / m_Total;
    const int seconds = static_cast<int>(std::ceil(m_Remaining));
    ColdDownTime->Content = m_Total > 1 ? std::to_string(seconds) : "";
    if (m_Remaining > 0) return;
    ShowState();
    Icon->OwnMaterial().Values["_WaveSlider"] = {0.0f};
    TweenMaterial(*Icon, "_WaveSlider", 1, 1.5f);
}

void CharacterSkillButton::SetSealState(bool isSeal) {
    m_IsSealed = isSeal;
    ShowState();
}

void CharacterSkillButton::ShowEffect(float lifeTime) {
    Object& burst = Effect->Owner().Clone(Owner());
    burst.SetActive(true);
    TweenScale(burst, {2.4f, 2.4f, 1}, lifeTime);
    TweenAlpha(*burst.Get<Image>(), 0, lifeTime).OnComplete([&burst] { burst.Destroy(); });
}

} // namespace Dusktide
