#pragma once

#include "story/flowchart/Command.h"

#include <map>

namespace Dusktide {

// A .talk file, read. A line is something said, with its translations below it, or one of these:
//
//     # a note
//     Ames: So this is what the town runs from.
//     = 全镇的人就是在躲你们？
//     Ames smile: A face of hers can stand behind the name.
//     Without a name it is told.
//     (3) With a number it is a subtitle, for so many seconds.
//     > ShowDialogue textMesh=Car/Bubble/Text   the subtitles below it appear on this text of the level
//     * Build. -> build                  a choice, and the label that it leads to
//     :build                             a label
//     -> end                             a jump; "end" is always there
//     > FadeScreen targetAlpha=0         a command or an event, and its fields; "in quotes" if there are spaces
//
// {Name} in a text is the player's name.
struct Talk {
    struct Words {
        int Line = 0;
        std::vector<std::string> Languages; // in the order of LocalizationComponent::SupportLanguages
    };
    std::vector<std::shared_ptr<const Command>> Commands;
    std::map<std::string, size_t> Labels;
    std::map<std::string, Words> Texts; // by key; the build makes the dictionaries of them

    // Throws what is wrong, with its line. The name is part of all keys.
    static Talk Read(std::string_view text, const std::string& name);
};
REFLECT(Talk)

} // namespace Dusktide
