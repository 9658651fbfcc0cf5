/*
 * Carries out the steps of lessons: lighting up one element, showing how a team is filled, and
 * handing over skills and fragments. The two that show something load the same hint, tie it to the
 * flow for its release, and then wait until the player has done it, has skipped, or can't do it
 * any more. The hint's skip button only sets flow.IsSkipped, which their waits look at.
 * StoryLock(0) is held just while the player is meant to touch something.
 */
#include "story/guides/GuideCommands.h"

#include "engine/app/Elements.h"
#include "engine/core/Time.h"
#include "framework/debug/Log.h"
#include "framework/localization/LocalizationToolHelper.h"
#include "home/team/EditTeamWindow.h"
#include "playerdata/UserData.h"
#include "playerdata/save/PlayerSave.h"
#include "skills/SkillBar.h"
#include "story/flowchart/Flowchart.h"
#include "story/guides/GuideHint.h"
#include "tables/Game.h"
#include "tables/units/UnitDatabase.h"
#include "ui/Dialog.h"
#include "ui/hud/HUDComponent.h"
#include "ui/widgets/UIGetTouch.h"
#include "ui/widgets/UITouchPass.h"

namespace Dusktide {

using KorvaneFramework::Log;
using KorvaneFramework::Runtime::LocalizationToolHelper;
namespace {

constexpr float Patience = 3, Moment = 0.3f;

// A path can match several objects. The first that has a rectangle and can be seen is taken, or
// null.
Object* FindVisible(const std::string& path) {
    for (Object* object : Elements::Find(path))
        if (object->Rectangle && Elements::IsVisible(*object)) return object;
    return nullptr;
}

// Its place can be seen, but tonight there is nothing: that won't come any more.
bool IsLeftOut(const std::string& path) {
    return std::ranges::any_of(Elements::Find(path), [](const Object* object) {
        return !object->IsActive() && object->Rectangle && Elements::IsVisible(*object->Parent());
    });
}

// An answer to somebody else comes first.
bool IsBehindDialog(Object& target) {
    const Object& dialogs = *Game::HUD->DialogRoot;
    // Climbs to the direct child of the dialog root that holds the object, or to null if it lies
    // in no dialog.
    const auto dialogOf = [&](const Object* object) {
        while (object && object->Parent() != &dialogs) object = object->Parent();
        return object;
    };
    const std::vector<Object*> touched = EventSystem::ObjectsAt(Elements::PlaceOf(target).Center());
    const Object* above = touched.empty() ? nullptr : dialogOf(touched.front());
    // A target in the same dialog as the uppermost object is not covered, and neither is one with
    // nothing but plain screen above it.
    return above && above != dialogOf(&target);
}

// The dark around what is lit. However a step ends, it ends with it.
class Shade {
public:
    Shade(Object& target, bool isAnimated) {
        m_Hud->CommonMask->SetActive(true);
        m_Hud->SetMaskVacancy(*target.Rectangle, isAnimated);
    }
    // The HUD can be gone before the step is, so both are tested.
    ~Shade() {
        if (m_Hud && m_Hud->CommonMask) m_Hud->ResetMaskMaterial();
    }
    // A copy would take the dark away at its own end, while the first one still needs it.
    Shade(const Shade&) = delete;
    Shade& operator=(const Shade&) = delete;

private:
    Ref<HUDComponent> m_Hud = Game::HUD;
};

} // namespace

Routine ChangeMaskPosition::Enter(Flowchart& flow) const {
    flow.CloseDialog();
    Ref<Object> target;
    Float2 place;
    double latest = Time::Now() + Patience;
    // Each call changes target, place and latest for the next one, so it must be called once per
    // check and not for a mere look.
    const auto isReady = [&] {
        target = FindVisible(Target);
        const bool isCovered = target && IsBehindDialog(*target);
        const bool isLoading = Windows::IsOneLoading() || Dialog::IsOneLoading(); // what it lies in
        // The three seconds start anew as long as something is in the way. If a window loads for
        // five, the element still has three after that.
        if (isCovered || isLoading) latest = Time::Now() + Patience;
        // The minimum keeps the first short deadline: left out at 10.0 gives 10.3, and at 10.1 it
        // is still 10.3 and not 10.4.
        if (!target && IsLeftOut(Target)) latest = std::min(latest, Time::Now() + Moment);
        const Float2 before = std::exchange(place, target ? Elements::PlaceOf(*target).Center() : Float2{});
        // An element that still slides in is not ready: its center must have moved by less than 1
        // since the last check.
        return flow.IsSkipped || Time::Now() > latest || (target && !isCovered && Length(place - before) < 1);
    };
    co_await Until(isReady);
    // What is left out on purpose is passed by without an error in the log.
    if (flow.IsSkipped || (!target && IsLeftOut(Target))) co_return;
    // Kept from before the loading, during which the target can vanish. That is the player's doing
    // and no error.
    const bool isThere = static_cast<bool>(target);
    const AssetHandle load = Assets::Instantiate("UI/GuideHint.prefab", *Game::HUD->CommonMask);
    flow.AddReleaseDependency(load);
    co_await Completed(load);
    const Ref<GuideHint> hint = load.Instance() ? load.Instance()->Get<GuideHint>() : nullptr;
    if (!target || !hint) {
        if (!isThere || !hint) Log::Error("A guide can't show {0} and goes on.", Target); // else he was quicker
        load.Release(); // or it would lie there with the next one
        co_return;
    }
    {
        // The block ends lock and shade before the pause below.
        const StoryLock open(0); // what the mask leaves bare can be touched
        const Shade shade(*target, IsPlayAnim);
        // Shared, because the click action stays on the mask or the spot after this routine has
        // ended. A leftover one then sets only its own old flag.
        const auto isTapped = std::make_shared<bool>(false);
        const auto isOver = [&] {
            return *isTapped || flow.IsSkipped || !hint || !target || !Elements::IsVisible(*target);
        };
        hint->Skip->Clicked.Add(&flow, [&flow] { flow.IsSkipped = true; });
        hint->Skip->Owner().SetActive(CanSkip);
        hint->Hand->Owner().SetActive(IsNeedHandAnim);
        hint->Distance = Distance;
        hint->Spot->Get<UITouchPass>()->Mask = Game::HUD->CommonMask;
        const Tween typing = hint->Show(*target, LocalizationToolHelper::GetContent(Content), TextAnimTime);
        // Taps count only once the words are complete, since the action is set after this wait. A
        // skip or a vanished target ends it sooner.
        const auto isTyped = [&] { return !typing.IsRunning() || isOver(); };
        co_await Until(isTyped);

        const auto* button = target ? target->Get<Button>() : nullptr;
        // A locked button can't be used, so any tap on the mask has to do. The spot then lets
        // touches through, or it would keep them from the mask.
        const bool isOnlyShown = ClickMaskCanNext || (button && !button->Interactable);
        if (hint) hint->Spot->RaycastTarget = !isOnlyShown;
        Object* touched = isOnlyShown ? Game::HUD->CommonMask.Get() : hint ? &hint->Spot->Owner() : nullptr;
        if (touched) touched->Get<UIGetTouch>()->OnClickAction = [isTapped] { *isTapped = true; };
        co_await Until(isOver);
    }
    constexpr float pause = 0.3f; // for what the tap has opened
    co_await Seconds(pause);
}

Routine FirstUseTeam::Enter(Flowchart& flow) const {
    if (flow.IsSkipped) co_return;
    // A window that is open already is used as it is. The empty handle has no Data and is not
    // waited for.
    const AssetHandle load =
        Windows::IsActive<EditTeamWindow>() ? AssetHandle() : Windows::OpenWindowsAsync<EditTeamWindow>();
    if (load.Data) co_await Completed(load);
    const Ref<EditTeamWindow> window = Windows::Active<EditTeamWindow>();
    if (!window || flow.IsSkipped) co_return;
    // A place with the unit -1 is free.
    const auto free = std::ranges::find(window->UnitSlots, -1, [](const auto& place) { return place->UnitId; });
    const auto isInTeam = [](int unit) {
        return std::ranges::count(UserData::Instance().GetSelectTeam().UnitIds, unit) > 0;
    };
    const UnitProfileItem* newcomer = nullptr;
    for (const UnitProfileItem* card : window->UnitScrollView->Owner().GetAllInChildren<UnitProfileItem>())
        if (!newcomer && !isInTeam(card->UnitDataConfig->UnitId)) newcomer = card;
    // With everybody in the team, or no free place, there is nothing to drag.
    if (!newcomer || free == window->UnitSlots.end()) co_return;
    const int unit = newcomer->UnitDataConfig->UnitId;

    const AssetHandle help = Assets::Instantiate("UI/GuideHint.prefab", window->Owner());
    flow.AddReleaseDependency(help);
    co_await Completed(help);
    const StoryLock open(0); // not before he can read it: to leave is to know it all
    const Ref<GuideHint> hint = help.Instance() ? help.Instance()->Get<GuideHint>() : nullptr;
    if (hint) {
        hint->Skip->Clicked.Add(&flow, [&flow] { flow.IsSkipped = true; });
        // With a place to drag to, the hint turns its spot off, so the card itself takes the
        // touch.
        hint->Show(newcomer->Owner(), LocalizationToolHelper::GetContent(Content), 1, &(*free)->Owner());
    }
    const auto isOver = [&] { return flow.IsSkipped || isInTeam(unit) || !Windows::IsActive<EditTeamWindow>(); };
    co_await Until(isOver);
    if (!Windows::IsActive<EditTeamWindow>()) flow.IsSkipped = true; // he has other plans
    if (hint) hint->Owner().Destroy();
}

bool FirstUseSkill::Give() {
    constexpr int bell = 1, pickMeUp = 3;
    UserData& player = UserData::Instance();
    bool hasNew = false;
    // Not a short-circuit: the second skill is unlocked even if the first was new.
    for (const int skill : {bell, pickMeUp}) hasNew |= player.UnlockSkill(skill);
    // Only with something new, so that a later call leaves the player's own choice of skills
    // alone.
    if (hasNew) player.EquipCharacterSkill = {bell, pickMeUp};
    return hasNew;
}

Routine FirstUseSkill::Enter(Flowchart& flow) const {
    // Without new skills the rest of the flow is skipped too, not only this step.
    if (!Give()) flow.IsSkipped = true;
    if (SkillBar::Current) SkillBar::Current->RefreshSkill();
    co_return;
}

// Known and paid go together into the save, so that nobody is paid twice.
Routine FirstUnLockDrawIdea::Enter(Flowchart&) const {
    constexpr int first = 5;
    UserData& player = UserData::Instance();
    // The insertion fails if the tag is there already, which makes a second run end before it
    // pays.
    if (!player.TagList.insert("FirstFragments").second) co_return;
    // Keeps research that has already begun, and the fragments are added to those there: 2 become
    // 7.
    player.SoulResearchs.try_emplace(DrawIdeaPerson::Girl);
    player.DrawIdeaFragments[DrawIdeaPerson::Girl] += first;
    PlayerSave::SaveGame();
}

} // namespace Dusktide
