/*
 * Turns the text of a .talk file into a list of commands, a table of texts and a table of labels.
 * Talk::Read cuts the text into lines; the Reader tells by the first character what a line is and
 * appends a command or adds to the last one. Spoken words go into the text table, and the commands
 * keep just their keys, so that translations can stand beside the original. Labels are checked at
 * the end, because a jump may lead forwards. A mistake throws with its line number.
 */
#include "story/flowchart/Talk.h"

#include "engine/assets/ValueMarkup.h"
#include "engine/core/Format.h"
#include "story/flowchart/TalkCommands.h"

#include <algorithm>
#include <stdexcept>

namespace Dusktide {
namespace {

// The carriage return is among the blanks, so files with Windows line ends read the same.
std::string Trimmed(std::string_view text) {
    const size_t first = text.find_first_not_of(" \t\r");
    if (first == text.npos) return "";
    return std::string(text.substr(first, text.find_last_not_of(" \t\r") + 1 - first));
}

// Parts at spaces, but not within quotes.
std::vector<std::string> SplitWords(std::string_view text) {
    std::vector<std::string> words;
    bool isQuoted = false, isNew = true;
    for (const char c : text) {
        // Quotes switch the mode and are dropped: target="Old Gate" time=1 gives target=Old Gate
        // and time=1. A quote can't be part of a value.
        if (c == '"') isQuoted = !isQuoted;
        if (c == '"') continue;
        if (c == ' ' && !isQuoted) {
            isNew = true;
            continue;
        }
        // A word begins only with its first real character, so several spaces in a row make no
        // empty words.
        if (std::exchange(isNew, false)) words.emplace_back();
        words.back() += c;
    }
    return words;
}

// "MoveCameraToPos position=0,4 time=1"
template <class Base> std::shared_ptr<Base> ReadRecord(const Type& type, const std::vector<std::string>& words) {
    std::shared_ptr<Base> command = type.Create<Base>();
    // The cast to void* gives the start of the whole object, from which field offsets count; the
    // Base pointer need not point there.
    char* record = static_cast<char*>(dynamic_cast<void*>(command.get()));
    for (const std::string& word : std::vector(words.begin() + 1, words.end())) {
        const size_t equals = word.find('=');
        std::string name = word.substr(0, equals);
        // Files write position where the field is called Position.
        if (!name.empty()) name[0] = static_cast<char>(std::toupper(name[0]));
        const Field* field = type.FindField(name);
        if (equals == word.npos || !field ||
            !ReadMarkup(field->Type(), record + field->Offset, word.substr(equals + 1)))
            throw std::runtime_error(words[0] + " can't take " + word);
    }
    return command;
}

std::shared_ptr<Command> ReadCommand(std::string_view line) {
    const std::vector<std::string> words = SplitWords(line);
    const Type* type = words.empty() ? nullptr : FindType(words[0]);
    if (type && type->IsA(TypeOf<Command>())) return ReadRecord<Command>(*type, words);
    // An event can be written like a command; it is then wrapped in a RunEvent, so the flowchart
    // deals with commands alone.
    if (!type || !type->IsA(TypeOf<Event>())) throw std::runtime_error("there is no such command");
    const auto command = std::make_shared<RunEvent>();
    command->Event = ReadRecord<Dusktide::Event>(*type, words);
    return command;
}

// "Ames smile: Hello." A colon elsewhere is part of what is told.
void ReadSpeaker(std::string& text, Say& say) {
    const size_t colon = text.find(": ");
    // "Ames smile: Hello." gives Who "Ames", Face "smile" and the text "Hello." In "It was late:
    // nobody came." the head has more than two words, so the line is told as a whole.
    if (colon == text.npos || !std::isupper(text[0])) return;
    const std::string head = text.substr(0, colon);
    const size_t space = head.find(' ');
    const auto isWord = [](std::string_view word) { return !word.empty() && std::ranges::all_of(word, ::isalpha); };
    if (!isWord(head.substr(0, space))) return;
    if (space != head.npos && (!isWord(head.substr(space + 1)) || !std::islower(head[space + 1]))) return;
    say.Who = head.substr(0, space);
    if (space != head.npos) say.Face = head.substr(space + 1);
    text = Trimmed(text.substr(colon + 2));
}

class Reader {
public:
    Reader(Talk& talk, const std::string& name) : m_Talk(talk), m_Name(name) {}

