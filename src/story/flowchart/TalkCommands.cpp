/*
 * Runs the lines of a talk as coroutines on a Flowchart. What needs the dialog first starts
 * flow.RequireDialog(), waits for that to end and then fetches the dialog, giving up quietly if
 * there is none. Texts are keys, which WithName translates before they are shown. Waiting is done
 * on small conditions that also look at flow.IsSkipped, except for a choice, which needs a real
 * answer. Choices and jumps only hand a label to the flow.
 */
#include "story/flowchart/TalkCommands.h"

#include "engine/core/Time.h"
#include "framework/localization/LocalizationToolHelper.h"
#include "levels/scene/SceneObjectPath.h"
#include "playerdata/UserData.h"
#include "story/flowchart/Flowchart.h"
#include "story/flowchart/SayDialog.h"

#include <algorithm>

namespace Dusktide {
namespace {

// The player's name is shown as it was typed: what looks like markup in it must not become any.
std::string WithName(const std::string& key) {
    constexpr std::string_view placeholder = "{Name}";
    std::string text = KorvaneFramework::Runtime::LocalizationToolHelper::GetContent(key);
    // Only the first placeholder is filled in. A text without one comes back as it is, without
    // asking for the name.
    const size_t at = text.find(placeholder);
    if (at == text.npos) return text;
    std::string name = UserData::Instance().PlayerName;
    // The new sign holds no '<' itself, so the search can go on from the same place: "a<b>"
    // becomes "a‹b>".
    for (size_t tag = name.find('<'); tag != name.npos; tag = name.find('<', tag)) name.replace(tag, 1, "‹");
    return text.replace(at, placeholder.size(), name);
}

} // namespace

// One that is passed by is shown all the same: the next choice may be the answer to it.
Routine Say::Enter(Flowchart& flow) const {
    const RoutineHandle coming = flow.Start(flow.RequireDialog());
    co_await Ended(coming);
    const Ref<SayDialog> dialog = flow.Dialog();
    if (!dialog) co_return;
    dialog->Say(Who, Face, WithName(Text));
    // The dialog can go away during the wait, so it is tested before it is asked. Gone counts as
    // read.
    const auto isRead = [&] { return !dialog || dialog->IsRead() || flow.IsSkipped; };
    co_await Until(isRead);
}

Routine SwitchSubTitle::Enter(Flowchart& flow) const {
    if (flow.IsSkipped) co_return;
    const RoutineHandle coming = flow.Start(flow.RequireDialog());
    co_await Ended(coming);
    const Ref<SayDialog> dialog = flow.Dialog();
    if (!dialog) co_return;
    const Tween film = dialog->ShowSubTitle(WithName(Value), FadeInTime, Time, FadeOutTime);
    const auto isOver = [&] { return !film.IsRunning() || flow.IsSkipped; };
    co_await Until(isOver);
}

Routine ShowDialogue::Enter(Flowchart& flow) const {
    const Object* object = SceneObjectPath{TextMesh}.GetSceneObject();
    const Ref<Text> text = object ? object->Get<Text>() : nullptr;
    if (!text) co_return;
    const Ref<Object> bubble = text->Owner().Parent();
    const auto hide = [bubble] {
        if (bubble) bubble->SetActive(false);
    };
    // It is handed over before the bubble appears, so that the flow has it even if this routine
    // doesn't reach its last line. It keeps its own reference to the bubble, and hiding twice does
    // no harm.
    flow.AtEnd(hide);
    bubble->SetActive(true);
    double start = Time::Now();
    for (const Sentence& sentence : Sentences) {
        // Sentences of 3 and 4 seconds: the first stands from 0 to 3, the second appears at 4 and
        // is over at 7, and the old words stay during that second. A later sentence of one second
        // or less is never written, as its first is not before its end.
        const double end = start + sentence.Time, first = &sentence == &Sentences.front() ? start : start + 1;
        const auto isSkippedOr = [&](double time) { return flow.IsSkipped || !text || Time::Now() >= time; };
        const auto begins = [&] { return isSkippedOr(std::min(first, end)); };
        const auto ends = [&] { return isSkippedOr(end); };
        co_await Until(begins);
        if (text && first < end) text->Content = WithName(sentence.Content);
        co_await Until(ends);
        // Counted from the planned end and not from the clock, so that late frames don't add up.
        start = end;
    }
    hide();
}

// Skipping ends here: nobody else answers for the player.
Routine Choose::Enter(Flowchart& flow) const {
    const RoutineHandle coming = flow.Start(flow.RequireDialog());
    co_await Ended(coming);
    const Ref<SayDialog> dialog = flow.Dialog();
    if (!dialog) co_return;
    std::vector<std::string> choices;
    for (const Choice& choice : Choices) choices.push_back(WithName(choice.Text));
    dialog->Ask(choices);
    const auto isChosen = [&] { return !dialog || dialog->Chosen() >= 0; };
    co_await Until(isChosen);
    // The choices were asked in the order of Choices, so the answer is an index into it.
    if (dialog) flow.Jump(Choices.at(static_cast<size_t>(dialog->Chosen())).Label);
}

Routine Jump::Enter(Flowchart& flow) const {
    flow.Jump(Label);
    co_return;
}

} // namespace Dusktide
