/*
 * During a battle a component counts down to the next offer, waits until the player is free and
 * nothing important lies behind the button, and then shows a button for a boost drawn by chance.
 * The button opens the dialog with a pointer to that boost's row in a constant table, so the
 * pointer stays valid however long the dialog is open. When the film has been watched, the dialog
 * counts it for the day, applies the boost to the battle if that is still there, and saves the
 * game.
 */
#include "levels/dialogs/CombatEnhancementAdDialog.h"

#include "battle/combat/Dead.h"
#include "battle/units/UnitData.h"
#include "battle/world/LevelAttempt.h"
#include "battle/world/UserDataModifySystem.h"
#include "engine/app/Elements.h"
#include "engine/core/Format.h"
#include "engine/core/Time.h"
#include "engine/draw/Camera.h"
#include "engine/ecs/Transform.h"
#include "framework/utility/Random.h"
#include "levels/GoalComponent.h"
#include "levels/LevelSystem.h"
#include "levels/SceneComponent.h"
#include "levels/scene/GoalArea.h"
#include "playerdata/UpgradeOffer.h"
#include "playerdata/UserData.h"
#include "playerdata/save/PlayerSave.h"
#include "tables/EnumLabel.h"
#include "tables/Game.h"
#include "tables/GameUtility.h"
#include "tables/Words.h"
#include "ui/MaySpeak.h"
#include "ui/ResourceComponent.h"
#include "ui/hud/OfferUISlot.h"

