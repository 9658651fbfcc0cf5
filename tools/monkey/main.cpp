/*
 * Lets the game be played at random in one child process after another, and checks after a restart
 * whether the save still holds what the player had. main forks the children and reads how they
 * ended; in each, a Monkey logs in, compares, then acts and checks until its number of actions is
 * used up, and mostly kills itself. Lives share no memory. What one leaves to the next lies in the
 * folder: the save, peace.txt and last.txt with the belongings, and touched.txt with how often
 * each path was touched.
 */
#include "battle/map/Map.h"
#include "battle/world/LevelAttempt.h"
#include "battle/world/TimeSystem.h"
#include "engine/app/Application.h"
#include "engine/app/Elements.h"
#include "engine/app/MainThread.h"
#include "engine/app/Platform.h"
#include "engine/app/Screen.h"
#include "engine/app/Window.h"
#include "engine/assets/Assets.h"
#include "engine/assets/Files.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "engine/draw/Device.h"
#include "engine/draw/Texture.h"
#include "engine/ecs/Loop.h"
#include "engine/ui/Button.h"
#include "engine/ui/EventSystem.h"
#include "framework/build/BuildConfiguration.h"
#include "game/BattleFrame.h"
#include "levels/hud/ChallengeHud.h"
#include "playerdata/UserData.h"
#include "tables/Game.h"
#include "ui/Dialog.h"
#include "ui/StoryLock.h"
#include "ui/hud/HUDComponent.h"

#include <csignal>
#include <cstdio>
#include <deque>
#include <fstream>
#include <set>
#include <sys/wait.h>
#include <unistd.h>

using namespace Engine;
using namespace Dusktide;
using KorvaneFramework::Runtime::BuildConfiguration;
namespace fs = std::filesystem;

namespace {

constexpr const char* Usage = R"(usage: monkey FOLDER LIVES [SEED]
Plays at random, for the player in FOLDER, from evenings and battles all over the story, and likes best what it has
touched least. It is killed so many times, mostly right after a touch. Tells what the save has lost or doubled, what the
log calls an error, and where nothing can be touched any more; a picture of that and the log are in FOLDER.
)";

constexpr int ActionsPerLife = 1500;

// What the player would miss. Blood, brains and energy come and go by themselves.
using Belongings = std::map<std::string, double>;

// Makes one flat key out of kind and id, so that all belongings fit into one map: Named("Item",
// 12) is Item12, and an enum gives its name instead of a number.
template <class Key> std::string Named(const char* kind, Key key) {
    if constexpr (std::is_enum_v<Key>)
        return kind + std::string(EnumName(key));
    else
        return kind + std::to_string(key);
}

Belongings ListBelongings() {
    const UserData& player = UserData::Instance();
    Belongings all;
    for (const auto& [type, currency] : player.Currencies)
        if (!std::ranges::count(std::array{CurrencyType::Blood, CurrencyType::Brain, CurrencyType::Energy}, type))
            all[Named("", type)] = currency.Value;
    // What is promised counts as owned, so turning a promise into money changes nothing here. The
    // test for contains keeps out the three currencies skipped above.
    for (const auto& [type, amount] : player.PromisedCurrencies)
        if (all.contains(Named("", type))) all[Named("", type)] += amount;
    for (const auto& item : player.Item) all[Named("Item", item->Id)] = item->Count;
    for (const auto& [id, level] : player.CompleteLevelDetailDic) all[Named("Level", id)] = 1;
    for (const int id : player.UnlockLevelIds) all[Named("OpenLevel", id)] = 1;
    for (const auto& [id, zombie] : player.ZombieDetailDic) all[Named("Zombie", id)] = zombie.Level;
    for (const auto& [id, skill] : player.CharacterSkills) all[Named("Skill", id)] = skill.Level;
    for (const auto& [id, level] : player.UpgradeLevelDic) all[Named("Upgrade", id)] = level;
    for (const auto& [id, level] : player.MotherBaseBuildingLevelDic) all[Named("Building", id)] = level;
    for (const auto& [id, count] : player.DrawIdeaFragments) all[Named("Memories", id)] = count;
    return all;
}

// One name and one number to a line, as ReadBelongings takes them apart at white space. Without
// std::fixed, 1234567 would be written as 1.23457e+06 and come back as another number.
void Write(const fs::path& file, const Belongings& all) {
    std::ofstream out(file);
    for (const auto& [name, count] : all) out << name << ' ' << std::fixed << count << '\n';
}

