/*
 * Rings the phone's button until the phone is open, then asks a new player for a name or begins
 * the talk. Invoke waits until ringing is possible, locks the rest, lets the delay pass, and runs
 * the ringing and the greeting one after the other as routines of the MainHUD. Each step finds the
 * phone's window anew through Phone(), as it can close in between.
 */
#include "story/events/PhoneCall.h"

#include "engine/core/Time.h"
#include "engine/scene/Tween.h"
#include "framework/audio/AudioComponent.h"
#include "framework/ui/ToastComponent.h"
#include "levels/hud/Main.h"
#include "story/phone/RegisterAccountDialog.h"
#include "story/phone/SmartPhoneWindow.h"
#include "tables/Game.h"
#include "tables/Words.h"
#include "ui/MaySpeak.h"
#include "ui/StoryLock.h"

namespace Dusktide {

using KorvaneFramework::Runtime::AudioEnum;
namespace {

SmartPhoneWindow* Phone() { return Windows::Active<SmartPhoneWindow>(); }

// Between battles, with nothing before the phone's button.
bool CanRing() { return MaySpeak(Despite::Story) && Game::MainHUD->SmartPhoneButton->Owner().IsActiveInHierarchy(); }

// The phone's button rings, and reacts though everything else is locked. Whoever taps something else is told why.
class Ringing {
public:
    // The ringing look and the tap listener last as long as this object. RingUntilAnswered keeps
    // it as a local variable, so both end with that routine.
    Ringing() : m_Button(&Game::MainHUD->SmartPhoneButton->Owner()) {
        Set(true);
        m_Taps = EventSystem::Tapped.Add(m_Button.Get(), [this](const Object* tapped) {
            if (tapped != m_Button.Get() && CanRing()) Game::Toast->MakeText(Words("[PhoneCall.Ringing]"));
        });
    }
    ~Ringing() {
        EventSystem::Tapped.Remove(m_Taps);
        // The button may have been destroyed before the ringing ends, and the Ref is then empty.
        if (m_Button) Set(false);
    }
    // The destructor of a copy would remove the same listener and quiet the button while the first
    // object still rings.
    Ringing(const Ringing&) = delete;
    Ringing& operator=(const Ringing&) = delete;

    void Vibrate() const {
        Game::Audio->PlayUISound(AudioEnum::UISound_PhoneVibrate);
        if (m_Button) ShakeRotation(*m_Button, 0.9f, {0, 0, 9}, 16, 0);
    }

private:
    void Set(bool isRinging) const {
        m_Button->Get<CanvasGroup>()->IgnoreParents = isRinging;
        m_Button->Find("Call")->SetActive(isRinging);
    }
    Ref<Object> m_Button;
    int m_Taps;
};

Routine RingUntilAnswered() {
    constexpr float pause = 1.6f;
    const Ringing ringing;
    while (!Phone()) {
        ringing.Vibrate();
        // The phone vibrates every 1.6 seconds: after a start at 10.0 the next is due just past
        // 11.6. Opening the phone at 10.4 ends the wait at once.
        const double next = Time::Now() + pause;
        const auto isOver = [next] { return Phone() || Time::Now() > next; };
        co_await Until(isOver);
    }
}

Routine GetToKnow() {
    const StoryLock open(0); // he may put it away
    const DialogHandle question = Phone()->AskForName();
    co_await Closed(question);
    // A name that is still empty once the question has closed ends the wait as well, since
    // otherwise it could last for as long as the phone stays open.
    const auto isOver = [] {
        return !Phone() || UserData::Instance().PlayerName.empty() || RegisterAccountDialog::HasBeenGreeted();
    };
    co_await Until(isOver);
}

} // namespace

Routine PhoneCall::Invoke() const {
    // The routine holds only a pointer to this event, not a copy of it, so what is needed after
    // the waits is copied before the first one.
    const std::string talk = Flowchart;
    const float delay = Delay;
    co_await Until(&CanRing);
    const StoryLock lock;
    co_await Seconds(delay);
    const RoutineHandle ringing = Game::MainHUD->Start(RingUntilAnswered());
    co_await Ended(ringing);
    if (!Phone()) co_return;
    if (!RegisterAccountDialog::HasBeenGreeted()) {
        const RoutineHandle greeting = Game::MainHUD->Start(GetToKnow());
        co_await Ended(greeting);
        co_return;
    }
    const Ref<PhoneCallPanel> call = Phone()->PhoneCallPanel;
    call->Begin(talk);
    const auto isOver = [&] { return !call || !call->Owner().IsActiveInHierarchy(); };
    co_await Until(isOver);
}

} // namespace Dusktide
