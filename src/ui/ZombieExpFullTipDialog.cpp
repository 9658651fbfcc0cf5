/*
 * Plays a short scene for one zombie: its picture, a bar that fills from zero, then the word MAX,
 * a tip and a sentence with its name. Init looks up the data and starts the bar, and ShowFull
 * takes over once the bar is full.
 */
#include "ui/ZombieExpFullTipDialog.h"

#include "engine/core/Format.h"
#include "engine/ui/TweenUi.h"
#include "framework/audio/AudioComponent.h"
#include "playerdata/UserData.h"
#include "tables/ConfigComponent.h"
#include "tables/Game.h"
#include "tables/Words.h"
#include "tables/units/UnitDatabase.h"

namespace Dusktide {

constexpr const char* LearnedAllKey = "[ZombieExpFullTipDialog.9dc907b78aaa0b048281412c80165c80]";

void ZombieExpFullTipDialog::Init(const std::any& userData) {
    // Bound before the lookups, so that the button closes the dialog even when the id leads to
    // nothing.
    Continue->Clicked.Add(this, [this] { Dispose(); });
    // Each lookup depends on the one before it, so a unit that isn't null means that id and zombie
    // aren't either.
    const int* id = std::any_cast<int>(&userData);
    const ZombieDetailData* zombie = id ? UserData::Instance().GetZombieDetailData(*id) : nullptr;
    const UnitDataConfig* unit = zombie ? ConfigComponent::Get<UnitDatabase>()->FindUnit(*id) : nullptr;
    if (!unit) return;
    Icon->Sprite = SpriteAtlas::Find(unit->Sprite);
    Icon->SetNativeSize();
    const Float3 place = Icon->Owner().Rectangle->LocalPosition();
    if (unit->CanJump) JumpLocal(Icon->Owner(), place, 10, 5, 1.5f).SetEase(Ease::Linear);

    constexpr float fullWidth = 460;
    // The number is worked out from the width: with a need of 200, a width of 230 out of 460 reads
    // 100/200.
    const auto grow = [this, need = zombie->NeedExp()](float width) {
        ExpProgress->SetSize({width, ExpProgress->Size().Y});
        ExpLabel->Content = Format("{0:F0}/{1}", width / fullWidth * static_cast<float>(need), need);
    };
    // Empties the bar at once instead of leaving the template's width until the tween first steps.
    grow(0);
    TweenValue(this, 0, fullWidth, 0.5f, grow).OnComplete([this, name = unit->Name] { ShowFull(name); });
}

void ZombieExpFullTipDialog::ShowFull(const std::string& name) {
    ExpLabel->Content = "MAX";
    Tip->Owner().SetActive(true);
    const std::string text = Format(Words(LearnedAllKey), name);
    // The sentence waits for the punch to end. ShowFull has returned by then, so the text is
    // captured by copy.
    PunchScale(Tip->Owner(), {0.2f, 0.2f, 0}, 0.4f).OnComplete([this, text] { TweenText(*Label, text, 0.5f); });
}

void ZombieExpFullTipDialog::OnOpen() {
    FadeIn();
    Game::Audio->PlayUISound(KorvaneFramework::Runtime::AudioEnum::UISound_PaperDialogShow);
}

} // namespace Dusktide
