/*
 * Hands a single reward to the player's data and tells whether anything was given. InvokeReward
 * picks the path by Type and takes the matching alternative from Para; a mismatch gives nothing
 * and returns false. New units and skills are also noted for a later introduction, and units may
 * take a place in the selected team.
 */
#include "battle/world/LevelAttempt.h"
#include "levels/GoalComponent.h"
#include "levels/hud/Main.h"
#include "playerdata/UserData.h"
#include "tables/ConfigComponent.h"
#include "tables/Game.h"
#include "tables/player/ItemDatabase.h"
#include "ui/announcements/NewItemDialog.h"

#include <algorithm>
#include <stdexcept>

namespace Dusktide {
namespace {

bool AddFragments(const SoulFragmentReward& reward) {
    UserData& player = UserData::Instance();
    player.DrawIdeaFragments[reward.Type] += static_cast<int>(reward.Count);
    // Opens the research for this type if there is none; an existing one keeps its progress.
    player.SoulResearchs.try_emplace(reward.Type);
    return true;
}

bool AddExperience(const ZombieExpReward& reward) {
    UserData& player = UserData::Instance();
    ZombieDetailData* zombie = player.GetZombieDetailData(reward.ZombieId);
    if (!zombie) return false;
    // Asked before and after the gain, so only crossing the mark is introduced. With 100 needed,
    // going from 90 to 110 counts, while 110 to 130 doesn't.
    const auto isReady = [=] { return zombie->CurrentExp >= zombie->NeedExp(); };
    const bool wasReady = isReady();
    zombie->AddExp(reward.Value);
    if (!wasReady && isReady()) player.Evening.Introduce({GoalRewardType::ZombieExp, reward.ZombieId});
    return true;
}

// Whoever gives something outside of a battle shows it himself.
bool IntroduceAtHome(GoalRewardType type, int id) {
    // Returns true in either case, so that it can close the chains in InvokeReward.
    if (LevelAttempt::Current().Level) UserData::Instance().Evening.Introduce({type, id});
    return true;
}

// Whoever has learnt to put a team together finds the next ones in it, as long as there is room.
bool JoinTeam(int zombie) {
    // A reference into the player's data, where -1 marks a free place. In {5, 8, -1, -1} the
    // newcomer takes the third place; {5, -1, -1, -1} has a single member and stays unchanged.
    std::vector<int>& team = UserData::Instance().GetSelectTeam().UnitIds;
    const auto free = std::ranges::find(team, -1);
    const auto members = std::ssize(team) - std::ranges::count(team, -1);
    if (members >= 2 && free != team.end()) *free = zombie;
    if (!LevelAttempt::Current().IsInLevel && Game::MainHUD) // else it is done on the way home
        Game::MainHUD->RefreshTeam(UserData::Instance().GetSelectTeam());
    return true;
}

} // namespace

bool GoalComponent::InvokeReward(const GoalReward& reward) {
    UserData& player = UserData::Instance();
    const int* id = std::get_if<int>(&reward.Para);
    switch (reward.Type) {
    case GoalRewardType::Currency:
        if (const auto* amount = std::get_if<CurrencyReward>(&reward.Para)) {
            player.AddCurrency(amount->Type, static_cast<double>(amount->Count));
            return true;
        }
        return false;
    case GoalRewardType::UnlockZombie:
        // The order matters: unless the unlocking succeeds, nobody joins the team and nothing is
        // introduced.
        return id && player.UnlockZombie(*id) && JoinTeam(*id) && IntroduceAtHome(reward.Type, *id);
    case GoalRewardType::Skill:
        return id && player.UnlockSkill(*id) && IntroduceAtHome(reward.Type, *id);
    case GoalRewardType::Item:
        // An item that is already owned, or that the database doesn't know, counts as nothing
        // given.
        if (!id || player.HasItem(*id) || !ConfigComponent::Get<ItemDatabase>()->FindItemConfig(*id)) return false;
        NewItemDialog::ClaimItem({*id, 1});
        return true;
    case GoalRewardType::SoulFragment:
        if (const auto* soul = std::get_if<SoulFragmentReward>(&reward.Para)) return AddFragments(*soul);
        return false;
    case GoalRewardType::ZombieExp:
        if (const auto* exp = std::get_if<ZombieExpReward>(&reward.Para)) return AddExperience(*exp);
        return false;
    case GoalRewardType::ZombieSkin:
        if (const auto* skin = std::get_if<ZombieSkinReward>(&reward.Para);
            skin && !player.IsZombieSkinUnLock(skin->ZombieId, skin->SkinId)) {
            player.UnLockZombieSkin(skin->ZombieId, skin->SkinId);
            // Asked once more, so the answer tells whether the skin is really unlocked now.
            return player.IsZombieSkinUnLock(skin->ZombieId, skin->SkinId);
        }
        return false;
    }
    // Every case above returns, so only a value outside the listed types gets here.
    throw std::out_of_range("Type");
}

} // namespace Dusktide