Belongings ReadBelongings(const fs::path& file) {
    Belongings all;
    std::ifstream in(file);
    for (std::string name; in >> name;) in >> all[name];
    return all;
}

// What a battle brings is the player's once it is won, but what he buys in it at once: either may be right.
void Compare(Belongings atPeace, Belongings last, Belongings now) {
    // Gives atPeace every name that occurs anywhere, with 0 where it had none. So the loop below
    // also finds what is new after the restart, not just what is gone.
    for (const Belongings& more : {now, last}) // a copy of each
        for (const auto& [name, count] : more) atPeace.try_emplace(name, 0);
    for (const auto& [name, count] : atPeace) {
        // Anything between the two amounts is right, with half a unit to spare. With 100 at peace
        // and 130 at last, 100 and 130 both pass after the restart; 90 is told as lost and 160 as
        // doubled.
        const auto [least, most] = std::minmax({count, last[name]});
        if (const double is = now[name]; is < least - 0.5 || is > most + 0.5)
            std::printf("  %s: %.0f, and %.0f after the restart\n", name.c_str(), last[name], is);
    }
}

// Adds each object that takes clicks itself, rather than through a parent, and that a finger at
// its middle would really reach. An inactive object is left out with all its children, and so is
// the console named Debug.
void CollectTouchable(Object& object, std::vector<Object*>& all) {
    if (!object.IsActive() || object.Name == "Debug") return;
    if (EventSystem::HandlerOf(&object, PointerEventKind::Click) == &object) {
        const Float2 middle = Elements::PlaceOf(object).Center(), screen = Screen::CanvasSize();
        const bool isOnScreen = Rect{0, 0, screen.X, screen.Y}.Contains(middle);
        // The first object under the middle must be the button or lie within it, such as its
        // label. Otherwise something covers it, and a tap would go elsewhere.
        const std::vector<Object*> under = isOnScreen ? EventSystem::ObjectsAt(middle) : std::vector<Object*>();
        if (!under.empty() && under.front()->IsWithin(object)) all.push_back(&object);
    }
    for (Object* child : object.Children()) CollectTouchable(*child, all);
}

// The root's own name is left out, which gives paths like Title/Canvas/Enter, as Elements::Find
// gets them. Siblings of the same name share one path, and so one count in m_Touched.
std::string PathOf(const Object& object) {
    const Object* parent = object.Parent();
    return parent && parent->Parent() ? PathOf(*parent) + "/" + object.Name : object.Name;
}

// One life of the game, from the title to its end. The constructor sets up folder, clock, language
// and chance before it loads the title scene; Play then does the rest and may not return, since it
// can kill the process.
class Monkey {
public:
    Monkey(fs::path folder, uint32_t seed) : m_Folder(std::move(folder)), m_Random(seed) {
        Files::SetDataFolder(m_Folder);
        Time::StartScriptClock();
        Platform::SetLanguage(SystemLanguage::English);
        BuildConfiguration build = BuildConfiguration::Instance();
        build.BuildForTest = true; // its console leads anywhere
        BuildConfiguration::SetInstance(build);
        // The game's chance and the monkey's start from the same seed but are separate, so draws
        // by the game don't use up those of m_Random.
        Random::Shared() = Random(seed);
        World::Current().Seed(seed);
        if (m_Random.Coin()) Assets::MostDelay = 45; // on a slow phone
        // Only remembers the message; Play tells it after the action. If one action causes several
        // errors, the last one remains.
        EngineLog::AddListener([this](LogType type, const std::string& message, const std::string&) {
            if (type != LogType::Log && type != LogType::Warning) m_Error = message;
        });
        Assets::LoadScene("Scene/Title.scene");
        std::ifstream known(m_Folder / "touched.txt");
        // Each line is a count and a path. The count comes first because a path may contain
        // spaces: std::ws skips the gap, and getline takes the rest.
        for (int times = 0; known >> times >> std::ws;) {
            std::string path;
            std::getline(known, path);
            m_Touched[path] = times;
        }
    }

