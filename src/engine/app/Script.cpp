/*
 * Runs a text script against the game. Run takes a line, Read turns it into an action with its
 * arguments already looked up, and only when nothing is left over on the line is the action done.
 * Actions send touches, wheel and typing to EventSystem and let game time pass through Frames, in
 * steps of 1/30 s. A command that can't be done throws Failure, at which Run reports the line and
 * ends the script.
 */
#include "engine/app/Script.h"

#include "engine/app/Application.h"
#include "engine/app/Elements.h"
#include "engine/app/MainThread.h"
#include "engine/app/Screen.h"
#include "engine/assets/Files.h"
#include "engine/audio/Audio.h"
#include "engine/core/DateTime.h"
#include "engine/core/Time.h"
#include "engine/core/Utf8.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Device.h"
#include "engine/draw/Texture.h"
#include "engine/scene/Object.h"
#include "engine/ui/EventSystem.h"

#include <array>
#include <cstdio>
#include <iomanip>
#include <iostream>
#include <set>
#include <sstream>
#include <stdexcept>

namespace Engine {
namespace {

constexpr int FramesPerSecond = 30;
// Real fingers count from 1 and the mouse is 0, so scripts touch as a finger does. DragBoth adds
// the next number for its second finger.
constexpr int Finger = 1;

// The one type that Run catches and reports as a failed line; other exceptions pass through it.
struct Failure : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// All that the player could read, once. Counters only change their numbers.
class Reading {
public:
    // Called after every frame, but walks the tree only once Print has been asked for texts.
    void Look() {
        if (m_IsOn) Look(Object::Root());
    }
    void Print() {
        // The first call has nothing collected yet, so it looks at once. Later calls print what
        // Frames has gathered since and empty the list.
        if (!std::exchange(m_IsOn, true)) Look();
        for (const std::string& text : std::exchange(m_New, {})) std::cout << text << '\n';
    }

private:
    void Look(Object& object) {
        // An inactive object hides its whole branch; one that merely isn't visible is left out
        // itself while its children are still looked at.
        if (!object.IsActive()) return;
        if (const std::string text = Elements::WholeTextOf(object); !text.empty() && Elements::IsVisible(object)) {
            std::string words = text;
            // Digits, spaces and most punctuation lie below 'A' and go, so "Gold 12" and "Gold 13"
            // both leave "Gold" and only the first is printed. A text of digits alone leaves
            // nothing and is never reported. As unsigned char, the bytes of letters beyond ASCII
            // count as high and stay.
            std::erase_if(words, [](unsigned char letter) { return letter < 'A'; });
            if (!words.empty() && m_Known.insert(words).second) m_New.push_back(text);
        }
        for (Object* child : object.Children()) Look(*child);
    }
    bool m_IsOn = false;
    std::set<std::string> m_Known;
    std::vector<std::string> m_New;
};
Reading s_Reading;

// Steps the game until the count is used up or the game quits. Only the last frame of a batch is
// drawn, and none when isSeen is false; sound and texts are still taken from each one, so a text
// that shows for a moment isn't missed.
void Frames(int count, bool isSeen = true) {
    for (; count > 0 && !Application::HasQuit(); --count) {
        MainThread::WaitForExpected();
        Application::Frame(1.0f / FramesPerSecond, isSeen && count == 1); // drawing takes most of the time
        Audio::RecordFrame(1.0f / FramesPerSecond);
        s_Reading.Look();
    }
}
// Rounds to the nearest frame but never below one: 0.06 s is 1.8 and gives 2 frames, 0 s gives 1.
int ToFrames(float seconds) { return std::max(static_cast<int>(std::lround(seconds * FramesPerSecond)), 1); }

std::optional<Float2> ToPoint(const std::string& text) {
    Float2 point;
    int read = 0;
    // %n stores how many characters were read and doesn't count in the result. So "10,20" reads 5
    // of 5 and is a point, while "10,20px" reads 5 of 7 and is none, which lets Target take it for
    // a path.
    const bool complete = std::sscanf(text.c_str(), "%f,%f%n", &point.X, &point.Y, &read) == 2;
    if (!complete || read != static_cast<int>(text.size())) return {};
    return point;
}

void RequireOnScreen(const std::string& name, Float2 point) {
    const Float2 screen = Screen::CanvasSize();
    if (Rect{0, 0, screen.X, screen.Y}.Contains(point)) return;
    std::ostringstream message;
    message << name << " is outside the screen, at " << point.X << ',' << point.Y << " of " << screen.X << 'x'
            << screen.Y;
    throw Failure(message.str());
}

// Where a finger would touch the object; throws when it can't.
Float2 TouchPoint(const std::string& name, Object& object) {
    const Float2 point = Elements::PlaceOf(object).Center();
    RequireOnScreen(name, point);
    const std::vector<Object*> under = EventSystem::ObjectsAt(point);
    if (under.empty()) throw Failure(name + " takes no touches");
    const Object& top = *under.front();
    // The object on top may lie inside the wanted one, as a label in a button, or around it; both
    // count as touching it. Anything else on top is a cover.
    if (!top.IsWithin(object) && !object.IsWithin(top)) throw Failure(name + " is covered by " + top.Path());
    return point;
}

// Of several that bear the name, the first that can be touched.
Float2 TouchPoint(const std::string& path) {
    const std::vector<Object*> named = Elements::Find(path);
    if (named.empty()) throw Failure(path + " isn't there");
    std::optional<Failure> failure;
    for (Object* object : named) {
        if (!Elements::IsVisible(*object)) continue;
        try {
            return TouchPoint(path, *object);
        } catch (const Failure& reason) {
            // Only the first reason is kept, so the message speaks of the first visible element of
            // that name.
            if (!failure) failure = reason;
        }
    }
    // No reason kept means that none of them was visible, for each visible one either returned or
    // left a reason.
    throw failure.value_or(Failure(path + " isn't visible"));
}

std::vector<Object*> Visible(const std::string& path) {
    std::vector<Object*> found = Elements::Find(path);
    std::erase_if(found, [](Object* object) { return !Elements::IsVisible(*object); });
    return found;
}

// Takes 12 frames, 0.4 s: one before each of the ten moves, one with the finger at its end before
// it lifts, and one for the game to answer the release.
void Drag(Float2 from, Float2 to) {
    constexpr int steps = 10;
    EventSystem::Press(Finger, from);
    for (int step = 1; step <= steps; ++step) {
        Frames(1);
        EventSystem::Move(Finger, Lerp(from, to, static_cast<float>(step) / steps));
    }
    Frames(1);
    EventSystem::Release(Finger, to);
    Frames(1);
}

void DragBoth(std::array<Float2, 2> from, std::array<Float2, 2> to) {
    constexpr int steps = 10;
    for (int finger = 0; finger < 2; ++finger) EventSystem::Press(Finger + finger, from[finger]);
    // With equal ends the moves are skipped, which makes it a tap of two fingers: press, two
    // frames, release.
    for (int step = 1; step <= steps && from != to; ++step) {
        Frames(1);
        for (int finger = 0; finger < 2; ++finger)
            EventSystem::Move(Finger + finger, Lerp(from[finger], to[finger], static_cast<float>(step) / steps));
    }
    Frames(2);
    for (int finger = 0; finger < 2; ++finger) EventSystem::Release(Finger + finger, to[finger]);
    Frames(1);
}

// One notch a frame, towards the sign of the number; -3 gives three steps of -1, and 0 does
// nothing.
void Zoom(int notches, Float2 point) {
    for (int i = 0; i < std::abs(notches); ++i) {
        EventSystem::Wheel(point, notches > 0 ? 1 : -1);
        Frames(1);
    }
}

void TypeText(std::string_view text) {
    if (!EventSystem::Selected()) throw Failure("no input field is chosen");
    while (!text.empty()) {
        std::string_view rest = text;
        // This shortens rest by one character, which may be several bytes; the difference in
        // length is the piece to type. All of the text is typed before the single frame below.
        TakeCharacter(rest);
        EventSystem::Type(text.substr(0, text.size() - rest.size()));
        text = rest;
    }
    Frames(1);
}

void Until(const std::string& path, float seconds) {
    // Looks before the first frame, so an element that is already there costs no time. For 10
    // seconds it runs up to 300 undrawn frames and looks once more after the last.
    for (int left = ToFrames(seconds); Visible(path).empty(); --left) {
        if (left == 0 || Application::HasQuit())
            throw Failure(path + (Elements::Find(path).empty() ? " isn't there" : " isn't visible"));
        Frames(1, false);
    }
}

// Lets go early when the element that it waits for is there.
void Hold(Float2 point, float seconds, const std::string& awaited = "") {
    const auto isThere = [&] { return !awaited.empty() && !Visible(awaited).empty(); };
    // Nothing is pressed when the awaited element is there from the start.
    if (isThere()) return;
    EventSystem::Press(Finger, point);
    // Without an awaited path isThere stays false and the finger rests for the whole time, as tap
    // needs it.
    for (int left = ToFrames(seconds); left > 0 && !isThere(); --left) Frames(1, false);
    EventSystem::Release(Finger, point);
    Frames(1);
}

// One visible element with exactly this text is enough, whichever of the name it is. No frame
// passes here, so a text that comes later needs a wait or until before it.
void Expect(const std::string& path, const std::string& text) {
    const std::vector<Object*> shown = Visible(path);
    if (shown.empty()) throw Failure(path + (Elements::Find(path).empty() ? " isn't there" : " isn't visible"));
    for (const Object* object : shown)
        if (Elements::TextOf(*object) == text) return;
    throw Failure(path + " shows '" + Elements::TextOf(*shown.front()) + "', not '" + text + "'");
}

void PrintTree(const std::string& path) {
    // Without a path the root itself is left out and its children are printed. With one, every
    // match is printed, visible or not.
    if (path.empty()) {
        for (Object* child : Object::Root().Children()) Elements::Print(*child, std::cout);
        return;
    }
    const std::vector<Object*> found = Elements::Find(path);
    if (found.empty()) throw Failure(path + " isn't there");
    for (Object* object : found) Elements::Print(*object, std::cout);
}

// As on a phone: the clock goes on, or is set, while nobody sees the game.
void ComeBackAt(const std::string& when) {
    Application::SetInBackground(true);
    const bool isTime = Script::SetTime(when);
    Application::SetInBackground(false);
    // Thrown only after the game is back in the foreground, so that a wrong time doesn't leave it
    // set aside.
    if (!isTime) throw Failure("'" + when + "' is no time");
    Frames(1);
}

void ExpectMemory(float most) {
    const auto [now, ever] = Texture::Memory();
    std::ostringstream message;
    message << "textures take " << now / 1'000'000 << " MB, " << ever / 1'000'000 << " at most until now";
    // The peak is judged, not what is held now: "memory 100" fails once textures have taken more
    // than 100,000,000 bytes, even if they were freed since.
    if (static_cast<float>(ever) > most * 1'000'000) throw Failure(message.str());
    std::cout << message.str() << '\n';
}

void Shoot(const std::string& file) {
    // Frames of until are not drawn, so the picture is drawn anew before it is read back.
    Application::Draw();
    if (!SavePng(Device::Read(Screen::Pixels()), file)) throw Failure(file + " can't be written");
}

void SaveSound(const std::string& file) {
    if (!Files::WriteSafely(file, Audio::Recorded())) throw Failure(file + " can't be written");
}

} // namespace

const char* const Script::Help = R"(One command a line; # begins a comment. Names with spaces stand in "quotes".
  wait SECONDS
  until PATH [SECONDS]    until the element is there and visible; 10 seconds unless told
  tap TARGET
  try TARGET              a tap, skipped when a finger can't reach it
  both TARGET TARGET [TARGET TARGET]    two fingers at once; they go on to the second two and let go there
  hold SECONDS TARGET [PATH]    or until the element is there
  drag TARGET TARGET
  zoom NOTCHES TARGET     of the wheel; above 0 it brings things closer
  type TEXT               \n is the enter key, \b the backspace key
  shot FILE.png
  listen                  from here on, for the next line
  sound FILE.wav          what was heard since then
  tree [PATH]             names, types, texts and rectangles
  texts                   prints all texts that have newly appeared since the last time, in their order
  expect PATH TEXT        the element shows this text
  time WHEN               the game is set aside and seen again then, later or earlier: 2036-12-31 or 2036-12-31 23:59:50;
                          or unknown, as if no time server answered any more
  memory MB               textures never took more
  lose                    all that is on the graphics card, as a phone does it to a game that was set aside
  quit
A TARGET is an element's PATH, x,y of the canvas from its lower left corner, or world x,y of the battlefield. A PATH is
the name of an element anywhere and the way down from there: TipDialog/Close.
)";

