/*
 * On each update, the rewards that dead or destroyed entities carry become drop events, and the
 * currency amounts queued since the last update are summed and credited to the player. The events
 * do their work later in their Action methods: one shows the currency drop and counts some kinds
 * of it, the other puts an item into the scene that the player can claim. The level's ratio is
 * applied to the credited sum alone, not to the drop events.
 */
#include "levels/UserDataModifySystem.h"

#include "battle/combat/Dead.h"
#include "engine/ecs/Step.h"
#include "engine/ecs/Transform.h"
#include "engine/ui/Image.h"
#include "framework/utility/Coroutine.h"
#include "game/Game.h"
#include "levels/GoalComponent.h"
#include "levels/LevelSystem.h"
#include "levels/scene/Props.h"
#include "playerdata/UserData.h"
#include "tables/ConfigComponent.h"
#include "tables/levels/LevelDataConfig.h"
#include "tables/player/ItemDatabase.h"
#include "tables/units/UnitDatabase.h"
#include "ui/announcements/NewItemDialog.h"
#include "ui/hud/CurrencyDrop.h"

namespace Dusktide {

using namespace KorvaneFramework::Runtime;

void UserDataModifySystem::OnUpdate() {
    ForEach(WithAny<Dead, DestroyTag>,
            [this](Entity fallen, const Buffer<DestroyRewardData>& rewards, const LocalToWorld& world) {
                for (const DestroyRewardData& reward : rewards)
                    m_OnCurrencyDropEvents.Add({reward.Value.Type, reward.Value.Count, world.Value.Position()});
                // Without this a fallen entity would match again in the next update and drop the
                // same rewards once more.
                Commands().Remove<Buffer<DestroyRewardData>>(fallen);
            });

    ForEach(WithAny<Dead, DestroyTag>,
            [this](Entity fallen, const Buffer<DestroyRewardItem>& items, const LocalToWorld& world, Random& random) {
                // Each item is rolled for on its own, so one entity can leave several items or
                // none. A roll of 0.3 passes a Probability of 0.5 but misses one of 0.3.
                for (const auto& [item] : items)
                    if (random.Float() < item.Probability)
                        m_OnItemRewardEvents.Add(
                            {item.Id, item.UseCustomPosition ? item.CustomPosition : world.Value.Position()});
                Commands().Remove<Buffer<DestroyRewardItem>>(fallen);
            });

    for (size_t i = 0; i < Currencies; ++i) {
        // The sum starts from 0 in each update and stays readable afterwards, as the amount before
        // the ratio. Amounts of 2 and 3 leave 5 here, and with a ratio of 2 the player is given
        // 10.
        float& sum = s_CurrencyResultDictionary[i] = 0;
        s_CurrencyDictionary[i].Drain([&](float amount) { sum += amount; });
        const auto type = static_cast<CurrencyType>(i);
        if (sum > 0 && UserData::HasInstance()) UserData::Instance().AddCurrency(type, sum * RatioOf(type));
    }
}

int UserDataModifySystem::RatioOf(CurrencyType type) {
    const GoalComponent* goals = KorvaneGame::Game::Goal;
    const LevelDataConfig* level = goals ? goals->LevelDataConfig : nullptr;
    // Outside a level, and for currencies other than these two, the amount is credited as it is.
    if (!level || (type != CurrencyType::Blood && type != CurrencyType::Brain)) return 1;
    if (level->LevelType == LevelType::EndLess) return 0; // waves without end would bring riches without end
    return type == CurrencyType::Blood ? BloodRatio : BrainRatio;
}

void UserDataModifySystem::OnCurrencyDropEvent::Action() const {
    CurrencyDrop::Drop(CurrencyType, Count, Translation);
    UserData& player = UserData::Instance();
    if (CurrencyType == Dusktide::CurrencyType::Stardust) player.AnalyzeData.EventKey("StarDustDrop", 1);
    // This counts drops and not diamonds: a drop with a Count of 5 adds 1.
    if (CurrencyType == Dusktide::CurrencyType::Diamond) ++player.UserWorld.DailyReset.Count["MinerDiamondCount"];
}

void UserDataModifySystem::OnItemRewardEvent::Action() const {
    const ItemConfig* item = ConfigComponent::Get<ItemDatabase>()->FindItemConfig(Id);
    Object* level = LevelSystem::CurrentScene();
    // Asked here and not at the roll, because two fallen entities may both have rolled the same
    // item.
    if (!item || !level || UserData::Instance().HasItem(Id)) return;
    // The callback may run after this event is gone, so it takes the position as a copy and the
    // config as a pointer, and nothing of the event itself.
    Assets::Instantiate(item->Prefab, *level).OnComplete(nullptr, [item, at = Position](const AssetHandle& load) {
        Props* thing = load.Instance() ? load.Instance()->Get<Props>() : nullptr;
        if (!thing) return;
        thing->Owner().Find<Image>("Icon")->Sprite = SpriteAtlas::Find(item->Icon);
        thing->PopOutAt(at);
        thing->Claimed.Add(nullptr, [item] {
            // The claim is handed to the pick-up events as a callback and isn't run here directly.
            const auto claim = [item] { NewItemDialog::ClaimItem({item->Id, 1}); };
            Utility::Coroutine::Run("LevelEvent", Event::RunEvent(item->OnPickUpEvents, claim));
        });
    });
}

} // namespace Dusktide

SYSTEM(Dusktide::UserDataModifySystem)