    // Until the game is killed or closed.
    void Play() {
        Login();
        const fs::path known = m_Folder / "peace.txt", before = m_Folder / "last.txt";
        Belongings last = ListBelongings(), atPeace = last;
        if (fs::exists(known)) Compare(ReadBelongings(known), ReadBelongings(before), last);
        if (m_Random.Percent(60)) Jump();
        // Ends after a random number of actions, so that lives break off at all stages of the
        // game.
        for (int end = m_Random.Int(20, ActionsPerLife); end > 0 && !Application::HasQuit(); --end) {
            // Each call replaces the alarm before it, so the 600 seconds are for a single action
            // and its checks. When they run out, SIGALRM ends the process, and main reports it as
            // a crash.
            alarm(600); // whoever needs longer hangs
            Act();
            const LevelAttempt& battle = LevelAttempt::Current();
            last = ListBelongings();
            // Stands still during an undecided battle. Compare thus gets both the state before the
            // battle and the very last one.
            if (!battle.IsInLevel || battle.IsDecided) atPeace = last;
            // Written this way round, the test also catches NaN, for which count < 0 would be
            // false.
            for (const auto& [name, count] : last)
                if (!(count >= 0)) Tell("ODD: " + name + " is " + std::to_string(count));
            if (Object::Root().GetAllInChildren<Map>().size() > 1) Tell("ODD: two places at once");
            CheckTime();
            if (m_Error) Tell("ERROR: " + *std::exchange(m_Error, {}));
            ++m_Actions;
        }
        Write(known, atPeace);
        Write(before, last);
        std::ofstream touched(m_Folder / "touched.txt");
        for (const auto& [path, times] : m_Touched) touched << times << ' ' << path << '\n';
        // SIGKILL runs no destructors and empties no buffers, so the file must be closed and
        // stdout flushed before it. The two files written above are already closed when Write
        // returns.
        touched.close();
        std::printf("%d actions, then %s\n", m_Actions, m_Last.back().c_str());
        std::fflush(stdout);
        if (m_Random.Percent(75)) raise(SIGKILL);
        Application::Close();
    }

private:
    static constexpr int FramesPerSecond = 30;

    // Drawing takes most of the time, so that much is never seen.
    void Wait(float seconds) {
        // At least one frame passes, so Wait(0) means one frame and 0.06 seconds, 1.8 frames, also
        // come to one. Only the last frame of a wait may be drawn, in three of a hundred cases.
        for (int left = std::max(1, static_cast<int>(seconds * FramesPerSecond)); left > 0; --left) {
            if (Application::HasQuit()) return;
            MainThread::WaitForExpected();
            Application::Frame(1.0f / FramesPerSecond, left == 1 && m_Random.Percent(3));
        }
    }

    void Login() {
        // Sixty tries of two seconds make two minutes of game time. Nobody catches the exception,
        // so it aborts the child, and main tells of it.
        for (int tries = 0; !Game::MainHUD; ++tries) {
            if (tries == 60) throw std::runtime_error("nobody can log in; see the log");
            for (Object* enter : Elements::Find("Title/Canvas/Enter"))
                if (Elements::IsVisible(*enter)) Tap(Elements::PlaceOf(*enter).Center());
            Wait(2);
        }
        // Taps at random places would otherwise open the console. Cheat doesn't need it open, as
        // it invokes the buttons directly.
        for (Object* console : Elements::Find("Debug/Open")) console->SetActive(false); // for Cheat only
        Wait(4);
    }

    Float2 Anywhere() {
        const Float2 screen = Screen::CanvasSize();
        return {m_Random.Float(0, screen.X), m_Random.Float(0, screen.Y)};
    }
    // The last Wait gives the game a frame to answer the release before anything else is pressed.
    void Tap(Float2 at, float seconds = 0.06f) {
        EventSystem::Press(1, at);
        Wait(seconds);
        EventSystem::Release(1, at);
        Wait(0);
    }
    void Drag(int fingers) {
        for (int finger = 0; finger < fingers; ++finger) EventSystem::Press(finger, Anywhere());
        for (int step = 0; step < 3; ++step) {
            Wait(0);
            for (int finger = 0; finger < fingers; ++finger) EventSystem::Move(finger, Anywhere());
        }
        for (int finger = 0; finger < fingers; ++finger) EventSystem::Release(finger, Anywhere());
        Wait(0);
    }

