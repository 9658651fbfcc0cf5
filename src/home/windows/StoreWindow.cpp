#include "home/windows/StoreWindow.h"

#include "battle/world/LevelAttempt.h"
#include "battle/world/TimeSystem.h"
#include "engine/core/Format.h"
#include "engine/scene/Tween.h"
#include "framework/audio/AudioComponent.h"
#include "framework/localization/LocalizationComponent.h"
#include "levels/hud/Main.h"
#include "playerdata/UserData.h"
#include "tables/ConfigComponent.h"
#include "tables/EnumLabel.h"
#include "tables/Game.h"
#include "ui/announcements/NewUpgradeEffectDialog.h"

namespace Dusktide {

using KorvaneFramework::Runtime::AudioEnum;
using KorvaneGame::Game;

namespace {

std::vector<const UpgradeEffectConfig*> UpgradesOf(UpgradeType type) {
    std::vector<const UpgradeEffectConfig*> upgrades;
    for (const UpgradeEffectConfig& upgrade : ConfigComponent::Get<UpgradeDatabase>()->UpgradeEffectConfigs)
        if (upgrade.UpgradeType == type && !upgrade.NeedHide) upgrades.push_back(&upgrade);
    return upgrades;
}

} // namespace

void Milestone::Show(const UpgradeEffectConfig& upgrade, bool isOpen, bool isNext) {
    constexpr Engine::Color locked{0.36f, 0.4f, 0.52f, 1};
    Icon->Sprite = SpriteAtlas::Find(upgrade.Icon);
    Icon->Color = isOpen || isNext ? White : locked;
    Lock->SetActive(!isOpen && !isNext);
    Glow->SetAlpha(isNext ? 0.9f : 0);
    Count->Content = std::to_string(upgrade.UnlockLevel);
    Count->Owner().Parent()->SetActive(upgrade.UnlockLevel > 0);
}

bool StoreWindow::CanBuy(UpgradeType type) {
    const UserData& player = UserData::Instance();
    return std::ranges::any_of(UpgradesOf(type), [&](const UpgradeEffectConfig* upgrade) {
        return player.IsUnlockUpgrade(upgrade->Id) && player.GetUpgradeLevel(upgrade->Id) < upgrade->MaxLevel &&
               UpgradeItem::CanAfford(*upgrade);
    });
}

void StoreWindow::OnInit() {
    Owner().Find<Button>("ExitButton")->Clicked.Add(this, [this] { Hide(); });
    for (size_t i = 0; i < Toggles.size(); ++i) {
        const auto type = static_cast<UpgradeType>(i);
        Toggles[i]->Changed.Add(this, [this, type](bool isOn) {
            if (!isOn) return;
            Game::Audio->PlayUISound(AudioEnum::UISound_IronBtn);
            Select(type);
        });
    }
    RegisterUIMessageReceiver("ChangeLanguage", [this](const std::any&) { Select(m_CurrentUpgradeType); });
}

void StoreWindow::OnShow(const std::any&) {
    constexpr float slowMotion = 0.2f;
    m_IsInBattle = LevelAttempt::Current().IsInLevel;
    if (m_IsInBattle) TimeSystem::TimeScale = slowMotion;
    Scenery->SetActive(!m_IsInBattle);
    Shade->SetActive(m_IsInBattle);
    Select(m_CurrentUpgradeType);
    Game::Audio->PlayUISound(AudioEnum::UISound_PanelOpen);
}

void StoreWindow::OnHide(const std::any&) {
    if (m_IsInBattle) TimeSystem::TimeScale = 1;
    Game::MainHUD->RefreshPlayerBattlePower();
    Game::Audio->PlayUISound(AudioEnum::UISound_PanelClose);
}

void StoreWindow::OnUpdate() {
    for (size_t i = 0; i < Toggles.size(); ++i)
        Toggles[i]->Owner().Find("Tip")->SetActive(CanBuy(static_cast<UpgradeType>(i)));
    if (m_IsInBattle && !LevelAttempt::Current().IsLevelStart) Hide(); // it is decided
}

void StoreWindow::Select(UpgradeType type) {
    m_CurrentUpgradeType = type;
    for (size_t i = 0; i < Toggles.size(); ++i)
        Toggles[i]->Owner().Find<Text>("Label")->Content = EnumLabel::GetUpgradeTypeLabel(static_cast<UpgradeType>(i));
    RefreshUpgradeItem(type);
    RefreshUpgradeHeader(type);
    Items->SetNormalizedPosition({0, 1});
}

void StoreWindow::RefreshUpgradeItem(UpgradeType type) {
    constexpr int noLimit = std::numeric_limits<int>::max();
    Object& content = Items->Content()->Owner();
    for (Object* row : content.Children()) row->SetActive(false);
    for (const UpgradeEffectConfig* upgrade : UpgradesOf(type)) {
        if (!UserData::Instance().IsUnlockUpgrade(upgrade->Id)) continue;
        Object* row = content.Find(std::to_string(upgrade->Id));
        if (!row) {
            row = &content.Find("Item")->Clone(content);
            row->Name = std::to_string(upgrade->Id);
            row->Get<UpgradeItem>()->OnUpgrade.Add(this, [this, upgrade] { OnBought(*upgrade); });
        }
        row->SetActive(true);
        row->Get<UpgradeItem>()->UpdateData(*upgrade, noLimit);
    }
}

void StoreWindow::OnBought(const UpgradeEffectConfig& upgrade) {
    UserData& player = UserData::Instance();
    player.AnalyzeData.EventKey("UpgradeCharacter", 1);
    RefreshUpgradeHeader(upgrade.UpgradeType);
    PunchScale(*Level->Owner().Parent(), {0.25f, 0.25f, 0}, 0.4f, 3);

    // What this has opened was unlocked in the same step.
    const int total = player.UpgradeTypeTotalLevel[upgrade.UpgradeType];
    bool hasOpened = false;
    for (const UpgradeEffectConfig* other : UpgradesOf(upgrade.UpgradeType))
        if (other->UnlockLevel == total) {
            Dialog::OpenDialog<NewUpgradeEffectDialog>(other);
            hasOpened = true;
        }
    if (hasOpened) RefreshUpgradeItem(upgrade.UpgradeType);
}

void StoreWindow::RefreshUpgradeHeader(UpgradeType type) {
    const auto text = [](const char* key) { return Game::Localization->GetScriptString(key); };
    auto upgrades = UpgradesOf(type);
    std::ranges::stable_sort(upgrades, {}, &UpgradeEffectConfig::UnlockLevel);
    const int total = UserData::Instance().UpgradeTypeTotalLevel[type];
    const std::string label = EnumLabel::GetUpgradeTypeLabel(type);
    Title->Content = label;
    Level->Content = std::to_string(total);
    Source->Content = text(type == UpgradeType::Ability ? "[StoreWindow.Brain]" : "[StoreWindow.Blood]");
    ShowMilestones(upgrades, total);

    const auto next = std::ranges::find_if(upgrades, [total](auto* upgrade) { return upgrade->UnlockLevel > total; });
    const bool hasNext = next != upgrades.end();
    NextIcon->Owner().SetActive(hasNext);
    NextFill->Owner().Parent()->SetActive(hasNext);
    if (!hasNext) return void(NextDesc->Content = text("[StoreWindow.fbdcf22ab3847ffc8f2297e2d750749b]"));
    const UpgradeEffectConfig& upgrade = **next;
    NextDesc->Content = Format(text("[StoreWindow.7719749a813092f9850313f5410363ff]"), label, upgrade.UnlockLevel,
                               upgrade.Title, upgrade.Label);
    NextIcon->Sprite = SpriteAtlas::Find(upgrade.Icon);
    NextCount->Content = Format("{0} / {1}", total, upgrade.UnlockLevel);
    const float share = static_cast<float>(total) / static_cast<float>(upgrade.UnlockLevel);
    TweenField(*NextFill, &Image::FillAmount, share, 0.4f);
}

// The next one stands in the middle, as soon as there are enough before it.
void StoreWindow::ShowMilestones(const std::vector<const UpgradeEffectConfig*>& upgrades, int total) {
    const auto open = std::ranges::count_if(upgrades, [&](auto* upgrade) { return upgrade->UnlockLevel <= total; });
    const auto count = std::ssize(Milestones);
    const auto first = std::clamp<ptrdiff_t>(open - count / 2, 0, std::ssize(upgrades) - count);
    for (ptrdiff_t i = 0; i < count; ++i) {
        const ptrdiff_t at = first + i;
        Milestones[static_cast<size_t>(i)]->Show(*upgrades[static_cast<size_t>(at)], at < open, at == open);
    }
}

} // namespace Dusktide