// Takes the arguments off the stream from which Run has read the command. Each call uses up what
// it returns, so Read must ask in the order in which they stand on the line.
class Script::Arguments {
public:
    explicit Arguments(std::istringstream& line) : m_Line(line) {}

    // Skips blanks first, so spaces after the last argument don't count as one more.
    bool AtEnd() { return (m_Line >> std::ws).eof(); }

    std::string Word() {
        std::string word;
        if (!(m_Line >> std::quoted(word))) throw Failure("something is missing at the end");
        return word;
    }
    float Number() {
        const std::string word = Word();
        size_t read = 0;
        float number = 0;
        try {
            number = std::stof(word, &read);
        } catch (const std::exception&) {
        }
        // stof is content with a good beginning: of "10s" it reads 2 of 3 characters, so the
        // length is compared. "abc" makes it throw and leaves read at 0, which fails here too.
        // "inf" and "nan" are read whole and refused as not finite.
        if (read != word.size() || !std::isfinite(number)) throw Failure("'" + word + "' is no number");
        return number;
    }
    Float2 Target() {
        std::string word = Word();
        // A point is tried first, then the word world with a point after it; whatever remains is a
        // path.
        std::optional<Float2> point = ToPoint(word);
        if (word == "world") {
            word += " " + Word();
            // The first 6 characters are "world " and are cut off: "world 3,4" leaves "3,4". The
            // joined word serves the messages below.
            const std::optional<Float2> world = ToPoint(word.substr(6));
            const Camera* camera = Camera::Main();
            if (!world) throw Failure("'" + word + "' is no point");
            if (!camera) throw Failure("there is no battlefield");
            point = camera->WorldToScreen({world->X, world->Y, 0});
        }
        // TouchPoint has checked the screen already; the points that were written as numbers are
        // checked below.
        if (!point) return TouchPoint(word);
        RequireOnScreen(word, *point);
        return *point;
    }
    std::string Text() { // the rest of the line
        std::string text, rest;
        // Unlike Word this doesn't throw at the end of the line but gives an empty text, so expect
        // with a path alone asks for an element without text.
        std::getline(m_Line >> std::ws, rest);
        for (size_t i = 0; i < rest.size(); ++i) {
            // Only \n and \b are turned into one character. A backslash before anything else, or
            // at the very end, stays as it is.
            const char next = rest[i] == '\\' && i + 1 < rest.size() ? rest[i + 1] : '\0';
            text += next == 'n' ? '\n' : next == 'b' ? '\b' : rest[i];
            if (next == 'n' || next == 'b') ++i;
        }
        return text;
    }

private:
    std::istringstream& m_Line;
};

