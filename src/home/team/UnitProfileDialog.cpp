/*
 * Shows one unlocked zombie on three tabs, with its numbers now and after the next level, and
 * spends experience bottles and currency on it. Init checks the id, wires the buttons and fills
 * the panels; after that, UseExpBottle and LevelUp change UserData, save, and call the Update
 * methods of the panels concerned. Zombie() reads the state from UserData at each call, so the
 * dialog holds no copy that could grow old.
 */
#include "home/team/UnitProfileDialog.h"

#include "engine/core/Format.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "framework/audio/AudioComponent.h"
#include "home/team/ZombieUpGradeShowDialog.h"
#include "playerdata/save/PlayerSave.h"
#include "tables/ConfigComponent.h"
#include "tables/Constant.h"
#include "tables/Game.h"
#include "tables/NumericalSetup.h"
#include "tables/Words.h"
#include "tables/player/ItemDatabase.h"
#include "tables/units/UnitDatabase.h"
#include "ui/TipDialog.h"

// What the zombie is, and its next level. UnitProfileSkins.cpp has what it wears.

namespace Dusktide {

using namespace NumericalSetup;
using KorvaneFramework::Runtime::AudioEnum;
namespace {

constexpr const char* LevelKey = "[UnitProfileDialog.d1d9c3f754d8de963b35405e2faf0705]";
constexpr const char* LastLevelKey = "[UnitProfileDialog.23d2055f5a22d7fd2de3034a747f2341]";
constexpr const char* NextLevelKey = "[UnitProfileDialog.f1ce11be52a8d6f885b14f5cdde33314]";
constexpr const char* AtLevelKey = "[UnitProfileDialog.baffb41577bc1a81be477d7fb106825b]";
constexpr const char* NoSurprisesKey = "[UnitProfileDialog.d81bb206a889656035b929cd8bb1ef10]";
constexpr const char* OnlyStrongerKey = "[UnitProfileDialog.c9a663b9185172c722b71e38741886c4]";
constexpr const char* NeedsExpKey = "[UnitProfileDialog.eeb085f0904c767c84a8184cdf3b70de]";
constexpr const char* AcademyFirstKey = "[UnitProfileDialog.5463660912dd7fa57da828aeb7b73d4e]";
constexpr const char* CannotPayKey = "[UnitProfileDialog.6fa77c503cd0546b2caef33dde0f97d4]";

void Tell(const char* key) { TipDialog::Show(TipType::Tip, Words(key)); }

// A row of numbers: what it is now, and what it will be if that is more.
void ShowValue(const Object& row, const char* format, float now, float next) {
    const std::string before = Format(format, now), after = Format(format, next);
    // Both must hold: the number rises and its text differs. From 10.2 to 10.4 without decimals
    // reads "10" twice, so no arrow is shown.
    const bool grows = next > now && before != after;
    row.Find<Text>("Values/Value")->Content = before;
    row.Find("Values/Arrow")->SetActive(grows);
    row.Find("Values/Next")->SetActive(grows);
    row.Find<Text>("Values/Next")->Content = after;
}

} // namespace

const ZombieDetailData& UnitProfileDialog::Zombie() const {
    // Relies on Init having turned away a zombie that the player does not have.
    return *UserData::Instance().GetZombieDetailData(UnitDataConfig->UnitId);
}

void UnitProfileDialog::Init(const std::any& userData) {
    const int id = std::any_cast<int>(userData);
    UnitDataConfig = ConfigComponent::Get<UnitDatabase>()->FindUnit(id);
    // Must stand before the rest, as all that follows uses UnitDataConfig and Zombie().
    if (!UnitDataConfig || !UserData::Instance().HasUnlockZombie(id)) return Dispose();
    for (const char* close : {"CloseBackground", "Dialog/Close"})
        Owner().Find<Button>(close)->Clicked.Add(this, [this] { Dispose(); });
    Owner().Find<Text>("Dialog/Name/Text")->Content = UnitDataConfig->Name;

    AddTab(*Info, *InfoPanel);
    AddTab(*Upgrade, *UpgradePanel);
    AddTab(*Skin, *SkinPanel);
    UpgradePanel->Find<Button>("ExpProgress/AddExp")->Clicked.Add(this, [this] { UseExpBottle(); });
    UpgradePanel->Find<Button>("Button")->Clicked.Add(this, [this] { LevelUp(); });
    SkinPanel->Find<Button>("EnterBtn")->Clicked.Add(this, [this] { EquipSkin(); });
    // The two arrows differ only in their step. It is captured as a copy under its own name
    // because a structured binding could not be captured directly before C++20.
    for (const auto& [name, way] : {std::pair("LeftBtn", -1), std::pair("RightBtn", 1)})
        SkinPanel->Find<Button>(name)->Clicked.Add(this, [this, way = way] {
            m_SelectSkinIndex += way;
            UpdateSkinPanel();
            Game::Audio->PlayUISound(AudioEnum::UISound_PageFlip);
        });
    // Starts on the skin that is worn, so it must precede UpdateSkinPanel. For a zombie without an
    // entry, operator[] makes one.
    m_SelectSkinIndex = UserData::Instance().ZombiesSkinDataDic[id].UsingSkinIndex;
    UpdateInfoPanel();
    UpdateUpgradePanel();
    UpdateSkinPanel();
}

void UnitProfileDialog::OnOpen() {
    FadeIn();
    Game::Audio->PlayUISound(AudioEnum::UISound_PickUpWoodBoard);
}

void UnitProfileDialog::OnDispose() {
    Game::Audio->PlayUISound(AudioEnum::UISound_PutDownWoodBoard);
    SendUIMessage("RefreshTeam");
}

// The tab of the page that is shown sticks out further.
void UnitProfileDialog::AddTab(Toggle& tab, Object& page) {
    page.SetActive(tab.IsOn);
    // Where the layout has put the tab counts as sticking out, so this is read before the tab is
    // first moved: laid out at 100, a tab that is off goes to 70.
    const float shown = tab.Owner().Rectangle->AnchoredPosition.X;
    const auto place = [&tab, shown] {
        return Float2{tab.IsOn ? shown : shown - 30, tab.Owner().Rectangle->AnchoredPosition.Y};
    };
    tab.Owner().Rectangle->AnchoredPosition = place();
    tab.Changed.Add(this, [&tab, &page, place](bool isOn) {
        page.SetActive(isOn);
        // A slide still under way would pull against the new one. The goal is reckoned from shown
        // and not from where the tab is just now, so quick tapping does not make it drift.
        KillTweens(tab.Owner().Rectangle);
        TweenField(*tab.Owner().Rectangle, &RectTransform::AnchoredPosition, place(), 0.2f);
        if (isOn) Game::Audio->PlayUISound(AudioEnum::UISound_PaperBtn);
    });
}

void UnitProfileDialog::ShowData(const Object& data, bool isNextShown) const {
    const auto& unit = *UnitDataConfig;
    // Without a next level both are the same, so ShowValue finds no growth and hides the arrow and
    // the second number.
    const int now = Zombie().Level, next = isNextShown ? now + 1 : now;
    // The interval becomes strikes per unit of time: 2 gives 0.5. Zero or less gives 0 instead of
    // a division by zero.
    const float strikes = unit.AttackInterval > 0 ? 1 / unit.AttackInterval : 0;
    const auto show = [&](const char* row, const char* format, float basic, auto growth) {
        ShowValue(*data.Find(row), format, basic + growth(now), basic + growth(next));
    };
    show("Hp", "{0:F0}", static_cast<float>(unit.Hp),
         [&](int level) { return CalcZombieHpTotalUpgrade(unit.Hp, level); });
    show("Damage", "{0:F0}", static_cast<float>(unit.Atk),
         [&](int level) { return CalcZombieAtkTotalUpgrade(unit.Atk, level); });
    // A step can be small here: 0.50 to 0.53 would read 0.5 twice with one decimal, and the arrow
    // would stay hidden.
    show("AttackInterval", isNextShown ? "{0:F2}" : "{0:F1}", strikes,
         [&](int level) { return CalcZombieAtkSpeedTotalUpgrade(strikes, level); });
    show("Speed", isNextShown ? "{0:F2}" : "{0:F1}", unit.Speed,
         [&](int level) { return CalcZombieSpeedTotalUpgrade(unit.Speed, level); });
    show("EnergyCost", "{0}", unit.EnergyCost, [](int) { return 0.0f; });
}

void UnitProfileDialog::UpdateInfoPanel() {
    const std::string skin = UserData::Instance().GetZombieUsingSkinSprite(UnitDataConfig->UnitId);
    for (const Ref<Object>& panel : {InfoPanel, UpgradePanel}) {
        auto& icon = *panel->Find<Image>("PhotoBackground/Icon");
        // An empty skin name means the unit's own sprite. The native size comes from the sprite,
        // so it is set afterwards.
        icon.Sprite = SpriteAtlas::Find(skin.empty() ? UnitDataConfig->Sprite : skin);
        icon.SetNativeSize();
    }
    InfoPanel->Find<Text>("LevelBackground/Level")->Content = Format(Words(LevelKey), Zombie().Level);
    // There may be no entry for this level; the second line of the description is then empty.
    const UpgradeConfig* step = UnitDataConfig->GetUpgradeConfig(Zombie().Level);
    InfoPanel->Find<Text>("Desc")->Content =
        Format("<b>{0}</b>\n<size=34>{1}</size>", UnitDataConfig->Desc, step ? step->Desc : "");
    ShowData(*InfoPanel->Find("Data"), false);
}

void UnitProfileDialog::UpdateUpgradePanel() {
    const ZombieDetailData& zombie = Zombie();
    // This limit is fixed in the numbers; LevelUp also heeds another one, which comes from the
    // player's stats.
    const bool isTop = zombie.Level >= ZombieMaxLevel;
    const char* level = isTop ? LastLevelKey : NextLevelKey;
    UpgradePanel->Find<Text>("LevelBackground/Level")->Content = Format(Words(level), zombie.Level, zombie.Level + 1);
    ShowData(*UpgradePanel->Find("Data"), !isTop);
    ShowNextStep(*UpgradePanel);
    ShowExperience(*UpgradePanel);
    UpgradePanel->Find("Button")->SetActive(!isTop);
    // A grey button still takes a tap, and LevelUp then tells what is lacking.
    UpgradePanel->Find<Image>("Button")->Sprite =
        SpriteAtlas::Find(zombie.CanUpgrade() ? "button_green" : "button_grey");
    Upgrade->Owner().Find("Tip")->SetActive(zombie.CanUpgrade());
}

void UnitProfileDialog::ShowNextStep(const Object& panel) const {
    const auto& steps = UnitDataConfig->UpgradeConfigs;
    // The first later step in the table's order that has something to say: at level 3, with texts
    // at 2 and 5 and an empty one at 4, it is 5.
    const auto next = std::ranges::find_if(
        steps, [&](const auto& step) { return step.Level > Zombie().Level && !step.Desc.empty(); });
    const bool isThere = next != steps.end();
    panel.Find<Text>("NextLevelLabel")->Content =
        isThere ? Format(Words(AtLevelKey), next->Level) : Words(NoSurprisesKey);
    const bool isTop = Zombie().Level >= ZombieMaxLevel;
    panel.Find<Text>("UnlockInfo/Label")->Content = isThere ? next->Desc : isTop ? "" : Words(OnlyStrongerKey);
}

void UnitProfileDialog::ShowExperience(const Object& panel) const {
    const ZombieDetailData& zombie = Zombie();
    const UserData& player = UserData::Instance();
    const int need = zombie.NeedExp();
    const bool isTop = zombie.Level >= ZombieMaxLevel, isFull = zombie.CurrentExp >= need;
    // Experience above the need is held at a full bar, and a need of zero or less counts as full.
    panel.Find<Image>("ExpProgress/Bar/Fill")->FillAmount =
        need > 0 ? std::clamp(static_cast<float>(zombie.CurrentExp) / static_cast<float>(need), 0.0f, 1.0f) : 1;
    panel.Find<Text>("ExpProgress/Bar/Text")->Content = isTop ? "MAX" : Format("{0}/{1}", zombie.CurrentExp, need);
    panel.Find("ExpProgress/AddExp")->SetActive(!isTop);
    const int bottles = player.GetItemCount(Constant::ExpBottleId);
    panel.Find<Image>("ExpProgress/AddExp/Icon")->Sprite =
        SpriteAtlas::Find(bottles > 0 ? "icon_expEssence1" : "icon_expEssence2");
    panel.Find<Text>("ExpProgress/AddExp/Count/Text")->Content = std::to_string(bottles);

    // Until the bar is full one hint is shown, and after that the price; at the top level neither.
    panel.Find("Tip")->SetActive(!isTop && !isFull);
    panel.Find("CostTip")->SetActive(!isTop && isFull);
    const auto [inspiration, stardust] = zombie.GetUpgradeCost();
    for (const auto& [name, currency, cost] : {std::tuple("Inspiration", CurrencyType::Inspiration, inspiration),
                                               std::tuple("StarDust", CurrencyType::Stardust, stardust)}) {
        const Object& price = *panel.Find(std::string("CostTip/") + name);
        const_cast<Object&>(price).SetActive(cost > 0);
        auto& value = *price.Find<Text>("Value");
        value.Content = Format("{0:F0}/{1}", player.GetCurrencyValue(currency), cost);
        value.Color = player.CanAfford(currency, cost) ? Constant::BranchGoalColor : Constant::HasEnemyTipColor;
    }
}

void UnitProfileDialog::UseExpBottle() {
    // With 80 of 100 there is room for 20, which is the number the question names before anything
    // is spent.
    const int room = Zombie().NeedExp() - Zombie().CurrentExp; // the rest of the bottle is lost
    if (room <= 0) return Tell("[UnitProfileDialog.ExpIsFullCantUse]");
    if (!UserData::Instance().HasItem(Constant::ExpBottleId)) return Tell(NeedsExpKey);
    const auto use = [this] {
        const ItemConfig* bottle = ConfigComponent::Get<ItemDatabase>()->FindItemConfig(Constant::ExpBottleId);
        // This runs only after the player has confirmed, so the bottle is looked up again. It is
        // taken first, and if that fails no experience is given.
        if (!bottle || !UserData::Instance().UseItem(Constant::ExpBottleId, 1)) return;
        bottle->OnUse(UnitDataConfig->UnitId, {});
        PlayerSave::SaveGame();
        UpdateUpgradePanel();
        PunchScale(*UpgradePanel->Find("ExpProgress/Bar"), {0.04f, 0.15f, 0}, 0.4f, 3);
    };
    TipDialog::Ask(*this, {TipType::Tip,
                           Format(Words("[UnitProfileDialog.EnsureUseExpBottle]"), room),
                           {{Words("[UnitProfileDialog.EnsureUseExpBottle.Confirm]"), use},
                            {Words("[UnitProfileDialog.EnsureUseExpBottle.Cancel]"), {}}}});
}

void UnitProfileDialog::LevelUp() {
    if (IsOneLoading()) return; // a double tap, while the feast for the first one comes
    Game::Audio->PlayUISound(AudioEnum::UISound_IronBtn);
    UserData& player = UserData::Instance();
    // The level is noted before the rise, because the dialog opened at the end is given the old
    // one.
    const int id = UnitDataConfig->UnitId, level = Zombie().Level;
    // The checks go from experience over the academy's limit to the price, and the first that
    // fails is the one told. Nothing has been spent by then.
    if (Zombie().CurrentExp < Zombie().NeedExp()) return Tell(NeedsExpKey);
    // The stat is the highest level allowed: at 5, a zombie of level 4 may rise and one of level 5
    // may not.
    if (player.GetStatValue(StatType::ZombieMaxLevel) <= static_cast<float>(level)) return Tell(AcademyFirstKey);
    // Read before UpgradeZombie, since the price belongs to the level the zombie still has. Both
    // currencies are checked before either is taken, so a rise is not left half paid.
    const auto [inspiration, stardust] = Zombie().GetUpgradeCost();
    if (!player.CanAfford(CurrencyType::Inspiration, inspiration) ||
        !player.CanAfford(CurrencyType::Stardust, stardust))
        return Tell(CannotPayKey);

    player.UpgradeZombie(id);
    player.Afford(CurrencyType::Inspiration, inspiration);
    player.Afford(CurrencyType::Stardust, stardust);
    // Asked with the new level already in place, and before the save.
    const std::vector<int> skins = player.CheckZombieHasSkinCanUnLock(id);
    PlayerSave::SaveGame(); // before it is celebrated: the player may close the game any time
    UpdateInfoPanel();
    UpdateUpgradePanel();
    UpdateSkinPanel();
    Dialog::OpenDialog<ZombieUpGradeShowDialog>(ZombieUpGradeShowData{level, UnitDataConfig->Sprite, id, skins});
}

} // namespace Dusktide
