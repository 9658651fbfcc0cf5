/*
 * Runs the game in a hidden window at a fixed frame time, so that a level can be started, stepped
 * and pictured from code. The constructor goes through the title scene once and keeps a new player
 * as a saved graph; each start logs in a copy of it, raises its strength and seeds the random
 * numbers before the battle begins. Campaign levels report their end through callbacks, comics
 * through wrapped goal events, and both end up in `m_Outcome`. Levels, player and selected slot
 * are global state of the game, so one level runs at a time and the former one has to be left
 * first.
 */
#include "level/LevelPlay.h"

#include "battle/map/Map.h"
#include "battle/map/MapSystem.h"
#include "battle/map/QuadrantSystem.h"
#include "battle/world/LevelAttempt.h"
#include "engine/app/Application.h"
#include "engine/app/Elements.h"
#include "engine/app/MainThread.h"
#include "engine/app/Platform.h"
#include "engine/assets/Assets.h"
#include "engine/assets/Files.h"
#include "engine/audio/Audio.h"
#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Device.h"
#include "engine/reflect/Graph.h"
#include "engine/ui/Button.h"
#include "engine/ui/Collider2D.h"
#include "framework/utility/Coroutine.h"
#include "game/CenterControlComponent.h"
#include "level/Curve.h"
#include "levels/BattleFlow.h"
#include "levels/GoalComponent.h"
#include "levels/LevelSystem.h"
#include "levels/hud/ChallengeHud.h"
#include "levels/hud/Main.h"
#include "levels/scene/DeployAreaSlice.h"
#include "levels/touch/SpawnQuad.h"
#include "levels/touch/UnitSlot.h"
#include "playerdata/UserData.h"
#include "story/comics/ChallengeLevel.h"
#include "story/comics/ChallengeLevelPanel.h"
#include "story/guides/FirstChapterEvents.h"
#include "tables/ConfigComponent.h"
#include "tables/Constant.h"
#include "tables/Game.h"
#include "tables/levels/ChapterDatabase.h"
#include "tables/units/UnitDatabase.h"

#include <algorithm>
#include <stdexcept>
#include <unistd.h>

using namespace Dusktide;
using KorvaneFramework::Runtime::Utility::Coroutine;

namespace {

// Before the game reads anything.
std::filesystem::path NewPlayer() {
    // The process id keeps the folders of processes that play side by side apart. `m_Data` is the
    // first member, so this runs before the window and the battle world are constructed.
    const auto data = std::filesystem::temp_directory_path() / ("dusktide-level-" + std::to_string(getpid()));
    Files::SetDataFolder(data);
    Time::StartScriptClock();
    Platform::SetLanguage(SystemLanguage::English);
    return data;
}

// `ChooseZombie` looks for its slots under this object by name, so the old one is destroyed before
// the slots of the present player are made.
void MakeTeam() {
    if (Object* before = Object::Root().Find("Team")) before->Destroy();
    Object& team = Object::Root().AddChild("Team");
    for (const auto& [id, zombie] : UserData::Instance().ZombieDetailDic)
        team.AddChild("Slot").Add<UnitSlot>().UpdateData(ConfigComponent::Get<UnitDatabase>()->FindUnit(id));
}

// The dearest who is ready; most players own only the ordinary one.
void ChooseZombie(double mostEnergy) {
    // An equal cost replaces the earlier choice: of ready slots costing 5, 20 and 20, with 25
    // energy, the last one is taken. If no slot qualifies, the former selection stays.
    double dearest = 0;
    for (UnitSlot* slot : Object::Root().Find("Team")->GetAllInChildren<UnitSlot>()) {
        const double cost = ConfigComponent::Get<UnitDatabase>()->FindUnit(slot->UnitId)->EnergyCost;
        if (cost < dearest || cost > mostEnergy || !slot->CanSpawn() ||
            !UserData::Instance().CanAfford(CurrencyType::Energy, cost))
            continue;
        dearest = cost;
        Main::SelectUnitSlot = slot;
    }
}

} // namespace

LevelPlay::LevelPlay(Int2 pixels) : m_Data(NewPlayer()), m_Pixels(pixels), m_Window(Window::Kind::Hidden, pixels) {
    Assets::LoadScene("Scene/Title.scene");
    StepUntil([] { return Object::Root().Find("Title") != nullptr; });
    Object::Root().Find("Title")->Destroy();
    // Set before the player is written down, so each later login starts with both flags.
    UserData::Instance().HasSawOpening = UserData::Instance().IsFirstInToHardModeLevel = true;
    m_NewPlayer = WriteGraph(UserData::Instance());
}

