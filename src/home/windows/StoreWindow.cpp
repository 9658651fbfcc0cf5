/*
 * Sells the character's upgrades and skills on tabs, one for each UpgradeType, both at home and in
 * the middle of a battle. Select is the centre: it fills the rows of a tab, then the header with
 * its milestones, and scrolls to the first thing that can be bought. OnShow picks the tab, and
 * OnBought redraws the current one after a purchase. In battle OnUpdate holds time in slow motion
 * until OnHide lets it go again. The rows of all tabs share one list and are hidden, not
 * destroyed, when the tab changes.
 */
#include "home/windows/StoreWindow.h"

#include "battle/world/LevelAttempt.h"
#include "battle/world/TimeSystem.h"
#include "engine/core/Format.h"
#include "engine/scene/Tween.h"
#include "framework/audio/AudioComponent.h"
#include "levels/hud/Main.h"
#include "playerdata/UpgradeOffer.h"
#include "playerdata/UserData.h"
#include "playerdata/save/PlayerSave.h"
#include "skills/CharacterSkillUpgradeItem.h"
#include "skills/SkillDetailDialog.h"
#include "tables/ConfigComponent.h"
#include "tables/EnumLabel.h"
#include "tables/Game.h"
#include "tables/Words.h"
#include "ui/announcements/NewUpgradeEffectDialog.h"
#include "ui/hud/HUDComponent.h"

