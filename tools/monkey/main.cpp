#include "battle/world/LevelAttempt.h"
#include "engine/app/Application.h"
#include "engine/app/Elements.h"
#include "engine/app/Platform.h"
#include "engine/app/Screen.h"
#include "engine/app/Script.h"
#include "engine/app/Window.h"
#include "engine/assets/Assets.h"
#include "engine/assets/Files.h"
#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "engine/ecs/Loop.h"
#include "engine/net/Reach.h"
#include "engine/ui/EventSystem.h"
#include "game/BattleFrame.h"
#include "game/cheats/LevelJump.h"
#include "playerdata/UserData.h"
#include "tables/ConfigComponent.h"
#include "tables/levels/ChapterDatabase.h"

#include <csignal>
#include <cstdio>
#include <deque>
#include <fstream>
#include <sstream>
#include <sys/wait.h>
#include <unistd.h>

using namespace Engine;
using namespace Dusktide;
namespace fs = std::filesystem;

namespace {

constexpr const char* Usage = R"(usage: monkey FOLDER LIVES [SEED]
Plays at random on all screens, for the player in FOLDER, and is killed so many times, mostly right after a touch. Tells
what the save has lost or doubled, and where nothing can be touched any more; a picture of that and the log are in FOLDER.
)";

constexpr int ActionsPerLife = 400;

// What the player would miss. Blood, brains and energy come and go by themselves.
using Belongings = std::map<std::string, double>;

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
    for (const Belongings& more : {now, last}) // a copy of each
        for (const auto& [name, count] : more) atPeace.try_emplace(name, 0);
    for (const auto& [name, count] : atPeace) {
        const auto [least, most] = std::minmax({count, last[name]});
        if (const double is = now[name]; is < least - 0.5 || is > most + 0.5)
            std::printf("  %s: %.0f, and %.0f after the restart\n", name.c_str(), last[name], is);
    }
}

void CollectTouchable(Object& object, std::vector<Object*>& all) {
    if (!object.IsActive() || object.Name == "Debug") return;
    if (object.Rectangle && EventSystem::HandlerOf(&object, PointerEventKind::Click) == &object) {
        const Float2 middle = Elements::PlaceOf(object).Center(), screen = Screen::CanvasSize();
        const bool isOnScreen = Rect{0, 0, screen.X, screen.Y}.Contains(middle);
        const std::vector<Object*> under = isOnScreen ? EventSystem::ObjectsAt(middle) : std::vector<Object*>();
        if (!under.empty() && under.front()->IsWithin(object)) all.push_back(&object);
    }
    for (Object* child : object.Children()) CollectTouchable(*child, all);
}

std::string PathOf(const Object& object) {
    const Object* parent = object.Parent();
    return parent && parent->Parent() ? PathOf(*parent) + "/" + object.Name : object.Name;
}

class Monkey {
public:
    Monkey(fs::path folder, uint32_t seed) : m_Folder(std::move(folder)), m_Random(seed) {
        Files::SetDataFolder(m_Folder);
        Time::StartScriptClock();
        Platform::SetLanguage(SystemLanguage::English);
        Reach::OnlyThisMachine = true;
        Random::Shared() = Random(seed);
        World::Current().Seed(seed);
        Assets::LoadScene("Scene/Title.scene");
    }

    // Until the game is killed.
    void Play() {
        if (!Do("until Title/Canvas/Enter 60")) throw std::runtime_error("the game doesn't start; see its log");
        Do("tap Title/Canvas/Enter");
        Do("wait 8");
        const fs::path known = m_Folder / "peace.txt", last = m_Folder / "last.txt";
        if (fs::exists(known)) Compare(ReadBelongings(known), ReadBelongings(last), ListBelongings());
        if (m_Random.Int(0, 4) == 0 || !fs::exists(known)) Jump();
        for (int end = m_Random.Int(20, ActionsPerLife); end > 0; --end) {
            Act();
            const LevelAttempt& battle = LevelAttempt::Current();
            const Belongings all = ListBelongings();
            Write(last, all);
            if (!battle.IsInLevel || battle.IsDecided) Write(known, all);
        }
        std::printf("killed after %s\n", m_Last.back().c_str());
        std::fflush(stdout);
        raise(SIGKILL);
    }

private:
    bool Do(const std::string& command) {
        std::istringstream line(command);
        return Script(line, "monkey").Run();
    }
    std::string Anywhere() {
        const Float2 screen = Screen::CanvasSize();
        return std::to_string(m_Random.Float(0, screen.X)) + "," + std::to_string(m_Random.Float(0, screen.Y));
    }

