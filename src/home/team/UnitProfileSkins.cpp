/*
 * Runs the skin page of the zombie's profile: it lists what can be worn, shows the chosen entry
 * with its pictures, and puts it on. The list is built anew by WardrobeOf on each use, and
 * m_SelectSkinIndex is a position in it, so UpdateSkinPanel and EquipSkin depend on getting the
 * same order. UpdateSkinPanel brings the index into range before anything is read with it.
 * EquipSkin saves the choice and then redraws both the info and the skin page.
 */
#include "engine/core/Format.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/Text.h"
#include "framework/audio/AudioComponent.h"
#include "home/team/UnitProfileDialog.h"
#include "playerdata/save/PlayerSave.h"
#include "tables/ConfigComponent.h"
#include "tables/EnumLabel.h"
#include "tables/Game.h"
#include "tables/Words.h"
#include "tables/units/UnitDatabase.h"
#include "tables/units/UnitSkinDatabase.h"

namespace Dusktide {

using KorvaneFramework::Runtime::AudioEnum;
namespace {

// Skin points into the skin table and is no copy, so an entry is meant for use on the spot and not
// for keeping.
struct Clothes {
    int UnitId, Index; // of whom, and which of his
    const UnitSkinSpriteConfig* Skin;
};

// The zombie's own come first. Those who come along with it have no profile, so they change here, once they have
// anything to change into.
std::vector<Clothes> WardrobeOf(const UnitDataConfig& zombie) {
    std::vector<Clothes> wardrobe;
    auto& owned = UserData::Instance().ZombiesSkinDataDic;
    for (const int id : zombie.WithCompany()) {
        const UnitSkinDataConfig* unit = ConfigComponent::Get<UnitSkinDatabase>()->FindUnitSkin(id);
        if (!unit || (id != zombie.UnitId && owned[id].UnLockSkinList.size() < 2)) continue;
        // The index starts again with each unit, while the place in the wardrobe runs on. With
        // three skins of the zombie and two of a companion, place 4 is the companion's index 1.
        // Locked skins are listed too, once their unit is let in.
        int index = 0;
        for (const UnitSkinSpriteConfig& skin : unit->UnitSkinSpriteConfigs) wardrobe.push_back({id, index++, &skin});
    }
    return wardrobe;
}

} // namespace

void UnitProfileDialog::UpdateSkinPanel() {
    UserData& player = UserData::Instance();
    const std::vector<Clothes> wardrobe = WardrobeOf(*UnitDataConfig);
    const int count = static_cast<int>(wardrobe.size());
    // A zombie without skins loses the tab itself, and the page behind it is left as it was.
    Skin->Owner().SetActive(count > 0);
    if (count == 0) return;
    // The initial -1 becomes 0, and an index past the end falls back to the last entry: among 5
    // skins, 7 becomes 4.
    m_SelectSkinIndex = std::clamp(m_SelectSkinIndex, 0, count - 1);
    const int id = wardrobe[static_cast<size_t>(m_SelectSkinIndex)].UnitId;
    const UnitSkinSpriteConfig& skin = *wardrobe[static_cast<size_t>(m_SelectSkinIndex)].Skin;
    const bool isOwned = player.IsZombieSkinUnLock(id, skin.SKinId);
    const bool isWorn = player.ZombiesSkinDataDic[id].UsingSkinId == skin.SKinId;

    const std::string whose =
        id == UnitDataConfig->UnitId ? "" : ConfigComponent::Get<UnitDatabase>()->FindUnit(id)->Name + " · ";
    SkinPanel->Find<Text>("Name")->Content = whose + skin.SkinName;
    SkinPanel->Find<Text>("Desc")->Content = skin.Desc;
    SkinPanel->Find("LeftBtn")->SetActive(m_SelectSkinIndex > 0);
    SkinPanel->Find("RightBtn")->SetActive(m_SelectSkinIndex < count - 1);
    // Skins that the player has from the start need no word on how to get them.
    SkinPanel->Find("GetTip")->SetActive(skin.SkinGetStyle != SkinGetStyle::InitGet);
    SkinPanel->Find<Text>("GetTip/Text")->Content =
        Format(EnumLabel::GetSkinAccessLabel(skin.SkinGetStyle), skin.UnLockLevel);

    // Worn goes before owned, so the button has three texts but answers in one case only: the skin
    // is owned and not yet on. EquipSkin relies on that and doesn't ask again whether it is
    // unlocked.
    const char* text = isWorn    ? "[UnitProfileDialog.AlreadyEquipSkin]"
                       : isOwned ? "[UnitProfileDialog.EquipSkin]"
                                 : "[UnitProfileDialog.Lock]";
    SkinPanel->Find<Button>("EnterBtn")->Interactable = isOwned && !isWorn;
    SkinPanel->Find<Text>("EnterBtn/Text")->Content = Words(text);

    // One mark for each entry of the wardrobe. The first is the pattern for the others, so the
    // page must come with at least one.
    Object& pages = *SkinPanel->Find("PageContent");
    while (pages.Children().size() < count) (*pages.Children().begin())->Clone(pages);
    for (Object* page : pages.Children())
        page->Get<Image>()->Sprite =
            SpriteAtlas::Find(page->SiblingIndex() == m_SelectSkinIndex ? "icon_page_zombieImage_Active"
                                                                        : "icon_page_zombieImage_Normal");
    // Only a skin whose row asks for it is blacked out, and only until the player has it.
    ShowPictures(skin.UnitSprites, skin.IsNeedHide && !isOwned);
}

// Photographs: few large ones or many small ones.
void UnitProfileDialog::ShowPictures(const std::vector<std::string>& sprites, bool isHidden) {
    Object& photos = *SkinPanel->Find("PhotoBackground");
    const size_t count = sprites.size();
    auto& grid = *photos.Get<LayoutGroup>();
    grid.Columns = count < 2 ? 1 : count < 5 ? 2 : count < 7 ? 3 : 4;
    // Rounded up, so that a row begun counts whole: five pictures in 3 columns give (5 + 2) / 3 =
    // 2 rows.
    const int rows = (static_cast<int>(count) + grid.Columns - 1) / grid.Columns;
    const Object& pattern = **photos.Children().begin();
    constexpr Float2 whole{240, 300};
    const Float2 room = photos.Rectangle->Size();
    // The tighter direction decides, so a cell keeps its 240 by 300 shape. With 3 columns and 2
    // rows in a room of 720 by 480, the width allows 1 and the height 0.8, which makes cells of
    // 192 by 240. Without pictures there are 0 rows, and the maximum keeps that out of the
    // division.
    const float scale = std::min(room.X / whole.X / static_cast<float>(grid.Columns),
                                 room.Y / whole.Y / static_cast<float>(std::max(rows, 1)));
    grid.CellSize = whole * scale;
    while (photos.Children().size() < static_cast<int>(count)) pattern.Clone(photos);
    for (Object* photo : photos.Children()) {
        const auto index = static_cast<size_t>(photo->SiblingIndex());
        // Photographs left over from a skin with more pictures are hidden and used again later.
        photo->SetActive(index < count);
        if (index >= count) continue;
        Object& slot = *photo->Find("Slot");
        // The slot shrinks by the same factor as its cell, so the icon inside can keep its native
        // size.
        slot.LocalScale = {scale, scale, 1};
        auto& icon = *slot.Find<Image>("Icon");
        icon.Sprite = SpriteAtlas::Find(sprites[index]);
        icon.SetNativeSize();
        icon.Color = isHidden ? Color{0, 0, 0, 1} : White;
    }
}

void UnitProfileDialog::EquipSkin() {
    const Clothes chosen = WardrobeOf(*UnitDataConfig)[static_cast<size_t>(m_SelectSkinIndex)];
    UnitSkinData& worn = UserData::Instance().ZombiesSkinDataDic[chosen.UnitId];
    // Index and id are stored together and must name the same skin. UpdateSkinPanel goes by the id
    // when it asks what is worn.
    worn.UsingSkinIndex = chosen.Index;
    worn.UsingSkinId = chosen.Skin->SKinId;
    PlayerSave::SaveGame();
    Game::Audio->PlayUISound(AudioEnum::UISound_PaperBtn);
    UpdateInfoPanel();
    UpdateSkinPanel();
}

} // namespace Dusktide
