/*
 * Gives the dialogs after a battle their shared effects, a stamp that lands with a shake and a
 * number that counts up, and prepares their reward lists. The list functions return new lists and
 * leave the ones passed in unchanged.
 */
#include "levels/dialogs/ResultShow.h"

#include "engine/core/Format.h"
#include "engine/ui/Text.h"
#include "framework/audio/AudioComponent.h"
#include "framework/utility/Coroutine.h"
#include "levels/BattleFlow.h"
#include "levels/LevelStory.h"
#include "playerdata/UserData.h"
#include "playerdata/save/PlayerSave.h"
#include "tables/Game.h"
#include "tables/Words.h"
#include "tables/levels/LevelDataConfig.h"

namespace Dusktide::ResultShow {

using namespace KorvaneFramework::Runtime;
void Stamp(Object& dialog, const char* stamp) {
    Object& print = *dialog.Find(stamp);
    print.LocalScale = {10, 10, 1};
    // InQuart gathers speed: at half time the scale is still about 9.4. The shake and the sound
    // wait for the end, when the stamp lands.
    TweenScale(print, {1, 1, 1}, 0.6f).SetEase(Ease::InQuart).OnComplete([&dialog] {
        ShakeRotation(dialog, 1, {4.5f, 15, 0}, 4, 90);
        Game::Audio->PlayUISound(AudioEnum::UISound_Stamp);
    });
}

void Count(Object& dialog, const char* text, const char* key, float value, float seconds) {
    auto* shown = dialog.Find<Text>(text);
    const std::string format = Words(key);
    // Cut off rather than rounded, so 2.9 still shows 2.
    const auto show = [=](float now) { shown->Content = Format(format, Truncate<int>(now)); };
    show(0);
    TweenValue(shown, 0, value, seconds, show);
}

std::vector<GoalReward> Merge(const std::vector<GoalReward>& rewards) {
    std::vector<GoalReward> merged;
    const auto known = [&merged](CurrencyType type) -> CurrencyReward* {
        for (GoalReward& reward : merged)
            if (auto* currency = std::get_if<CurrencyReward>(&reward.Para); currency && currency->Type == type)
                return currency;
        return nullptr;
    };
    for (const GoalReward& reward : rewards) {
        const auto* currency = std::get_if<CurrencyReward>(&reward.Para);
        if (reward.Type == GoalRewardType::Currency) {
            if (!currency || currency->Type == CurrencyType::Energy) continue;
            // The first entry of a currency keeps its place and takes in the later ones: Money 50,
            // a zombie and Money 20 become Money 70 and the zombie. Other kinds of reward aren't
            // merged, even when equal.
            if (CurrencyReward* same = known(currency->Type)) {
                same->Count += currency->Count;
                continue;
            }
        }
        merged.push_back(reward);
    }
    return merged;
}

std::vector<GoalReward> Doubled(const std::vector<GoalReward>& rewards) {
    std::vector<GoalReward> doubled;
    // This only picks the entries; their amounts are copied as they are.
    std::ranges::copy_if(rewards, std::back_inserter(doubled), [](const GoalReward& reward) {
        return reward.Type == GoalRewardType::Currency || reward.Type == GoalRewardType::ZombieExp;
    });
    return doubled;
}

} // namespace Dusktide::ResultShow
