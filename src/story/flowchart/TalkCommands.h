#pragma once

#include "story/flowchart/Command.h"
#include "tables/Event.h"

// What .talk files write without a ">".

namespace Dusktide {

struct Say final : Command {
    std::string Who, Face; // a row of CharacterDatabase; none: it is told
    std::string Text;      // a key

    Routine Enter(Flowchart& flow) const override;
};
REFLECT_DERIVED(Say, Command, Who, Face, Text)

// Words at the lower edge, which come and go by themselves.
struct SwitchSubTitle final : Command {
    std::string Value; // a key
    float Time = 3;    // seconds, fading included
    float FadeInTime = 0.5f, FadeOutTime = 0.5f;

    Routine Enter(Flowchart& flow) const override;
};
REFLECT_DERIVED(SwitchSubTitle, Command, Value, Time, FadeInTime, FadeOutTime)

// What somebody in the level's scene says by himself: the subtitles that follow appear on a text beside him, whose
// parent is shown meanwhile. Each but the first is a second late, and lasts until the next.
struct ShowDialogue final : Command {
    struct Sentence {
        std::string Content; // a key
        float Time = 0;
    };
    std::string TextMesh; // an object of the scene, as in SceneObjectPath
    std::vector<Sentence> Sentences;

    Routine Enter(Flowchart& flow) const override;
};
REFLECT(ShowDialogue::Sentence, Content, Time)
REFLECT_DERIVED(ShowDialogue, Command, TextMesh, Sentences)

struct Choose final : Command {
    struct Choice {
        std::string Text, Label;
    };
    std::vector<Choice> Choices;

    Routine Enter(Flowchart& flow) const override;
};
REFLECT(Choose::Choice, Text, Label)
REFLECT_DERIVED(Choose, Command, Choices)

// Whatever tables tell the story with can be said here too.
struct RunEvent final : Command {
    std::shared_ptr<Dusktide::Event> Event;

    Routine Enter(Flowchart&) const override { return Event->Invoke(); }
};
REFLECT_DERIVED(RunEvent, Command, Event)

struct Jump final : Command {
    std::string Label;

    Routine Enter(Flowchart& flow) const override;
};
REFLECT_DERIVED(Jump, Command, Label)

} // namespace Dusktide