    // What the console of test builds offers on a page.
    void Cheat(const std::string& page, const char* name = "") {
        // An empty name is found in every string, so without one all active offers of the page are
        // in the draw. If none fits, nothing happens and nothing is remembered.
        std::vector<Object*> offers;
        for (Object* content : Elements::Find(page + "/Viewport/Content"))
            for (Object* offer : content->Children())
                if (offer->IsActive() && offer->Name.find(name) != std::string::npos) offers.push_back(offer);
        if (offers.empty()) return;
        Object& offer = *offers[static_cast<size_t>(m_Random.Int(0, static_cast<int>(offers.size())))];
        Remember(offer.Name);
        offer.Get<Button>()->Invoke();
    }
    void Jump() {
        // These are parts of the Chinese button names: give, unlock all, refresh, complete. Giving
        // stands there three times, each with its own coin, so up to three gifts come before the
        // jump to an offer of the base or level page.
        for (const char* gift : {"给予", "给予", "给予", "解锁全部", "刷新", "完成"})
            if (m_Random.Coin()) Cheat("设置", gift);
        Cheat(m_Random.Coin() ? "基地" : "关卡");
        Wait(8);
    }

    Object* LeastTouched(const std::vector<Object*>& all) {
        Object* least = nullptr;
        // Picks the least touched of three draws, not of all, so well-known buttons still get
        // their turn. Among ten buttons, a single new one is drawn with a chance of 1 - 0.9³,
        // about 27 percent. The index relies on Int leaving out its upper bound.
        for (int draw = 0; draw < 3 && !all.empty(); ++draw) {
            Object* object = all[static_cast<size_t>(m_Random.Int(0, static_cast<int>(all.size())))];
            if (!least || m_Touched[PathOf(*object)] < m_Touched[PathOf(*least)]) least = object;
        }
        return least;
    }

    void Act() {
        const int what = m_Random.Int(0, 1000);
        std::vector<Object*> touchable;
        // Six actions in ten aim at a button. If there is none to touch, LeastTouched gives null,
        // and the action becomes a tap anywhere, since what is then below 750 too.
        if (what < 600) {
            for (Object* child : Object::Root().Children()) CollectTouchable(*child, touchable);
            CheckWay(touchable);
        }
        if (Object* object = LeastTouched(touchable)) {
            Remember(PathOf(*object));
            ++m_Touched[m_Last.back()];
            // The second target is chosen, and its path and place are noted, before the first tap,
            // because that tap may remove the object. It can be the same button again, which makes
            // a double tap.
            Object& other = *touchable[static_cast<size_t>(m_Random.Int(0, static_cast<int>(touchable.size())))];
            const std::string next = PathOf(other);
            const Float2 there = Elements::PlaceOf(other).Center();
            Tap(Elements::PlaceOf(*object).Center());
            if (m_Random.Percent(70)) return;
            Wait(m_Random.Float(0, 0.7f)); // the first may not have answered yet
            Remember("quickly " + next);
            return Tap(there);
        }
        // The limits below must rise, as the first one above what wins: 810 passes 750 and 800 and
        // becomes two fingers. Each share is the distance to the limit before, so two fingers come
        // in 2 of 100 actions.
        const auto does = [&](int until, const char* name) {
            if (what >= until) return false;
            Remember(name);
            return true;
        };
        if (does(750, "a tap")) return Tap(Anywhere());
        if (does(800, "a drag")) return Drag(1);
        if (does(820, "two fingers")) return Drag(2);
        if (does(840, "a hold")) return Tap(Anywhere(), 1);
        if (does(850, "the wheel")) return EventSystem::Wheel(Anywhere(), m_Random.Coin() ? 1 : -1);
        if (does(870, "a text")) return EventSystem::Type(m_Random.Coin() ? "<size=900>{0}%s\"\\🧟" : "20\n");
        if (does(975, "a wait")) return Wait(m_Random.Float(0, 3));
        if (does(980, "a long wait")) return Wait(15);
        // Doesn't go through does, because Cheat remembers the offer's name itself.
        if (what < 990) return Cheat("设置", "击杀所有敌人"); // wins most battles
        if (what < 993) return Jump();
        Remember("the game set aside");
        Application::SetInBackground(true);
        if (m_Random.Coin()) Device::LoseContext();
        Wait(1);
        Application::SetInBackground(false);
        if (m_Random.Coin()) Application::PlayerIsBack.Raise(); // on a phone
    }