// The application is closed before its data folder is deleted; the window and battle members are
// destroyed after this body.
LevelPlay::~LevelPlay() {
    Application::Close();
    std::filesystem::remove_all(m_Data);
}

// Time advances by 1/30 of a second per call, however long the machine takes, and the sound is
// recorded for the same span so that it keeps pace with the pictures.
void LevelPlay::Step(bool isSeen) {
    MainThread::WaitForExpected();
    Application::Frame(1.0f / FrameRate, isSeen);
    Audio::RecordFrame(1.0f / FrameRate);
}

// The seconds count from this call and have to ascend. With {0, 2.5} the pictures are taken at
// frames 0 and 75; the frames between are stepped unseen. Two equal times give two successive
// frames, and an empty list steps nothing. The loop doesn't look at the outcome, so it goes on
// after a victory or a defeat.
std::vector<Picture> LevelPlay::Shoot(const std::vector<float>& seconds, const std::function<void()>& act) {
    std::vector<Picture> shots;
    for (int frame = 0; shots.size() < seconds.size(); ++frame) {
        act();
        const bool isSeen = static_cast<float>(frame) >= seconds[shots.size()] * FrameRate;
        Step(isSeen);
        if (isSeen) shots.push_back(Device::Read(m_Pixels));
    }
    return shots;
}

// Seven shots become rows of 3, 3 and 1, in FILE.png, FILE-2.png and FILE-3.png. The first shot of
// a row sets the size for the whole row, so the others must not be smaller. Without shots nothing
// is written and the result is true.
bool LevelPlay::SaveRows(const std::vector<Picture>& shots, const std::filesystem::path& file) {
    constexpr size_t most = 3;
    constexpr int gap = 8;
    for (size_t first = 0; first < shots.size(); first += most) {
        const int count = static_cast<int>(std::min(most, shots.size() - first));
        const Int2 size = shots[first].Size;
        // The last picture needs no gap after it: three of 100 pixels take 3 * 108 - 8 = 316.
        Picture row({count * (size.X + gap) - gap, size.Y});
        for (int i = 0; i < count; ++i)
            for (int y = 0; y < size.Y; ++y)
                for (int x = 0; x < size.X; ++x)
                    row.At(i * (size.X + gap) + x, y) = shots[first + static_cast<size_t>(i)].At(x, y);
        std::filesystem::path name = file;
        if (first) name.replace_filename(file.stem().string() + "-" + std::to_string(first / most + 1) + ".png");
        if (!SavePng(row, name)) return false;
    }
    return true;
}

// The condition is asked before the first step, so nothing moves if it holds already. The limit of
// 30 seconds is game time: after 901 frames without success it throws, which keeps a stuck game
// from hanging the caller.
template <class Condition> void LevelPlay::StepUntil(const Condition& condition) {
    for (int frame = 0; !condition(); ++frame) {
        if (frame > 30 * FrameRate) throw std::runtime_error("nothing happens");
        Step(false);
    }
}

// The campaign table is asked first, so an id that stood in both tables would start the campaign
// level.
void LevelPlay::Start(int levelId, unsigned seed) {
    if (const auto* level = ConfigComponent::Get<ChapterDatabase>()->FindLevelDataConfig(levelId))
        return Start(*level, seed);
    const auto* comic = ConfigComponent::Get<ChallengeLevelDatabase>()->FindLevelDataConfig(levelId);
    if (!comic) throw std::runtime_error("there is no level " + std::to_string(levelId));
    StartComic(comic->LevelConfig, seed);
}

// `Prepare` sets the outcome back to running, so it has to come before the callbacks that change
// it. They hold `this`. The function returns once the battle has really started, so a caller can
// look at its entities at once.
void LevelPlay::Start(const LevelDataConfig& level, unsigned seed) {
    Prepare(level.Id, seed);
    UserData::Instance().LevelEventCompleteTrigger(level.Id, TriggerTime::OnEnter); // hints would wait for a finger
    LevelSystem::StartLevel(
        level, {{}, {}, [this] { m_Outcome = Outcome::Won; }, [this] { m_Outcome = Outcome::Lost; }}, Difficulty);
    StepUntil([] { return LevelAttempt::Current().IsLevelStart; });
    for (const auto& event : level.OnEnterEvents) // strength that is only lent
        if (dynamic_cast<const FirstChapterConfig*>(event.get())) Coroutine::Run(Event::RunEvent({event}));
}

