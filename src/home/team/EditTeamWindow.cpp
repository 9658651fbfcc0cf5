/*
 * Shows the player's zombies in pages and the selected team in its slots, and writes changes
 * straight into UserData. A slot that changes raises OnChanged, from which the team's ids are
 * rebuilt and the cards marked anew; a toggle goes through SelectTeam, a typed name through Ended.
 * RefreshTeam redraws slots, tabs and cards from UserData, RefreshProfileItem the cards alone.
 * Closing saves and passes the team on to the main HUD.
 */
#include "home/team/EditTeamWindow.h"

#include "engine/core/Format.h"
#include "engine/ui/InputField.h"
#include "framework/audio/AudioComponent.h"
#include "home/team/UnitProfileDialog.h"
#include "levels/hud/Main.h"
#include "playerdata/UserData.h"
#include "playerdata/save/PlayerSave.h"
#include "tables/ConfigComponent.h"
#include "tables/Game.h"
#include "tables/Words.h"
#include "tables/units/UnitDatabase.h"

namespace Dusktide {

using KorvaneFramework::Runtime::AudioEnum;
namespace {

std::string NumberOf(size_t team) { return Format(Words("[UserData.724fe527e77447347375dfe90eeeafe2]"), team + 1); }

std::string NameOf(size_t team) {
    const std::string& name = UserData::Instance().Teams[team].Name;
    // A name that is empty or nothing but spaces falls back to the number, which counts from one.
    return name.find_first_not_of(' ') == name.npos ? NumberOf(team) : name;
}

} // namespace

void UnitCell::UpdateContent(const UnitItem& page) {
    const auto& units = page.UnitDataConfigList;
    const auto& team = UserData::Instance().GetSelectTeam().UnitIds;
    for (size_t i = 0; i < UnitProfileItems.size(); ++i) {
        UnitProfileItem& card = *UnitProfileItems[i];
        // Set both ways, since the cell may have held a fuller page before: with 2 units, the
        // cards from the third on are hidden.
        card.Owner().SetActive(i < units.size());
        if (i >= units.size()) continue;
        card.UpdateData(*units[i]);
        card.SetSelected(std::ranges::count(team, units[i]->UnitId));
    }
}

bool EditTeamWindow::HasNews() {
    return std::ranges::any_of(UserData::Instance().ZombieDetailDic,
                               [](const auto& entry) { return entry.second.IsNew || entry.second.CanUpgrade(); });
}

void EditTeamWindow::OnInit() {
    ShowPages();
    ExitButton->Clicked.Add(this, [this] { Hide(); });
    UserData& player = UserData::Instance();
    player.GetSelectTeam(); // corrects the index
    for (size_t i = 0; i < TeamToggles.size(); ++i) {
        const int index = static_cast<int>(i);
        TeamToggles[i]->SetOnSilently(index == player.SelectTeamIndex);
        TeamToggles[i]->Changed.Add(this, [this, index](bool isOn) {
            // Going off is a change as well; only the toggle that comes on may switch the team.
            if (isOn) SelectTeam(index);
        });
        TeamToggles[i]->Owner().Find<InputField>("InputField")->Ended.Add(this, [this, i](const std::string& name) {
            // The plain number is stored as an empty name, so it follows the language instead of
            // staying in the one it was typed in.
            UserData::Instance().Teams[i].Name = name == NumberOf(i) ? "" : name;
            PlayerSave::SaveGame(); // the window of the game may have been closed over it
            RefreshTeam();
        });
    }
    for (const Ref<TeamSlot>& slot : UnitSlots)
        slot->OnChanged.Add(this, [this] {
            auto& ids = UserData::Instance().GetSelectTeam().UnitIds;
            ids.clear();
            // An empty slot adds -1, which keeps the others in their places: a zombie, a gap and a
            // zombie make three entries.
            for (const Ref<TeamSlot>& each : UnitSlots) ids.push_back(each->UnitId);
            RefreshProfileItem();
        });
    // UnitProfileDialog sends this when it is disposed of, as the zombie's level may have changed
    // there.
    RegisterUIMessageReceiver("RefreshTeam", [this] { RefreshTeam(); });
    RegisterUIMessageReceiver("ChangeLanguage", [this] {
        ShowPages();
        RefreshTeam();
    });
}

void EditTeamWindow::ShowPages() {
    std::vector<UnitItem> pages;
    for (const auto& [id, zombie] : UserData::Instance().ZombieDetailDic) {
        const UnitDataConfig* unit = ConfigComponent::Get<UnitDatabase>()->FindUnit(id);
        // An id that the table does not know gets no card.
        if (!unit) continue;
        // A page is begun at the start and whenever the last one is full: 20 zombies make 9, 9 and
        // 2.
        if (pages.empty() || pages.back().UnitDataConfigList.size() == UnitItem::Size) pages.emplace_back();
        pages.back().UnitDataConfigList.push_back(unit);
    }
    while (Pages->Children().size() < std::ssize(pages)) (*Pages->Children().begin())->Clone(*Pages);
    Pages->SetActive(pages.size() > 1);
    UnitScrollView->UpdateData(std::move(pages));
}

void EditTeamWindow::SelectTeam(int index) {
    PlayerSave::SaveGame();
    // Set before RefreshTeam, which finds the team through this index.
    UserData::Instance().SelectTeamIndex = index;
    RefreshTeam();
    Game::Audio->PlayUISound(AudioEnum::UISound_PaperBtn);
}

void EditTeamWindow::RefreshTeam() {
    UserData& player = UserData::Instance();
    const Team& team = player.GetSelectTeam();
    for (size_t i = 0; i < UnitSlots.size(); ++i) {
        // A team may list fewer ids than there are slots; the slots left over count as empty, like
        // -1.
        const int id = i < team.UnitIds.size() ? team.UnitIds[i] : -1;
        UnitSlots[i]->UpdateData(id == -1 ? nullptr : ConfigComponent::Get<UnitDatabase>()->FindUnit(id));
    }
    for (size_t i = 0; i < TeamToggles.size(); ++i) {
        Object& tab = TeamToggles[i]->Owner();
        const bool isOn = TeamToggles[i]->IsOn;
        tab.SetActive(i < player.Teams.size());
        if (i >= player.Teams.size()) continue;
        tab.Find<Text>("Label")->Content = NameOf(i);
        // The selected tab shows its field for typing, the others only their label.
        tab.Find("Label")->SetActive(!isOn);
        tab.Find("InputField")->SetActive(isOn);
        tab.Find<InputField>("InputField")->SetTextSilently(NameOf(i));
    }
    RefreshProfileItem();
}

void EditTeamWindow::RefreshProfileItem() {
    const auto& team = UserData::Instance().GetSelectTeam().UnitIds;
    // Each card keeps its own unit and is redrawn in place, without building the pages again.
    for (UnitProfileItem* card : UnitScrollView->Owner().GetAllInChildren<UnitProfileItem>()) {
        card->UpdateData(*card->UnitDataConfig);
        card->SetSelected(std::ranges::count(team, card->UnitDataConfig->UnitId));
    }
}

void EditTeamWindow::OnShow(const std::any&) {
    RefreshTeam();
    Game::Audio->PlayUISound(AudioEnum::UISound_PanelOpen);
}

void EditTeamWindow::OnHide(const std::any&) {
    Dialog::Leave<UnitProfileDialog>();
    PlayerSave::SaveGame();
    Game::MainHUD->RefreshTeam(UserData::Instance().GetSelectTeam());
    Game::MainHUD->RefreshPlayerBattlePower();
    Game::Audio->PlayUISound(AudioEnum::UISound_PanelClose);
}

void EditTeamWindow::OnUpdate() {
    constexpr Color here{0.8f, 0.57f, 0, 1};
    // The position counts in pages from zero, so 1.4 colours the second marker and 1.6 the third.
    const int page = static_cast<int>(std::round(UnitScrollView->CurrentPosition()));
    for (Object* marker : Pages->Children())
        marker->Find<Image>("Img")->Color = marker->SiblingIndex() == page ? here : White;
}

} // namespace Dusktide