    void Remember(std::string what) {
        constexpr size_t enough = 8;
        m_Last.push_back(std::move(what));
        if (m_Last.size() > enough) m_Last.pop_front();
    }
    void Tell(const std::string& what) {
        // Each text is told once in a life, however often it happens. Texts that differ only in a
        // number count as different.
        if (!m_Told.insert(what).second) return;
        std::printf("  %s. Before:\n", what.c_str());
        for (const std::string& before : m_Last) std::printf("    %s\n", before.c_str());
        std::fflush(stdout);
    }

    // A story may lead for a while, but not for minutes; nor does anybody stay on one screen.
    void CheckWay(const std::vector<Object*>& touchable) {
        constexpr int tooLong = 80;
        std::set<std::string> screen;
        for (Object* object : touchable) screen.insert(PathOf(*object));
        // Counts how often in a row the same set of paths was found. A battle sets it back to 0,
        // since its buttons may rightly stay the same.
        m_Same = screen == m_Screen && !LevelAttempt::Current().IsInLevel ? m_Same + 1 : 0;
        m_Screen = std::move(screen);
        // Only the 80th time is told; the count goes on beyond it, so one lasting screen gives one
        // report and one picture.
        if (m_Same != tooLong) return;
        Tell("LOCKED: " + (m_Screen.empty() ? "nothing can be touched" : "always the same, as " + *m_Screen.begin()));
        // Hardly any frame is drawn during play, so the screen must be drawn now for the picture
        // to show this moment. The process id keeps pictures of different lives apart.
        Application::Draw();
        SavePng(Device::Read(Screen::Pixels()), m_Folder / ("locked" + std::to_string(getpid()) + ".png"));
    }

    // Whoever has stopped the battle lets it go on when he is gone.
    void CheckTime() {
        constexpr int tooOften = 10;
        const bool isCovered = !Game::HUD->DialogRoot->Children().empty() || Dialog::IsOneLoading() ||
                               !Game::HUD->Loading->IsOpen() || StoryLock::Holds(StoryLock::Hud) ||
                               ChallengeHud::Current->StartChallengeButton->Owner().IsActive();
        // Time may stand still here for a good reason. Such an action neither raises m_Still nor
        // sets it back.
        if (isCovered) return;
        m_Still = TimeSystem::GameTimeScale() == 0 ? m_Still + 1 : 0;
        if (m_Still == tooOften) Tell("STILL: nobody holds the time, but it doesn't go on");
    }

    fs::path m_Folder;
    Random m_Random;
    // Never empty, since it starts with an entry and Remember adds before it removes. Play relies
    // on that when it prints the last action.
    std::deque<std::string> m_Last{"the login"};
    std::map<std::string, int> m_Touched;
    std::set<std::string> m_Screen, m_Told;
    std::optional<std::string> m_Error;
    int m_Same = 0, m_Still = 0, m_Actions = 0;
};

} // namespace

int main(int count, char** arguments) {
    if (count < 3) return std::fputs(Usage, stderr), 2;
    const fs::path folder = fs::absolute(arguments[1]);
    const int lives = std::atoi(arguments[2]), seed = count > 3 ? std::atoi(arguments[3]) : 1;
    fs::create_directories(folder);
    for (int life = 0; life < lives; ++life) {
        std::printf("life %d: ", life);
        // fork copies what is still in the buffer, and the line would appear twice when stdout is
        // a file or a pipe.
        std::fflush(stdout);
        const pid_t game = fork();
        // Window and world are made only in the child, so every life starts afresh and a crash
        // leaves main standing. Its log is appended to those of earlier lives.
        if (game == 0) {
            if (!std::freopen((folder / "log.txt").c_str(), "a", stderr)) return 1;
            const Window window(Window::Kind::Hidden, {270, 480});
            const BattleWorld battle;
            Monkey(folder, static_cast<uint32_t>(seed + life)).Play();
            return 0;
        }
        int end = 0;
        waitpid(game, &end, 0);
        // This is the raw status of waitpid: 0 for a normal end, the signal's number for a kill. A
        // return of 1 shows as 256, and a segmentation fault as 11, or 139 with a core dump.
        if (end == 0 || end == SIGKILL) continue;
        std::printf("  CRASHED: %d\n", end);
        fs::remove(folder / "peace.txt"); // it tells of the life before
    }
}