    void Jump() {
        std::vector<const LevelDataConfig*> levels;
        for (const ChapterConfig& chapter : ConfigComponent::Get<ChapterDatabase>()->ChapterConfigs)
            for (const LevelDataConfig& level : chapter.Levels)
                if (level.Order > 2 && !level.Scene.empty()) levels.push_back(&level);
        LevelJump::GoHomeBefore(*levels[static_cast<size_t>(m_Random.Int(0, static_cast<int>(levels.size())))]);
        Do("wait 8");
        for (const CurrencyType type : EnumValues<CurrencyType>()) UserData::Instance().AddCurrency(type, 5000);
        m_Last.push_back("a jump");
    }

    void Act() {
        std::vector<Object*> touchable;
        for (Object* child : Object::Root().Children()) CollectTouchable(*child, touchable);
        CheckWay(touchable.empty());
        const int what = m_Random.Int(0, 100);
        if (what < 60 && !touchable.empty()) {
            Object& object = *touchable[static_cast<size_t>(m_Random.Int(0, static_cast<int>(touchable.size())))];
            const Float2 at = Elements::PlaceOf(object).Center();
            Remember(PathOf(object));
            return void(Do("tap " + std::to_string(at.X) + "," + std::to_string(at.Y)));
        }
        const std::string command = what < 75   ? "tap " + Anywhere()
                                    : what < 82 ? "drag " + Anywhere() + " " + Anywhere()
                                    : what < 85 ? "hold 1 " + Anywhere()
                                    : what < 99 ? "wait " + std::to_string(m_Random.Float(0, 3))
                                                : "wait 60";
        Remember(command);
        Do(command);
    }

    void Remember(std::string what) {
        constexpr size_t enough = 8;
        m_Last.push_back(std::move(what));
        if (m_Last.size() > enough) m_Last.pop_front();
    }

    // A story may lead for a while, but not for minutes.
    void CheckWay(bool isClosed) {
        constexpr int tooLong = 120;
        m_Closed = isClosed && !LevelAttempt::Current().IsInLevel ? m_Closed + 1 : 0;
        if (m_Closed != tooLong) return;
        std::printf("  LOCKED: nothing can be touched. Before:\n");
        for (const std::string& what : m_Last) std::printf("    %s\n", what.c_str());
        Do("shot " + (m_Folder / "locked.png").string());
        Do("wait 0.1");
    }

    fs::path m_Folder;
    Random m_Random;
    std::deque<std::string> m_Last{"the login"};
    int m_Closed = 0;
};

} // namespace

int main(int count, char** arguments) {
    if (count < 3) return std::fputs(Usage, stderr), 2;
    const fs::path folder = fs::absolute(arguments[1]);
    const int lives = std::atoi(arguments[2]), seed = count > 3 ? std::atoi(arguments[3]) : 1;
    fs::create_directories(folder);
    for (int life = 0; life < lives; ++life) {
        std::printf("life %d: ", life);
        std::fflush(stdout);
        const pid_t game = fork();
        if (game == 0) {
            if (!std::freopen((folder / "log.txt").c_str(), "a", stderr)) return 1;
            const Window window(Window::Kind::Hidden, {270, 480});
            const BattleWorld battle;
            Monkey(folder, static_cast<uint32_t>(seed + life)).Play();
        }
        int end = 0;
        waitpid(game, &end, 0);
        if (!WIFSIGNALED(end) || WTERMSIG(end) != SIGKILL) std::printf("  CRASHED or quit: %d\n", end);
    }
}