namespace Dusktide {

using KorvaneFramework::Runtime::AudioEnum;
namespace {

constexpr const char* SkillsSourceKey = "[StoreWindow.8fdcdfe39dee7955747912f989516462]";
constexpr const char* AllOpenKey = "[StoreWindow.fbdcf22ab3847ffc8f2297e2d750749b]";
constexpr const char* NextUpgradeKey = "[StoreWindow.7719749a813092f9850313f5410363ff]";

// In the order of the table, and including those that are still locked: the header needs them as
// milestones, while RefreshUpgradeItem leaves them out.
std::vector<const UpgradeEffectConfig*> UpgradesOf(UpgradeType type) {
    std::vector<const UpgradeEffectConfig*> upgrades;
    for (const UpgradeEffectConfig& upgrade : ConfigComponent::Get<UpgradeDatabase>()->UpgradeEffectConfigs)
        if (upgrade.UpgradeType == type && UpgradeOffer::IsForSale(upgrade)) upgrades.push_back(&upgrade);
    return upgrades;
}

// In the order of the table, not in that of buying. The pointers lead into the table itself, so a
// skill can be recognised by its address.
std::vector<const CharacterSkillConfig*> OwnedSkills() {
    std::vector<const CharacterSkillConfig*> skills;
    for (const CharacterSkillConfig& skill : ConfigComponent::Get<CharacterSkillDatabase>()->Configs)
        if (UserData::Instance().CharacterSkills.contains(skill.Id)) skills.push_back(&skill);
    return skills;
}

bool CanBuySkill(const CharacterSkillConfig* skill) {
    return !CharacterSkillUpgradeItem::IsMax(*skill) && CharacterSkillUpgradeItem::GetCanAfford(*skill);
}

std::string RowOf(const UpgradeEffectConfig& upgrade) { return std::to_string(upgrade.Id); }
// Upgrades and skills have ids of their own but share one list. The prefix keeps upgrade 7 and
// skill 7 apart.
std::string RowOf(const CharacterSkillConfig& skill) { return "Skill" + std::to_string(skill.Id); }

// The row of this name, made of the pattern when there is none yet.
template <class Row> Row& RequireRow(Object& content, std::string_view pattern, std::string name, auto prepare) {
    Object* row = content.Find(name);
    if (!row) {
        row = &content.Find(pattern)->Clone(content);
        row->Name = std::move(name);
        // Called once in a row's life, so listeners added here don't double when the row is shown
        // again.
        prepare(*row->Get<Row>());
    }
    // Needed for old and new rows alike: the callers hide the whole list first, patterns included.
    row->SetActive(true);
    return *row->Get<Row>();
}

} // namespace

void Milestone::Show(const Value& value, State state) {
    constexpr Engine::Color locked{0.36f, 0.4f, 0.52f, 1};
    Icon->Sprite = SpriteAtlas::Find(value.Icon);
    Icon->Color = state == State::Locked ? locked : White;
    Lock->SetActive(state == State::Locked);
    Glow->SetAlpha(state == State::Next ? 0.9f : 0);
    Count->Content = std::to_string(value.UnlockLevel);
    // A level of 0 stands for no level at all and hides the number with its frame, as for skills.
    Count->Owner().Parent()->SetActive(value.UnlockLevel > 0);
}

bool StoreWindow::CanBuy(UpgradeType type) {
    if (type != UpgradeType::Skill) return UpgradeOffer::CanBuyAny(type);
    return std::ranges::any_of(OwnedSkills(), CanBuySkill);
}

void StoreWindow::OnInit() {
    for (const char* way : {"ExitButton", "Shade"}) Owner().Find<Button>(way)->Clicked.Add(this, [this] { Hide(); });
    for (size_t i = 0; i < Toggles.size(); ++i) {
        // The toggles must stand in the order of UpgradeType, with the skills last.
        const auto type = static_cast<UpgradeType>(i);
        Toggles[i]->Changed.Add(this, [this, type](bool isOn) {
            // A change of tab also reports the toggle that goes off, which must not select
            // anything.
            if (!isOn) return;
            Game::Audio->PlayUISound(AudioEnum::UISound_IronBtn);
            Select(type);
        });
    }
    RegisterUIMessageReceiver("ChangeLanguage", [this](const std::any&) { Select(m_CurrentUpgradeType); });
}

void StoreWindow::OnShow(const std::any&) {
    m_IsInBattle = LevelAttempt::Current().IsInLevel;
    Scenery->SetActive(!m_IsInBattle);
    Shade->SetActive(m_IsInBattle);
    // The skill tab is there only for a player who owns a skill.
    Toggles.back()->Owner().SetActive(!OwnedSkills().empty());
    // In battle there is no time to look for what can be bought.
    for (size_t tab = 0; m_IsInBattle && tab < Toggles.size() && !CanBuy(m_CurrentUpgradeType); ++tab)
        if (const auto type = static_cast<UpgradeType>(tab); CanBuy(type)) m_CurrentUpgradeType = type;
    // Set silently, so that the toggles neither click nor select; Select is called once below,
    // even if the tab is the same as before.
    for (size_t tab = 0; tab < Toggles.size(); ++tab)
        Toggles[tab]->SetOnSilently(static_cast<UpgradeType>(tab) == m_CurrentUpgradeType);
    Select(m_CurrentUpgradeType);
    Game::Audio->PlayUISound(AudioEnum::UISound_PanelOpen);
}

void StoreWindow::OnHide(const std::any&) {
    Dialog::Leave<SkillDetailDialog>();
    // The exchange clears the mark as it reads it, so time is resumed once and only after a
    // battle. At a scale of 0 the game is paused, and stays so.
    if (std::exchange(m_IsInBattle, false) && TimeSystem::TimeScale > 0) TimeSystem::Resume();
    Game::MainHUD->RefreshPlayerBattlePower();
    PlayerSave::SaveGame(); // skills may have changed places
    Game::Audio->PlayUISound(AudioEnum::UISound_PanelClose);
}

void StoreWindow::OnUpdate() {
    // Asked anew in each frame, since money can come in while the window is open.
    for (size_t i = 0; i < Toggles.size(); ++i)
        Toggles[i]->Owner().Find("Tip")->SetActive(CanBuy(static_cast<UpgradeType>(i)));
    if (!m_IsInBattle) return;
    constexpr float slowMotion = 0.2f;
    if (TimeSystem::TimeScale > 0) TimeSystem::TimeScale = slowMotion; // a pause stays one, and may end meanwhile
    if (!LevelAttempt::Current().IsLevelStart) Hide();                 // it is decided
}

void StoreWindow::Select(UpgradeType type) {
    m_CurrentUpgradeType = type;
    // The labels of all the tabs are written, not just the chosen one, because a change of
    // language comes through here too.
    for (size_t i = 0; i < Toggles.size(); ++i)
        Toggles[i]->Owner().Find<Text>("Label")->Content = EnumLabel::GetUpgradeTypeLabel(static_cast<UpgradeType>(i));
    type == UpgradeType::Skill ? RefreshCharacterSkill() : RefreshUpgradeItem(type);
    RefreshUpgradeHeader(type);
    // Has to come after the rows have been filled, as it looks for one of them by name.
    ShowWhatCanBeBought(type);
}

// Below a screenful of finished ones nobody would look for it.
void StoreWindow::ShowWhatCanBeBought(UpgradeType type) {
    Items->SetNormalizedPosition({0, 1});
    std::string name;
    if (type == UpgradeType::Skill) {
        const auto skills = OwnedSkills();
        const auto first = std::ranges::find_if(skills, CanBuySkill);
        if (first != skills.end()) name = RowOf(**first);
    } else {
        const auto upgrades = UpgradesOf(type);
        const auto first = std::ranges::find_if(upgrades, [](auto* upgrade) { return UpgradeOffer::CanBuy(*upgrade); });
        if (first != upgrades.end()) name = RowOf(**first);
    }
    const Object* row = Items->Content()->Owner().Find(name);
    if (name.empty() || !row) return;
    const RectTransform &place = *row->Rectangle, &list = *Items->Content();
    // From the upper edge of the list down to that of the row. With the list's edge at 0 and a row
    // 100 high whose middle is at -650, that is 0 + 650 - 50 = 600.
    const float above = list.LocalRect().Max().Y - place.LocalPosition().Y - place.LocalRect().Max().Y;
    const float seen = Items->Viewport()->Size().Y;
    // A row that is wholly in view leaves the list at the top. Otherwise the distance is taken as
    // a share of what can be scrolled: 600 in a list of 1500 with 500 in view gives 1 - 600 / 1000
    // = 0.4, which brings the row to the upper edge.
    if (above + place.Size().Y > seen) Items->SetNormalizedPosition({0, 1 - above / (list.Size().Y - seen)});
}

void StoreWindow::RefreshUpgradeItem(UpgradeType type) {
    // No building's level holds these upgrades back, unlike those in a BuildingWindow.
    constexpr int noLimit = std::numeric_limits<int>::max();
    Object& content = Items->Content()->Owner();
    for (Object* row : content.Children()) row->SetActive(false);
    for (const UpgradeEffectConfig* upgrade : UpgradesOf(type)) {
        if (!UserData::Instance().IsUnlockUpgrade(upgrade->Id)) continue;
        // Runs only when the row is made. It captures the pointer into the table by value, so the
        // row stays tied to the upgrade whose id it bears.
        const auto listen = [&](UpgradeItem& row) { row.OnUpgrade.Add(this, [this, upgrade] { OnBought(*upgrade); }); };
        RequireRow<UpgradeItem>(content, "Item", RowOf(*upgrade), listen).UpdateData(*upgrade, noLimit);
    }
}

void StoreWindow::RefreshCharacterSkill() {
    Object& content = Items->Content()->Owner();
    for (Object* row : content.Children()) row->SetActive(false);
    for (const CharacterSkillConfig* skill : OwnedSkills())
        RequireRow<CharacterSkillUpgradeItem>(content, "SkillItem", RowOf(*skill), [](auto&) {}).UpdateData(skill);
}

void StoreWindow::OnBought(const UpgradeEffectConfig& upgrade) {
    UserData& player = UserData::Instance();
    player.CountDeed("UpgradeCharacter");
    // The header goes first, so that the number that is punched below is already the new one.
    RefreshUpgradeHeader(upgrade.UpgradeType);
    PunchScale(*Level->Owner().Parent(), {0.25f, 0.25f, 0}, 0.4f, 3);

    // What this has opened was unlocked in the same step.
    const int total = player.UpgradeTypeTotalLevel[upgrade.UpgradeType];
    // Equal, and not at least: when the total goes from 9 to 10, what opens at 10 is announced,
    // and what opened at 5 isn't announced again.
    for (const UpgradeEffectConfig* other : UpgradesOf(upgrade.UpgradeType))
        if (other->UnlockLevel == total) Dialog::OpenDialog<NewUpgradeEffectDialog>(other);
    RefreshUpgradeItem(upgrade.UpgradeType); // another row may raise the same value
}

void StoreWindow::RefreshUpgradeHeader(UpgradeType type) {
    // In the order of UpgradeType, which is the index here.
    constexpr const char* sources[] = {"[StoreWindow.Brain]", "[StoreWindow.Blood]", SkillsSourceKey};
    Title->Content = EnumLabel::GetUpgradeTypeLabel(type);
    Source->Content = Words(sources[static_cast<size_t>(type)]);
    const bool isSkill = type == UpgradeType::Skill;
    Level->Owner().Parent()->SetActive(!isSkill);

    std::vector<Milestone::Value> milestones;
    if (isSkill) {
        const auto owned = OwnedSkills();
        // Owned skills first and the others after them, so that the number of owned ones is also
        // the border between open and locked.
        for (const CharacterSkillConfig* skill : owned) milestones.push_back({skill->Icon, 0});
        for (const CharacterSkillConfig& skill : ConfigComponent::Get<CharacterSkillDatabase>()->Configs)
            if (!std::ranges::count(owned, &skill)) milestones.push_back({skill.Icon, 0});
        // This writes that everything is open. The next line replaces it while skills are missing,
        // so the order matters.
        RefreshNext(type, nullptr);
        if (owned.size() < milestones.size()) NextDesc->Content = Words("[StoreWindow.MoreSkills]");
        return ShowMilestones(milestones, std::ssize(owned), false);
    }
    auto upgrades = UpgradesOf(type);
    // Sorted by level, the open ones come first, and the place of the next one equals their
    // number. With the levels 0, 5, 10 and 20 and a total of 10, the next is 20 at place 3, behind
    // three open ones. Equal levels keep the order of the table.
    std::ranges::stable_sort(upgrades, {}, &UpgradeEffectConfig::UnlockLevel);
    for (const UpgradeEffectConfig* upgrade : upgrades) milestones.push_back({upgrade->Icon, upgrade->UnlockLevel});
    const int total = UserData::Instance().UpgradeTypeTotalLevel[type];
    Level->Content = std::to_string(total);
    // Strictly above, since an upgrade is open as soon as the total reaches its level.
    const auto next = std::ranges::find_if(upgrades, [total](auto* upgrade) { return upgrade->UnlockLevel > total; });
    ShowMilestones(milestones, next - upgrades.begin(), true);
    RefreshNext(type, next == upgrades.end() ? nullptr : *next);
}

// Without a next upgrade the icon and the bar disappear, and the text is centred in their place.
void StoreWindow::RefreshNext(UpgradeType type, const UpgradeEffectConfig* next) {
    NextIcon->Owner().SetActive(next);
    NextFill->Owner().Parent()->SetActive(next);
    RectTransform& words = *NextDesc->Owner().Rectangle; // alone they take the whole place
    words.AnchoredPosition = next ? Float2{122, -2} : Float2{0, -2};
    words.SetSize(next ? Float2{770, 46} : words.Parent()->Size());
    NextDesc->Align = next ? TextAlign::Left : TextAlign::Center;
    if (!next) return void(NextDesc->Content = Words(AllOpenKey));
    NextDesc->Content = Format(Words(NextUpgradeKey), EnumLabel::GetUpgradeTypeLabel(type), next->UnlockLevel,
                               next->Title, next->Label);
    NextIcon->Sprite = SpriteAtlas::Find(next->Icon);
    const int total = UserData::Instance().UpgradeTypeTotalLevel[type];
    NextCount->Content = Format("{0}/{1}", total, next->UnlockLevel);
    // The caller picks a next one above the total, so the bar isn't full yet: 15 of 20 fills 0.75
    // of it.
    const float share = static_cast<float>(total) / static_cast<float>(next->UnlockLevel);
    TweenField(*NextFill, &Image::FillAmount, share, 0.4f);
}

// The next one stands in the middle, as soon as there are enough before it.
void StoreWindow::ShowMilestones(const std::vector<Milestone::Value>& values, ptrdiff_t open, bool hasNext) {
    using enum Milestone::State;
    const auto count = std::ssize(Milestones);
    // With 5 places, 12 values and 7 open, first is 7 - 2 = 5, and value 7 stands in the middle.
    // Near the ends the row stops moving: 1 open gives -1, raised to 0, and 12 open gives 10,
    // lowered to 7.
    const auto first = std::clamp<ptrdiff_t>(open - count / 2, 0, std::ssize(values) - count);
    for (ptrdiff_t i = 0; i < count; ++i) {
        const ptrdiff_t at = first + i;
        // Values before open are open, and the one at open is the next if there is such a thing.
        // For skills there isn't, so the first missing one is simply locked.
        Milestones[static_cast<size_t>(i)]->Show(values[static_cast<size_t>(at)], at < open ? Open
                                                                                  : at == open && hasNext
                                                                                      ? Milestone::State::Next
                                                                                      : Locked);
    }
}

} // namespace Dusktide