    void Read(const std::string& line, int number) {
        m_Number = number;
        // Blank lines and remarks return before anything is reset, so they may stand between
        // choices, sentences or translations.
        if (line.empty() || line[0] == '#') return;
        if (line[0] == '=') {
            if (!m_Last) throw std::runtime_error("there is nothing above to translate");
            // Returning here leaves m_Choose and m_Dialogue alone: a translated choice doesn't end
            // its question.
            return m_Last->Languages.push_back(Trimmed(line.substr(1)));
        }
        // From here on the line is something new, and a translation below it must not join an
        // older text; Key sets m_Last again if there are words.
        m_Last = nullptr;
        if (line[0] != '*') m_Choose = nullptr;
        if (line[0] != '(') m_Dialogue = nullptr;
        const std::string rest = Trimmed(line.substr(1));
        // A label takes the number of commands read so far, which is the index of the command that
        // comes next.
        if (line[0] == '>')
            AddCommand(ReadCommand(rest));
        else if (line[0] == ':')
            m_Talk.Labels[rest] = m_Talk.Commands.size();
        else if (line[0] == '*')
            ReadChoice(rest);
        else if (line.starts_with("->"))
            Lead(Add<Jump>().Label = Trimmed(line.substr(2)));
        else if (line[0] == '(')
            ReadSubTitle(line);
        else
            ReadSpoken(line);
    }

    void CheckLabels() {
        // One past the last command, so a jump to "end" leaves Flowchart::Run's loop. It replaces
        // a label of that name in the file.
        m_Talk.Labels["end"] = m_Talk.Commands.size();
        for (const auto& [label, number] : m_Leading)
            if (!m_Talk.Labels.contains(label))
                throw std::runtime_error(Format("line {0}: there is no label {1}", number, label));
    }

private:
    template <class T> T& Add() {
        const auto command = std::make_shared<T>();
        m_Talk.Commands.push_back(command);
        return *command;
    }
    void AddCommand(std::shared_ptr<Command> command) {
        // Null for other commands; then a line in parentheses becomes a subtitle of its own
        // instead of a sentence of the dialogue.
        m_Dialogue = dynamic_cast<ShowDialogue*>(command.get());
        // Must come after the fields are read: the words written there are moved into the text
        // table and the key takes their place.
        if (std::string* words = command->Spoken()) *words = Key(std::move(*words));
        m_Talk.Commands.push_back(std::move(command));
    }
    std::string Key(std::string text) {
        // Texts are numbered in reading order: the third of PhoneFirstUse.talk is
        // [PhoneFirstUse.3]. A text put in above shifts the numbers of those below it.
        const std::string key = Format("[{0}.{1}]", m_Name, m_Talk.Texts.size() + 1);
        m_Last = &m_Talk.Texts[key];
        *m_Last = {m_Number, {std::move(text)}};
        return key;
    }
    void Lead(const std::string& label) { m_Leading.emplace_back(label, m_Number); }

    void ReadChoice(const std::string& text) {
        // The last arrow counts, so the words of a choice may contain one themselves.
        const size_t arrow = text.rfind("->");
        if (arrow == text.npos) throw std::runtime_error("a choice leads somewhere: * Yes. -> yes");
        if (!m_Choose) m_Choose = &Add<Choose>();
        const std::string label = Trimmed(text.substr(arrow + 2));
        m_Choose->Choices.push_back({Key(Trimmed(text.substr(0, arrow))), label});
        Lead(label);
    }
    void ReadSubTitle(const std::string& text) {
        const size_t end = text.find(')');
        float seconds = 0;
        // "(3) Later." has its closing parenthesis at 2, so one character, "3", is read as the
        // seconds.
        if (end == text.npos || !ReadMarkup(TypeOf<float>(), &seconds, text.substr(1, end - 1)))
            throw std::runtime_error("a subtitle begins with its seconds: (3) Later.");
        const std::string key = Key(Trimmed(text.substr(end + 1)));
        if (m_Dialogue) return m_Dialogue->Sentences.push_back({key, seconds});
        auto& subTitle = Add<SwitchSubTitle>();
        subTitle.Time = seconds;
        subTitle.Value = key;
    }
    void ReadSpoken(std::string text) {
        Say& say = Add<Say>();
        ReadSpeaker(text, say);
        // Stored after ReadSpeaker has taken off the name, so that the text and its translations
        // hold only what is said.
        say.Text = Key(std::move(text));
    }

    Talk& m_Talk;
    const std::string& m_Name;
    int m_Number = 0;
    Talk::Words* m_Last = nullptr;
    Choose* m_Choose = nullptr;         // choices that follow each other are one question
    ShowDialogue* m_Dialogue = nullptr; // whose sentences follow
    std::vector<std::pair<std::string, int>> m_Leading;
};

} // namespace

Talk Talk::Read(std::string_view text, const std::string& name) {
    Talk talk;
    Reader reader(talk, name);
    for (int number = 1; !text.empty(); ++number) {
        // The last line may lack its line break: then it reaches to the end of the text, and
        // remove_prefix below stops there too.
        const size_t end = std::min(text.find('\n'), text.size());
        try {
            reader.Read(Trimmed(text.substr(0, end)), number);
        } catch (const std::exception& mistake) {
            throw std::runtime_error(Format("line {0}: {1}", number, std::string(mistake.what())));
        }
        text.remove_prefix(std::min(end + 1, text.size()));
    }
    // Stands outside the try because its mistakes already name the line of the jump, not the last
    // one read.
    reader.CheckLabels();
    return talk;
}

} // namespace Dusktide
