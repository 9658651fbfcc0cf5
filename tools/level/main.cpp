#include "battle/world/LevelAttempt.h"
#include "engine/draw/Device.h"
#include "engine/draw/Picture.h"
#include "level/LevelPlay.h"
#include "level/Odds.h"
#include "level/SimplePlayer.h"
#include "levels/LevelSystem.h"
#include "levels/touch/SpawnQuad.h"

#include <cstdio>
#include <cstdlib>
#include <cstring>

using namespace Dusktide;

namespace {

constexpr const char* Usage = R"(usage: level ID FILE.png [SECOND…]
           Plays a level as one who saves energy and then strikes, and shows it at these seconds in a row.
       level --odds GAMES [ID…]
           Plays these levels, or all, so many times in several simple ways; tells how often and how fast each way wins.
)";

constexpr Int2 ShotPixels{540, 960};

bool SaveShots(int level, const char* file, const std::vector<int>& seconds) {
    LevelPlay play(ShotPixels);
    play.Start(level, 1);
    SimplePlayer player(SimplePlayer::SaveThenPour, 1);
    Picture row({static_cast<int>(seconds.size()) * (ShotPixels.X + 8) - 8, ShotPixels.Y});
    for (int frame = 0, taken = 0; taken < static_cast<int>(seconds.size()); ++frame) {
        player.Play();
        if (player.LastTap() != Float2())
            SpawnQuad::Instance().CameraTarget->SetWorldPosition({player.LastTap().X, player.LastTap().Y, 0});
        const bool isSeen = frame >= seconds[static_cast<size_t>(taken)] * LevelPlay::FrameRate;
        play.Step(isSeen);
        if (!isSeen) continue;
        const Picture shot = Device::Read(ShotPixels);
        for (int y = 0; y < shot.Size.Y; ++y)
            for (int x = 0; x < shot.Size.X; ++x) row.At(taken * (shot.Size.X + 8) + x, y) = shot.At(x, y);
        ++taken;
    }
    const auto& books = LevelAttempt::Current().LevelAnalyzeData;
    std::printf("%.0f s: %d killed, %d summoned, %d enemies left\n", static_cast<double>(books.LevelTime),
                books.KillCount, books.SummonCount, LevelAttempt::Current().EnemyCount);
    return SavePng(row, file);
}

} // namespace

int main(int count, char** arguments) {
    if (count < 3) return std::fputs(Usage, stderr), 2;
    const bool wantsOdds = std::strcmp(arguments[1], "--odds") == 0;
    std::vector<int> numbers;
    for (int i = 3; i < count; ++i) numbers.push_back(std::atoi(arguments[i]));
    if (wantsOdds) return PrintOdds(numbers, std::atoi(arguments[2])), 0;
    if (numbers.empty()) numbers.push_back(1);
    return SaveShots(std::atoi(arguments[1]), arguments[2], numbers) ? 0 : 1;
}
