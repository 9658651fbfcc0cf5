/*
 * Puts a story character in the yard and lets him talk when tapped. Init places him from his saved
 * record and decides whether he has something to say; OnTap uses that up and starts Chat. Chat
 * brings the camera to him, picks one of the remaining chats at random, strikes it from the record
 * and plays it. The record is looked up again by unit id instead of being held from Init.
 */
#include "home/people/MotherBaseFreePerson.h"

#include "engine/core/Random.h"
#include "framework/utility/Coroutine.h"
#include "levels/LevelSystem.h"
#include "levels/touch/SpawnQuad.h"
#include "playerdata/UserData.h"
#include "tables/ConfigComponent.h"
#include "tables/Game.h"
#include "ui/StoryLock.h"
#include "ui/hud/HUDComponent.h"

namespace Dusktide {

using namespace KorvaneFramework::Runtime;

namespace {

// What he hasn't said yet. Some of it is true for a time only.
std::vector<std::string> LeftToSay(const MotherBaseFreePersonData& person) {
    // Works on a copy: a chat that isn't due now stays in the saved list and may come up later.
    std::vector<std::string> left = person.Guids;
    std::erase_if(left, [](const std::string& guid) {
        const auto* chat = ConfigComponent::Get<MotherBaseFreePersonChatDatabase>()->Find(guid);
        // A guid without a table entry is kept here; Chat strikes it off when it is drawn.
        return chat && std::ranges::none_of(chat->Chat, [](const auto& event) { return event->IsDue(); });
    });
    return left;
}

} // namespace

void MotherBaseFreePerson::Init(MotherBaseFreePersonData& person) {
    m_UnitId = person.UnitId;
    // Turns world units into the parent's: at a scale of 0.01 a saved 2 becomes 200.
    const float perUnit = 1 / Owner().Parent()->LocalScale.X;
    Owner().Rectangle->AnchoredPosition = person.Position.Xy() * perUnit;
    Get<Stroller>()->Figure->ShowUnit(m_UnitId);
    // Decided once for each Init; a chat that falls due afterwards doesn't make him tappable.
    m_IsCanClick =
        Random::Shared().Float() < person.ChatProbability && !person.HasChatting && !LeftToSay(person).empty();
    CanChatTip->SetActive(m_IsCanClick);
    if (m_IsCanClick) Get<Stroller>()->Range = {}; // else he hides behind a house before anybody has tapped him
}

MotherBaseFreePersonData* MotherBaseFreePerson::Person() const {
    auto& people = UserData::Instance().MotherBaseFreePersonChatDic;
    const auto found = people.find(m_UnitId);
    return found == people.end() ? nullptr : &found->second;
}

void MotherBaseFreePerson::OnTap() {
    if (!Game::HUD->Loading->IsOpen()) return;          // another finger leads away: the talk would follow
    if (StoryLock::Holds(StoryLock::Buildings)) return; // somebody else speaks, or calls
    // The running talk is tested first, so a tap during it doesn't use up this person's own turn.
    if (s_Chat.IsRunning() || !std::exchange(m_IsCanClick, false)) return;
    CanChatTip->SetActive(false);
    s_Chat = Start(Chat());
}

Routine MotherBaseFreePerson::Chat() {
    SpawnQuad& touch = SpawnQuad::Instance();
    {
        // Lives only as long as this block, that is until the camera has arrived, and not through
        // the talk.
        const StoryLock lock;
        constexpr float near = 15; // nearer, and figures are blurred
        touch.MoveVirtualCameraOrthographicSizeTo(near, 0.2f);
        const Tween move = touch.MoveTargetToWithSpeed(Owner().WorldPosition(), 20);
        const auto isThere = [move] { return !move.IsRunning(); };
        co_await Until(isThere);
    }

    // Looked up only after the wait, during which another player may have been loaded.
    MotherBaseFreePersonData* person = Person();
    const std::vector<std::string> left = person ? LeftToSay(*person) : std::vector<std::string>();
    if (left.empty()) co_return;
    const int which = Random::Shared().Int(0, static_cast<int>(left.size()));
    const std::string guid = left[static_cast<size_t>(which)];
    std::erase(person->Guids, guid);
    if (const auto* chat = ConfigComponent::Get<MotherBaseFreePersonChatDatabase>()->Find(guid)) {
        // Set before the talk is awaited, because the record may be gone when it ends; person
        // isn't used after that.
        person->HasChatting = true;
        const RoutineHandle talk = Utility::Coroutine::Run("LevelEvent", Event::RunEvent(chat->Chat));
        co_await Ended(talk);
    } // else the tables have forgotten it
    touch.MoveVirtualCameraOrthographicSizeTo(LevelSystem::MotherBaseView, 0.3f);
}

} // namespace Dusktide