// The whole line is read before anything is done.
std::function<void()> Script::Read(const std::string& command, Arguments& arguments) {
    // Stands before the check below, so a script may still end well with quit after the game has
    // quit by itself. It stops Run after this line.
    if (command == "quit") return [this] { m_Quits = true; };
    if (Application::HasQuit()) throw Failure("the game has quit");
    // What stands in the brackets is worked out now, not when the action runs. So here and below,
    // a wrong argument fails before the game has moved.
    if (command == "wait") return [seconds = arguments.Number()] { Frames(ToFrames(seconds)); };
    if (command == "tap") return [target = arguments.Target()] { Hold(target, 0.06f); };
    if (command == "try") {
        // A target that can't be touched leaves this empty, and the action then does nothing, not
        // even a frame.
        std::optional<Float2> target;
        try {
            target = arguments.Target();
        } catch (const Failure&) {
        }
        return [=] {
            if (target) Hold(*target, 0.06f);
        };
    }
    if (command == "both") {
        std::array<Float2, 2> from, to;
        for (Float2& target : from) target = arguments.Target();
        // Without a second pair the fingers let go where they pressed.
        to = from;
        if (!arguments.AtEnd())
            for (Float2& target : to) target = arguments.Target();
        return [=] { DragBoth(from, to); };
    }
    if (command == "texts") return [] { s_Reading.Print(); };
    if (command == "shot") return [file = arguments.Word()] { Shoot(file); };
    if (command == "listen") return [] { Audio::Record(); };
    if (command == "sound") return [file = arguments.Word()] { SaveSound(file); };
    if (command == "tree") return [path = arguments.AtEnd() ? "" : arguments.Word()] { PrintTree(path); };
    if (command == "time") return [when = arguments.Text()] { ComeBackAt(when); };
    if (command == "memory") return [most = arguments.Number()] { ExpectMemory(most); };
    if (command == "lose") return Device::LoseContext;
    if (command == "type") return [text = arguments.Text()] { TypeText(text); };
    if (command == "hold") {
        const float seconds = arguments.Number();
        const Float2 target = arguments.Target();
        // The awaited path is kept as text and looked up while holding, since the element need not
        // exist yet.
        return [=, awaited = arguments.AtEnd() ? "" : arguments.Word()] { Hold(target, seconds, awaited); };
    }
    if (command == "drag") {
        // Both ends are fixed before the finger goes down, so a target that moves during the drag
        // is still aimed at where it stood.
        const Float2 from = arguments.Target();
        return [=, to = arguments.Target()] { Drag(from, to); };
    }
    if (command == "zoom") {
        // Rounded to whole notches: 1.6 gives 2, and 0.4 gives 0, which does nothing.
        const int notches = static_cast<int>(std::lround(arguments.Number()));
        return [=, target = arguments.Target()] { Zoom(notches, target); };
    }
    if (command == "until") {
        const std::string path = arguments.Word();
        return [=, seconds = arguments.AtEnd() ? 10 : arguments.Number()] { Until(path, seconds); };
    }
    if (command == "expect") {
        const std::string path = arguments.Word();
        return [=, text = arguments.Text()] { Expect(path, text); };
    }
    throw Failure("there is no such command");
}

