/*
 * Renders a tune written as lines of text into a wave. Read turns the lines into a Tune and
 * refuses unknown names there, so that the later lookups with at() find what they ask for.
 * RenderTune walks the parts in playing order and moves the start on by each part's length, while
 * Player turns rows into steps and steps into notes, which the instrument's layers add to the
 * shared wave. One Random runs through the whole tune, so the order of playing also decides the
 * small variations.
 */
#include "workshop/Tune.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <optional>

namespace Workshop {
namespace {

struct Row {
    Line At;
    std::string Instrument;
    std::vector<std::string> Steps;
};

struct Tune {
    float Tempo = 100, Steps = 2, Swing = 0;
    std::map<std::string, std::vector<Layer>> Instruments;
    std::map<std::string, std::string> Chords;
    std::map<std::string, std::vector<Row>> Parts;
    std::vector<std::string> Order;

    // With tempo 100 and 2 steps a beat, a step lasts 60 / 100 / 2 = 0.3 seconds.
    float StepSeconds() const { return 60 / Tempo / Steps; }
};

// "C#4", "Bb2"; A4 is 440. A drum is tuned by its own layers.
std::optional<float> Frequency(const std::string& name) {
    if (name == "x") return 1;
    // A letter's place is its number of semitones above C: D is 2, F is 5, A is 9. The blanks
    // stand for the black keys and are refused as names.
    constexpr std::string_view letters = "C D EF G A B";
    const size_t letter = name.empty() ? std::string_view::npos : letters.find(name[0]);
    if (letter == std::string_view::npos || name[0] == ' ') return {};
    int key = static_cast<int>(letter);
    size_t at = 1;
    if (at < name.size() && name[at] == '#')
        ++key, ++at;
    else if (at < name.size() && name[at] == 'b')
        --key, ++at;
    // Just one digit may be left, so "C" and "C10" are no notes.
    if (at + 1 != name.size() || name[at] < '0' || name[at] > '8') return {};
    // Counts semitones from A4. Bb2 has key 10, so -24 + 10 - 9 = -23, about 116.5 Hz.
    return 440 * std::exp2(static_cast<float>((name[at] - '4') * 12 + key - 9) / 12);
}

const std::vector<Row>& PartNamed(const Tune& tune, const Line& line, const std::string& name) {
    const auto part = tune.Parts.find(name);
    if (part == tune.Parts.end()) line.Fail("there is no part '" + name + "'");
    return part->second;
}

Tune Read(std::span<const Line> lines) {
    Tune tune;
    // At most one of these two is set; it says where the lines that follow belong. Both point into
    // maps, whose entries stay in place when others are added.
    std::vector<Layer>* instrument = nullptr;
    std::vector<Row>* part = nullptr;
    for (const Line& line : lines) {
        const std::string& word = line[0];
        if (word == "tempo") {
            tune.Tempo = line.Float(1);
            tune.Steps = line.Float(2);
            if (line.Words.size() > 3) tune.Swing = line.Float(3);
        } else if (word == "instrument") {
            // Naming an instrument again drops its earlier layers.
            instrument = &(tune.Instruments[line[1]] = {});
            part = nullptr;
        } else if (word == "chord") {
            tune.Chords[line[1]] = line[2];
        } else if (word == "part") {
            part = &tune.Parts[line[1]];
            instrument = nullptr;
            // This is a copy, so the other part must come first, and rows added to it later do not
            // reach this one.
            if (line.Words.size() > 2) *part = PartNamed(tune, line, line[2]);
        } else if (word == "play") {
            tune.Order.assign(line.Words.begin() + 1, line.Words.end());
            for (const std::string& name : tune.Order) PartNamed(tune, line, name);
        } else if (part) {
            if (!tune.Instruments.contains(word)) line.Fail("there is no instrument '" + word + "'");
            Row row{line, word, {}};
            for (size_t i = 1; i < line.Words.size(); ++i)
                if (line.Words[i] != "|") row.Steps.push_back(line.Words[i]);
            // PlayRow takes the remainder by the number of steps, which must not be zero.
            if (row.Steps.empty()) line.Fail("the row is empty");
            // An instrument has one row in a part, and the last one counts. This is how a copied
            // part gets changed.
            std::erase_if(*part, [&](const Row& old) { return old.Instrument == word; });
            part->push_back(std::move(row));
        } else if (instrument) {
            instrument->push_back(Layer(line));
        } else {
            line.Fail("'" + word + "' is no part of a tune");
        }
    }
    return tune;
}

struct Player {
    const Tune& Music;
    Wave& Out;
    // The fixed start makes the same lines sound the same at each bake. One more draw anywhere
    // changes all that follow.
    Engine::Random Random{7};