namespace Dusktide {

namespace {

constexpr const char* TwiceAsMuchKey = "[CombatEnhancementAdDialog.5cebd94a33591ba0ed87b3b6195603bc]";

using BoostKind = std::variant<CurrencyType, CombatSpecialType>;

// The type that Kind holds decides which daily count, icon and text are used. IsTaken reads the
// same value that Apply writes, and so no separate note is needed of what this battle has already
// had.
struct CombatBoost {
    BoostKind Kind;
    int Video;
    bool (*IsTaken)(const LevelAttempt& battle);
    void (*Apply)(LevelAttempt& battle);
};

// Those that rest already are most of the reason to see a film.
void HurrySkills(LevelAttempt& battle) {
    constexpr float ratio = 0.5f;
    battle.SkillColdDownRatio = ratio;
    // Skills that rest now are shortened in both values, so the share that has passed stays the
    // same: 8 of 20 seconds left become 4 of 10. A second call would halve them again, which
    // IsTaken prevents by keeping the boost from being offered twice.
    for (auto& [skill, rest] : battle.SkillColdDown) {
        rest.OriginalValue *= ratio;
        rest.CurrentValue *= ratio;
    }
}

// In each row the value that Apply sets must make IsTaken true, or the boost would be offered
// again in the same battle. A new row has to keep to this.
constexpr CombatBoost CombatBoosts[] = {
    {CurrencyType::Blood, 14, [](const auto& battle) { return battle.BloodRatio > 1; },
     [](auto& battle) { battle.BloodRatio = 2; }},
    {CurrencyType::Brain, 15, [](const auto& battle) { return battle.BrainRatio > 1; },
     [](auto& battle) { battle.BrainRatio = 2; }},
    {CurrencyType::Energy, 0, [](const auto& battle) { return battle.EnergyRatio > 1; },
     [](auto& battle) { battle.EnergyRatio = 2; }},
    {CombatSpecialType::CdReduce, 0, [](const auto& battle) { return battle.SkillColdDownRatio < 1; }, &HurrySkills},
};

DailyReset& Today() { return UserData::Instance().UserWorld.DailyReset; }

int LeftToday(const BoostKind& kind) {
    // Currencies and special boosts have separate counts for the day. Kind holds one of the two
    // types, so whatever isn't a currency can be read as a special one.
    const auto* currency = std::get_if<CurrencyType>(&kind);
    return currency ? Today().GetCombatEnhancementAdsRemainingTime(*currency)
                    : Today().GetCombatEnhancementSpecialAdsRemainingTime(std::get<CombatSpecialType>(kind));
}

void CountToday(const BoostKind& kind) {
    if (const auto* currency = std::get_if<CurrencyType>(&kind))
        Today().CostCombatEnhancementAdsCount(*currency);
    else
        Today().CostCombatEnhancementSpecialAdsCount(std::get<CombatSpecialType>(kind));
}

SpritePtr IconOf(const BoostKind& kind) {
    const auto* currency = std::get_if<CurrencyType>(&kind);
    // The special boosts have one icon between them, that of the skills. Another CombatSpecialType
    // would need a choice here.
    return currency ? ResourceComponent::GetCurrencyTypeAdIcon(*currency) : SpriteAtlas::Find("icon_ad_skillCD");
}

// Nobody is sold anything in his first battles, in a lesson or while a dialog is open.
bool IsPlayerFree() {
    constexpr int lastWithout = 4;
    // Besides the open offers, the player needs a completion record of level 4.
    return SceneComponent::AreOffersOpen() && UserData::Instance().GetCompleteLevelDetail(lastWithout) && MaySpeak();
}

// A defender or a target that the offer's button would hide, in the middle of its column.
bool IsSomethingBehind(Object& column) {
    const Camera* camera = Camera::Main();
    if (!camera) return false;
    constexpr float halfButton = 100, figure = 150;
    const Rect place = Elements::PlaceOf(column);
    // Takes a centre and a size in the world and compares its corners on the screen with the
    // button's place. The range reaches further down than up, because a figure stands on its
    // position and rises from there: one 200 below the middle is 150 high and is partly hidden,
    // while one 260 below stays clear. Without a size only the point itself is tested.
    const auto isBehind = [&](Float3 at, Float2 size = {}) {
        const Float3 half{size.X / 2, size.Y / 2};
        const Float2 low = camera->WorldToScreen(at - half) - place.Center();
        const Float2 high = camera->WorldToScreen(at + half) - place.Center();
        return low.X < place.Width / 2 && high.X > -place.Width / 2 && low.Y < halfButton &&
               high.Y > -halfButton - figure;
    };
    bool any = false;
    World::Current().ForEachInOrder(With<UnitData>, Without<Dead>, [&](const TeamId& team, const Translation& at) {
        any |= GameUtility::IsPlayerEnemy(team.Value) && isBehind(at.Value);
    });
    for (const RunTimeGoalPtr& goal : Game::Goal->CurrentGoalDataList)
        for (const GoalBindDataPtr& part : goal->SubGoalBindDataList)
            for (const EntityGoal& target : part->EntityGoals) {
                // A target that has no position or is destroyed can't be hidden. A goal area is
                // tested with its whole size, anything else as a point. Sub-goals shared by
                // several goals are tested more than once, which doesn't change the answer.
                const auto* at = TryGet<Translation>(target.Entity);
                const auto* area = TryGet<GoalArea>(target.Entity);
                any |= at && !target.IsDestroy && isBehind(at->Value, area ? area->Size : Float2{});
            }
    return any;
}

} // namespace

void CombatEnhancementAdDialog::Init(const std::any& userData) {
    // The cast needs exactly this pointer type, const included, and throws for anything else.
    const CombatBoost* boost = std::any_cast<const CombatBoost*>(userData);
    const auto* currency = std::get_if<CurrencyType>(&boost->Kind);
    Owner().Find<Image>("Dialog/Icon")->Sprite = IconOf(boost->Kind);
    RewardText->Content = currency
                              ? Format(Words(TwiceAsMuchKey), EnumLabel::GetCurrencyTypeLabel(*currency))
                              : EnumLabel::GetCombatSpecialTypeAdsDescLabel(std::get<CombatSpecialType>(boost->Kind));
    ShowTimes(LeftToday(boost->Kind));
    // Whoever has left the battle meanwhile has still watched it.
    SetOffer(boost->Video, [boost, battle = Ref(&LevelAttempt::Current())] {
        CountToday(boost->Kind);
        if (battle) boost->Apply(*battle);
        PlayerSave::SaveGame();
    });
}

void CombatOffers::OnUpdate() {
    constexpr float pause = 60;
    const LevelAttempt& battle = LevelAttempt::Current();
    // Outside a level the wait is cleared, so the first offer of a battle comes as soon as the
    // player is free, without a minute's delay.
    if (!battle.IsInLevel) m_Wait = 0;
    if (!battle.IsLevelStart || !IsPlayerFree()) return;
    // Time runs only while the player is free: an open dialog stops the wait.
    m_Wait -= Time::Delta();
    if (m_Wait > 0) return;
    const bool isInTheWay = IsSomethingBehind(Owner());
    // If something is in the way, the next try comes after a second. Otherwise a full minute
    // follows, also when ShowButton finds nothing to offer.
    m_Wait = isInTheWay ? 1 : pause;
    if (!isInTheWay) ShowButton();
}

void CombatOffers::ShowButton() {
    std::vector<const CombatBoost*> currencies, specials;
    for (const CombatBoost& boost : CombatBoosts) {
        const auto* currency = std::get_if<CurrencyType>(&boost.Kind);
        // A currency has to be one that can be earned and that has films, and quicker skills need
        // at least one equipped skill.
        if (currency ? !UserDataModifySystem::CanEarn(*currency) || !UpgradeOffer::HasFilms(*currency)
                     : !UserData::Instance().EquipCharacterSkill.HasAny())
            continue;
        if (boost.IsTaken(LevelAttempt::Current()) || LeftToday(boost.Kind) <= 0) continue;
        (currency ? currencies : specials).push_back(&boost);
    }
    using namespace KorvaneFramework::Runtime::Utility::Random;
    // The toss is between the two groups and not between single boosts. With three currencies and
    // one special boost open, the special one has a chance of 1/2 and each currency 1/6. If both
    // groups are empty, the specials are chosen and the check for an empty choice below ends it.
    const bool isSpecial = currencies.empty() || (!specials.empty() && Probability(0.5));
    const auto& choice = isSpecial ? specials : currencies;
    Object* scene = LevelSystem::CurrentScene();
    if (choice.empty() || !scene) return;
    const CombatBoost* boost = GetRandom(choice);
    OfferUISlot::ShowButton<CombatEnhancementAdDialog>(*Get<RightTip>(), *scene, IconOf(boost->Kind), "x2", boost);
}

} // namespace Dusktide
