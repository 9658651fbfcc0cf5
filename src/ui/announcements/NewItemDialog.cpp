#include "ui/announcements/NewItemDialog.h"

#include "battle/world/LevelAttempt.h"
#include "framework/utility/Coroutine.h"
#include "playerdata/UserData.h"
#include "tables/ConfigComponent.h"
#include "tables/Game.h"
#include "tables/player/ItemDatabase.h"
#include "ui/hud/HUDComponent.h"

namespace Dusktide {

using namespace KorvaneFramework::Runtime;

namespace {

// Never over a battle or its result.
Routine ShowAtHome(int itemId, std::function<void()> onContinue) {
    const auto isFree = [] {
        const HUDComponent* hud = Game::HUD;
        return hud && hud->Loading->IsOpen() && !LevelAttempt::Current().IsInLevel;
    };
    co_await Until(isFree);
    const DialogHandle dialog = Dialog::OpenDialog<NewItemDialog>(itemId);
    co_await Closed(dialog);
    if (onContinue) onContinue();
}

} // namespace

void NewItemDialog::ClaimItem(const Item& item, std::function<void()> onContinue) {
    UserData::Instance().ClaimItem(item.Id, item.Count);
    Tell(item.Id, std::move(onContinue));
}

void NewItemDialog::Tell(int itemId, std::function<void()> onContinue) {
    UserData::Instance().OnGetItem.Raise(itemId);
    if (const ItemConfig* config = ConfigComponent::Get<ItemDatabase>()->FindItemConfig(itemId))
        Utility::Coroutine::Run("LevelEvent", Event::RunEvent(config->OnGetEvents));
    Utility::Coroutine::Run("LevelEvent", ShowAtHome(itemId, std::move(onContinue)));
}

void NewItemDialog::Init(const std::any& userData) {
    const ItemConfig* item = ConfigComponent::Get<ItemDatabase>()->FindItemConfig(std::any_cast<int>(userData));
    if (!item) return Dispose();
    Announce(SpriteAtlas::Find(item->Icon), item->Name, item->Desc);
}

} // namespace Dusktide
