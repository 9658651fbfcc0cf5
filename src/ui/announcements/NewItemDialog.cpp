#include "ui/announcements/NewItemDialog.h"

#include "framework/utility/Coroutine.h"
#include "game/CenterControlComponent.h"
#include "game/Game.h"
#include "playerdata/UserData.h"
#include "tables/ConfigComponent.h"
#include "tables/player/ItemDatabase.h"
#include "ui/hud/HUDComponent.h"

namespace Dusktide {

using namespace KorvaneFramework::Runtime;

namespace {

// One after the other, and never over a battle or its result.
Routine ShowInTurn(RoutineHandle before, int itemId, std::function<void()> onContinue) {
    co_await Ended(before);
    const auto isFree = [] {
        return !CenterControlComponent::IsInLevel && !KorvaneGame::Game::HUD->Loading->IsInLoading();
    };
    co_await Until(isFree);
    const auto isOver = std::make_shared<bool>(false);
    Dialog::OpenDialog<NewItemDialog>(itemId, [isOver](NewItemDialog& dialog) {
        dialog.OnDisposeCallback.Add(nullptr, [isOver] { *isOver = true; });
    });
    const auto isRead = [isOver] { return *isOver; };
    co_await Until(isRead);
    if (onContinue) onContinue();
}

} // namespace

void NewItemDialog::ClaimItem(const Item& item, std::function<void()> onContinue) {
    UserData& player = UserData::Instance();
    player.ClaimItem(item.Id, item.Count);
    player.OnGetItem.Raise(item.Id);
    if (const ItemConfig* config = ConfigComponent::Get<ItemDatabase>()->FindItemConfig(item.Id))
        Utility::Coroutine::Run("LevelEvent", Event::RunEvent(config->OnGetEvents));
    static RoutineHandle last;
    last = Utility::Coroutine::Run("LevelEvent", ShowInTurn(last, item.Id, std::move(onContinue)));
}

void NewItemDialog::Init(const std::any& userData) {
    const ItemConfig* item = ConfigComponent::Get<ItemDatabase>()->FindItemConfig(std::any_cast<int>(userData));
    if (!item) return Dispose();
    Announce(SpriteAtlas::Find(item->Icon), item->Name, item->Desc);
}

} // namespace Dusktide