    void PlayStep(const Row& row, std::string step, float at, float hold) {
        float gain = Random.Float(0.9f, 1.05f); // nobody strikes twice the same
        if (step.back() == '!')
            gain *= 1.5f, step.pop_back();
        else if (step.back() == '?')
            gain *= 0.55f, step.pop_back();
        // The mark is already gone, so "Am!" finds the chord Am and all its notes get louder.
        if (const auto chord = Music.Chords.find(step); chord != Music.Chords.end()) step = chord->second;
        // from may equal the size, so that "A3+" yields an empty last name and fails instead of
        // passing unnoticed.
        for (size_t from = 0; from <= step.size();) {
            const size_t plus = std::min(step.find('+', from), step.size());
            const std::string name = step.substr(from, plus - from);
            const auto note = Frequency(name);
            if (!note) row.At.Fail("'" + name + "' is no note");
            for (const Layer& layer : Music.Instruments.at(row.Instrument))
                layer.Play(Out, at, *note, hold, gain, Random);
            // The notes of a chord start up to 12 ms after one another, as if strummed.
            at += Random.Float(0, 0.012f);
            from = plus + 1;
        }
    }

    void PlayRow(const Row& row, size_t length, float start) {
        const size_t count = row.Steps.size();
        const auto step = [&](size_t i) -> const std::string& { return row.Steps[i % count]; };
        for (size_t i = 0; i < length; ++i) {
            // A "-" behind a note was already counted into its hold. At the start or after a rest
            // it is silent.
            if (step(i) == "." || step(i) == "-") continue;
            size_t end = i + 1;
            while (end < length && step(end) == "-") ++end;
            // The delay is taken off the hold, so the note still ends on the grid. With swing 0.2
            // and steps of 0.3 s, step 1 sounds from 0.36 to 0.6.
            const float delay = i % 2 ? Music.Swing : 0;
            PlayStep(row, step(i), start + (static_cast<float>(i) + delay) * Music.StepSeconds(),
                     (static_cast<float>(end - i) - delay) * Music.StepSeconds());
        }
    }
};

} // namespace

Wave RenderTune(std::span<const Line> lines, bool loop) {
    const Tune tune = Read(lines);
    Wave wave;
    Player player{tune, wave};
    float start = 0;
    for (const std::string& name : tune.Order) {
        const std::vector<Row>& rows = tune.Parts.at(name);
        // The longest row sets the part's length, and PlayRow repeats the others up to it.
        size_t length = 0;
        for (const Row& row : rows) length = std::max(length, row.Steps.size());
        for (const Row& row : rows) player.PlayRow(row, length, start);
        start += static_cast<float>(length) * tune.StepSeconds();
    }
    if (!loop) return wave;
    // What sounds on behind the end is heard at the beginning, so that the loop has no seam.
    const auto end = static_cast<size_t>(start * SampleRate);
    for (std::vector<float>* side : {&wave.Left, &wave.Right}) {
        side->resize(std::max(side->size(), end));
        // The remainder lets a tail longer than the whole loop wrap more than once: with end 100,
        // sample 230 is added to 30.
        for (size_t i = end; i < side->size(); ++i) (*side)[i % end] += (*side)[i];
        side->resize(end);
    }
    return wave;
}

} // namespace Workshop
