/*
 * Shows the words, portraits, subtitles and choices of a conversation. Say types out a text; the
 * first tap completes it and the next one sets IsRead, which callers poll. Ask puts buttons below
 * the box and Chosen gives the index of the one taken. Box and subtitle share the view, so ShowBox
 * shows one and hides the other. The time and place of the last tap are kept, so that hasty
 * tapping through the words doesn't pick a choice.
 */
#include "story/flowchart/SayDialog.h"

#include "engine/core/Time.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/TweenUi.h"
#include "framework/audio/AudioComponent.h"
#include "tables/ConfigComponent.h"
#include "tables/Game.h"
#include "tables/player/CharacterDatabase.h"

namespace Dusktide {

using KorvaneFramework::Runtime::AudioEnum;
namespace {

// A text of 50 letters takes one second to type.
constexpr float SecondsPerLetter = 0.02f, SlideTime = 0.2f;

} // namespace

void SayDialog::OnCreate() {
    Tap->Clicked.Add(this, [this] {
        m_LastTap = {EventSystem::PointerPosition(), Time::Now()};
        // While letters are still coming, a tap only brings the rest of them; it takes another to
        // go on.
        if (m_Typing.IsRunning())
            m_Typing.Complete();
        else
            m_IsRead = true;
    });
    Choices->SetActive(false);
}

void SayDialog::OnUpdate() {
    Next->SetActive(!m_Typing.IsRunning() && !Choices->IsActive());
    Skip->Owner().SetActive(!Choices->IsActive() || m_Chosen >= 0); // nobody else answers for the player
}

void SayDialog::Say(const std::string& who, const std::string& face, const std::string& text) {
    m_IsRead = false;
    ShowBox(true);
    // The box was raised by Ask; it goes back down only if choices are still showing, so this must
    // come before they are hidden.
    if (Choices->IsActive()) MoveBox(0);
    Choices->SetActive(false);
    ShowSpeaker(who, face);
    Next->SetActive(false);
    Content->Content = text;
    KillTweens(Content.Get()); // the last words may still be coming when they are skipped
    m_Typing = TweenText(*Content, text, static_cast<float>(Content->Letters()) * SecondsPerLetter);
}

void SayDialog::ShowSpeaker(const std::string& who, const std::string& face) {
    const CharacterConfig* person = who.empty() ? nullptr : ConfigComponent::Get<CharacterDatabase>()->Find(who);
    SpeakerTag->SetActive(!who.empty());
    // A speaker who isn't in the database is shown by the name as written, without a portrait.
    Speaker->Content = person ? person->Name : who;
    // Portrait "ames" with the face "smile" looks for the sprite "ames_smile"; without a face it
    // is "ames".
    const SpritePtr picture =
        person ? SpriteAtlas::Find(face.empty() ? person->Portrait : person->Portrait + "_" + face) : nullptr;
    const bool isCalling = Caller && Caller->Owner().IsActiveInHierarchy();
    if (isCalling && picture) {
        Caller->Sprite = picture;
        Caller->Owner().Rectangle->SizeDelta = picture->Size; // all heads are drawn equally large
        Caller->Color = White;
    }
    if (isCalling) Tap->Get<Image>()->SetAlpha(0); // the phone stays bright
    Portrait->Owner().SetActive(picture && !isCalling);
    // Leaving here keeps m_Who as it was: if a narrator speaks between two lines of the same
    // person, the portrait doesn't slide in again.
    if (!picture || isCalling) return;

    Portrait->Sprite = picture;
    RectTransform& place = *Portrait->Owner().Rectangle;
    place.SizeDelta = picture->Size;
    const bool isLeft = person->Side == DialogueDirection::Left;
    const float side = isLeft ? 0 : 1, inwards = isLeft ? 1 : -1;
    // Measured from the speaker's edge of the screen: a picture 1000 wide gets 500 + 36 = 536, one
    // 400 wide gets the least distance of 380. On the right the value is negative.
    const float middle = inwards * std::max(picture->Size.X / 2 + 36, 380.0f); // far enough in for rods and clipboards
    place.AnchorMin.X = place.AnchorMax.X = side;
    place.Owner().LocalScale.X = -inwards; // they are drawn looking left
    KillTweens(&place);
    // Set even for the same speaker, since the tween just killed may have left the portrait
    // halfway.
    place.AnchoredPosition.X = middle;
    if (std::exchange(m_Who, who) == who) return;
    // A new speaker starts 200 nearer to the edge: on the left from 180 to 380, on the right from
    // -180 to -380.
    place.AnchoredPosition.X -= inwards * 200;
    TweenField(place, &RectTransform::AnchoredPosition, {middle, place.AnchoredPosition.Y}, SlideTime);
}

Tween SayDialog::ShowSubTitle(const std::string& text, float fadeIn, float seconds, float fadeOut) {
    ShowBox(false);
    SubTitle->Content = text;
    SubTitle->Color.W = 0;
    return TweenValue(this, 0, seconds, seconds, [=, this](float now) {
        // The lower of both ramps counts. With 4 seconds and fades of 1, the alpha is 0.5 at 0.5
        // and again at 3.5 seconds. A fade of zero gives a constant 1 and avoids a division by
        // zero.
        const float coming = fadeIn > 0 ? now / fadeIn : 1, going = fadeOut > 0 ? (seconds - now) / fadeOut : 1;
        SubTitle->Color.W = std::clamp(std::min(coming, going), 0.0f, 1.0f);
    });
}

void SayDialog::ShowBox(bool isShown) {
    Box->Owner().SetActive(isShown);
    Tap->Owner().SetActive(isShown);
    SubTitle->Owner().SetActive(!isShown);
}

void SayDialog::Ask(const std::vector<std::string>& choices) {
    m_Chosen = -1;
    ShowBox(true);
    // The question has to stand there in full before it can be answered.
    m_Typing.Complete();
    Choices->DestroyChildren();
    Choices->SetActive(true);
    float height = 0;
    for (int i = 0; i < std::ssize(choices); ++i) {
        Object& choice = ChoicePrefab->Clone(*Choices);
        choice.SetActive(true);
        choice.Find<Text>("Text")->Content = choices[static_cast<size_t>(i)];
        choice.Get<Button>()->Clicked.Add(this, [this, i, asked = Time::Now()] {
            // A tap within half a second of the question, or one that IsTappingOn takes for more
            // of the same, is dropped and the choices stay.
            if (Time::Now() - asked < 0.5 || IsTappingOn()) return; // it was meant for the words before
            m_Chosen = i;
            Game::Audio->PlayUISound(AudioEnum::UISound_PaperBtn);
        });
        // Two choices of height 96 raise the box by 2 * (96 + 24) = 240.
        height += choice.Rectangle->SizeDelta.Y + 24;
    }
    MoveBox(height);
}

// Choices come up where the words were. A finger that goes on tapping there hasn't seen them, until it has paused.
bool SayDialog::IsTappingOn() {
    constexpr float near = 120;
    constexpr double pause = 1.2;
    const Float2 place = EventSystem::PointerPosition();
    // Only a tap both near the last one and soon after it is refused. Being refused renews the
    // time, so tapping every second keeps failing until 1.2 seconds have passed without a tap.
    if (Distance(place, m_LastTap.Place) >= near || Time::Now() - m_LastTap.Time >= pause) return false;
    m_LastTap = {place, Time::Now()};
    return true;
}

void SayDialog::MoveBox(float bottom) {
    // A move that is still under way would otherwise pull the box towards its old place.
    KillTweens(Box.Get());
    TweenField(*Box, &RectTransform::AnchoredPosition, {0, bottom}, SlideTime);
}

} // namespace Dusktide
