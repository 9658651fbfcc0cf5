#include "battle/world/BattleFrame.h"
#include "battle/world/Map.h"
#include "engine/app/Application.h"
#include "engine/app/MainThread.h"
#include "engine/app/Platform.h"
#include "engine/app/Window.h"
#include "engine/assets/Assets.h"
#include "engine/assets/Files.h"
#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Device.h"
#include "engine/draw/Picture.h"
#include "levels/GoalComponent.h"
#include "levels/LevelSystem.h"
#include "levels/touch/SpawnQuad.h"
#include "levels/touch/UnitSlot.h"
#include "shell/config/ChapterDatabase.h"
#include "shell/config/ConfigComponent.h"
#include "shell/control/CenterControlComponent.h"
#include "shell/control/Game.h"

#include <cstdio>
#include <cstdlib>
#include <unistd.h>

using namespace Dusktide;

namespace {

constexpr const char* Usage = R"(usage: level ID FILE.png [SECOND…]
Plays a level by summoning at the same place again and again, and shows it at these seconds of the battle in a row.
)";

constexpr Int2 ShotPixels{540, 960};

void Step() {
    MainThread::WaitForExpected();
    Application::Frame(1 / 30.0f);
}

template <class Condition> void StepUntil(const Condition& condition) {
    for (int frame = 0; !condition(); ++frame) {
        if (frame > 900) throw std::runtime_error("nothing happens");
        Step();
    }
}

void Summon(Float3 at) {
    SpawnQuad::Instance().SpawnZombie(Camera::Main()->WorldToScreen(at));
}

} // namespace

int main(int count, char** arguments) {
    if (count < 3) return std::fputs(Usage, stderr), 2;
    std::vector<int> shots;
    for (int i = 3; i < count; ++i) shots.push_back(std::atoi(arguments[i]) * 30);
    if (shots.empty()) shots.push_back(30);

    const Window window(Window::Kind::Hidden, ShotPixels);
    const auto data = std::filesystem::temp_directory_path() / ("dusktide-level-" + std::to_string(getpid()));
    Files::SetDataFolder(data); // a player who has never been here
    Time::StartScriptClock();
    Platform::SetLanguage(SystemLanguage::English);
    const BattleWorld battle;
    World::Current().Seed(1);
    Assets::LoadScene("Scene/Title.scene");
    StepUntil([] { return FindInScene("Title") != nullptr; });
    FindInScene("Title")->Destroy();
    KorvaneGame::Game::CenterControl->Login(nullptr);
    UnitSlot& slot = Object::Root().AddChild("Slot").Add<UnitSlot>();
    slot.UnitId = 10000;
    CenterControlComponent::SelectUnitSlot = &slot;

    const LevelDataConfig* level = ConfigComponent::Get<ChapterDatabase>()->FindLevelDataConfig(std::atoi(arguments[1]));
    if (!level) return std::fprintf(stderr, "there is no level %s\n", arguments[1]), 1;
    LevelSystem::StartLevel(*level);
    StepUntil([] { return CenterControlComponent::IsLevelStart; });
    const Float3 entrance = FindInScene<Map>()->CameraStartPos;

    Picture row({static_cast<int>(shots.size()) * (ShotPixels.X + 8) - 8, ShotPixels.Y});
    for (int frame = 0, taken = 0; taken < static_cast<int>(shots.size()); ++frame) {
        if (frame % 15 == 0) Summon(entrance);
        Step();
        if (frame < shots[taken]) continue;
        const Picture shot = Device::Read(ShotPixels);
        for (int y = 0; y < shot.Size.Y; ++y)
            for (int x = 0; x < shot.Size.X; ++x) row.At(taken * (shot.Size.X + 8) + x, y) = shot.At(x, y);
        ++taken;
    }
    const auto& books = LevelSystem::LevelAnalyzeData;
    std::printf("%.0f s: %d killed, %d summoned, %d enemies left\n", books.TotalTime, books.KillCount,
                books.SummonCount, LevelSystem::EnemyCount);
    Application::Close();
    std::filesystem::remove_all(data);
    return SavePng(row, arguments[2]) ? 0 : 1;
}