bool Script::SetTime(const std::string& when) {
    // Set before the rest is parsed, so even a wrong time ends an earlier "unknown".
    Time::IsTold = when != "unknown";
    if (!Time::IsTold) return true;
    // Without a space find gives the largest number, and min makes it the length; clock is then
    // empty and the time is midnight.
    const size_t dayEnds = std::min(when.find(' '), when.size());
    const std::string clock = when.substr(dayEnds);
    int hour = 0, minute = 0, second = 0, read = 0;
    // read is set after the minutes and again after the seconds: " 23:59" gives 6 of 6, "
    // 23:59:50" gives 9 of 9. " 23:59:" stops at 6 of 7 and " 23" at 0 of 3, and both are refused
    // below.
    std::sscanf(clock.c_str(), " %2d:%2d%n:%2d%n", &hour, &minute, &read, &second, &read);
    const auto day = DateTime::Parse(when.substr(0, dayEnds));
    if (!day || read != static_cast<int>(clock.size())) return false;
    const auto time = DateTime::From(day->Year(), day->Month(), day->Day(), hour, minute, second);
    if (time) Time::StartScriptClock(time->Ticks);
    return time.has_value();
}

bool Script::Run() {
    int number = 0;
    for (std::string line; !m_Quits && std::getline(m_Commands, line);) {
        // Blank lines and comments count too, so the message names the line as an editor shows it.
        ++number;
        std::istringstream words(line);
        std::string command;
        if (!(words >> command) || command[0] == '#') continue;
        try {
            Arguments arguments(words);
            const std::function<void()> act = Read(command, arguments);
            // Checked between reading and doing, so a line with a word too many changes nothing in
            // the game.
            if (!arguments.AtEnd()) throw Failure("there is something too much: " + arguments.Text());
            act();
        } catch (const Failure& failure) {
            // What was printed before must come out ahead of the error when both streams go to the
            // same place.
            std::cout << std::flush;
            std::cerr << m_Name << ':' << number << ": " << line << ": " << failure.what() << std::endl;
            return false;
        }
        std::cout << std::flush; // whoever writes the script on the way waits for the answer
    }
    return true;
}

} // namespace Engine