// By the way of the phone, which has its own rules for them.
void LevelPlay::StartComic(const LevelDataConfig& level, unsigned seed) {
    // A comic has no place in the campaign to derive a strength from, so the player is grown as
    // for this level unless `StrengthOf` says otherwise.
    constexpr int middleOfFirstChapter = 6; // they are on offer all the time
    Prepare(middleOfFirstChapter, seed);
    UserData::Instance().LevelEventCompleteTrigger(Constant::PrologueLevel, TriggerTime::OnEnter);
    StepUntil([] { return LevelAttempt::Current().IsLevelStart; }); // the login leads there
    Leave();
    const bool isRace = level.LevelType != LevelType::EndLess;
    const auto style = isRace ? ChallengeLevelStyle::Normal : ChallengeLevelStyle::EndLess;
    UserData::Instance().UserWorld.QvComics.OfferAll();
    StartChallengeLevel(level, style);
    StepUntil([=] { return ComicReward::Of(style) != ComicReward::State::None; });
    // The endless style goes without this button.
    if (isRace) ChallengeHud::Current->StartChallengeButton->Invoke();
    GoalComponent& goals = *Game::Goal;
    // The handler that is already there is copied into the new one and runs first, so the game's
    // own reaction to the end is kept. Wrapping comes after the login's level was left, so the end
    // of that one isn't taken for a result.
    const auto tell = [this](std::function<void()>& event, Outcome outcome) {
        event = [this, outcome, first = event] {
            first();
            m_Outcome = outcome;
        };
    };
    tell(goals.OnLevelComplete, Outcome::Won);
    tell(goals.OnLevelFailed, Outcome::Lost);
}

// Growing and team work on the player who is logged in, so the login comes before them. Both
// random generators are seeded last, so that whatever was drawn on the way doesn't shift the
// numbers of the battle. A `StrengthOf` of 0 or more replaces the level here, and also the special
// growth for hard mode.
void LevelPlay::Prepare(int level, unsigned seed) {
    Leave();
    if (Game::MainHUD) Game::MainHUD->Owner().Destroy(); // the game itself lets only one player in
    Game::CenterControl->Login(ReadGraph<UserData>(m_NewPlayer));
    const int strength = StrengthOf >= 0 ? StrengthOf : level;
    if (Difficulty == Difficulty::Hard && StrengthOf < 0)
        GrowPlayerForHard(level);
    else
        GrowPlayer(strength);
    if (HasTeam) GiveTeam(strength);
    MakeTeam();
    World::Current().Seed(seed);
    Random::Shared() = Random(seed);
    m_Outcome = Outcome::Running;
}

// The condition itself asks for the end, once per frame, until no level is left; a single request
// could fall into the time when it is ignored. Without a level it returns without a step.
void LevelPlay::Leave() {
    StepUntil([] {
        if (LevelAttempt::Current().Level) BattleFlow::EndLevel(); // ignored while the level still comes in
        return !LevelAttempt::Current().Level;
    });
}

void LevelPlay::SkipTalk() {
    for (Object* skip : Elements::Find("SayDialog/Skip"))
        if (Elements::IsVisible(*skip)) skip->Get<Button>()->Invoke();
}

// The cell must be walkable, the buildings must allow units there, and no collider at this point
// may carry a `DeployAreaSlice`.
bool LevelPlay::CanSummon(Float2 at) {
    const auto& grid = MapSystem::PathFindingGrid;
    const auto isClosed = [](const Object* object) { return object->Get<DeployAreaSlice>() != nullptr; };
    return grid.GetGridObject(grid.GetXY(at)).IsWalkable && QuadrantSystem::IsBuildingCanDeployUnit({at.X, at.Y, 0}) &&
           std::ranges::none_of(Collider2D::ObjectsAt(at), isClosed);
}

// The spawner takes a point on the screen, as from a finger, hence the way through the camera. The
// slot is selected even if the place turns out to be closed.
void LevelPlay::Summon(Float2 at, double mostEnergy) {
    ChooseZombie(mostEnergy);
    if (CanSummon(at)) SpawnQuad::Instance().SpawnZombie(Camera::Main()->WorldToScreen({at.X, at.Y, 0}));
}

// The screen begins with the threat; one's own side is below it.
Float2 LevelPlay::Entrance() {
    const Float2 middle = FindInScene<Map>()->CameraStartPos.Xy();
    // Tries 5, 6 and so on to 11 units below the middle and takes the first open place. If none is
    // open, the middle is returned unchecked, so `Summon` tests the place again.
    for (float down = 5; down < 12; ++down)
        if (CanSummon(middle - Float2{0, down})) return middle - Float2{0, down};
    return middle;
}
