#pragma once

#include "story/flowchart/Command.h"

// What lessons are made of. Whatever happens, they go on: a lesson never waits for something that the player can't do.

namespace Dusktide {

// Darkens everything but one element, says what it is for, and waits until the player has touched it. It waits a while
// for the element to appear.
//
//     > ChangeMaskPosition target=Menu/Bar/EditTeam content="Somebody muddy has followed you. Put him into the team."
//     = 有个满身泥巴的家伙跟来了。把他编进队伍。
struct ChangeMaskPosition final : Command {
    std::string Target;            // its path, as scripts name it
    std::string Content;           // a key
    float Distance = 0;            // of the words from it, where they would hide what belongs to it
    bool ClickMaskCanNext = false; // it is only shown: any tap goes on. So it is for buttons that are locked.
    bool CanSkip = true;           // not where nothing goes on before it is done
    bool IsNeedHandAnim = true, IsPlayAnim = true;
    float TextAnimTime = 1;

    Routine Enter(Flowchart& flow) const override;
    std::string* Spoken() override { return &Content; }
};
REFLECT_DERIVED(ChangeMaskPosition, Command, Target, Content, Distance, ClickMaskCanNext, CanSkip, IsNeedHandAnim,
                IsPlayAnim, TextAnimTime)

// Shows how a zombie is dragged into a free place of the team, until the player has done it.
struct FirstUseTeam final : Command {
    std::string Content;

    Routine Enter(Flowchart& flow) const override;
    std::string* Spoken() override { return &Content; }
};
REFLECT_DERIVED(FirstUseTeam, Command, Content)

// Hands over the first two skills. Who has them already, as after a defeat, needs no lesson.
struct FirstUseSkill final : Command {
    static bool Give(); // false when there was nothing new
    Routine Enter(Flowchart& flow) const override;
};
REFLECT_DERIVED(FirstUseSkill, Command)

// The Girl can be drawn from now on, and has left her first fragments.
struct FirstUnLockDrawIdea final : Command {
    Routine Enter(Flowchart& flow) const override;
};
REFLECT_DERIVED(FirstUnLockDrawIdea, Command)

} // namespace Dusktide
