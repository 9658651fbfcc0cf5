#include "level/Odds.h"

#include "battle/world/LevelAttempt.h"
#include "engine/ecs/Loop.h"
#include "level/LevelPlay.h"
#include "level/SimplePlayer.h"
#include "levels/LevelSystem.h"
#include "tables/ConfigComponent.h"
#include "tables/levels/ChapterDatabase.h"

#include <algorithm>
#include <array>
#include <cstdio>
#include <set>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>

using namespace Dusktide;

namespace {

constexpr float LongestGame = 15 * 60;
constexpr int Stages = 5; // gold, silver, copper, none, lost

struct Game {
    int Level, Way, Stage;
    float Seconds, Idle; // Idle: from the last defender's end until the victory
};

Game Play(LevelPlay& play, int level, int way, unsigned seed) {
    play.Start(level, seed);
    SimplePlayer player(static_cast<SimplePlayer::Way>(way), seed);
    int idle = 0;
    for (int frame = 0; play.Result() == LevelPlay::Outcome::Running && frame < LongestGame * LevelPlay::FrameRate;
         ++frame) {
        player.Play();
        play.Step(false);
        idle = LevelAttempt::Current().EnemyCount > 0 ? 0 : idle + 1;
    }
    const auto& books = LevelAttempt::Current().LevelAnalyzeData;
    const bool hasWon = play.Result() == LevelPlay::Outcome::Won;
    const int best = books.BestStageIndex, stage = best < 0 ? best + 3 : best; // below 0: in hard mode
    return {level, way, hasWon ? std::min(stage, 3) : 4, books.LevelTime,
            static_cast<float>(idle) / LevelPlay::FrameRate};
}

std::vector<int> BuiltLevels() {
    std::vector<int> levels;
    for (const ChapterConfig& chapter : ConfigComponent::Get<ChapterDatabase>()->ChapterConfigs)
        for (const LevelDataConfig& level : chapter.Levels)
            if (!level.Scene.empty()) levels.push_back(level.Id);
    return levels;
}

// Everything is printed by the parent: what the game logs on its way doesn't matter here.
[[noreturn]] void Work(std::vector<int> levels, int games, int worker, int workers, int pipe) {
    std::freopen("/dev/null", "w", stdout);
    std::freopen("/dev/null", "w", stderr);
    Threads::SetCount(1);
    {
        LevelPlay play({54, 96});
        if (levels.empty()) levels = BuiltLevels();
        int number = 0;
        for (const int level : levels)
            for (int game = 0; game < games; ++game)
                for (int way = 0; way < SimplePlayer::Ways; ++way) {
                    if (number++ % workers != worker) continue;
                    const Game played = Play(play, level, way, static_cast<unsigned>(game + 1));
                    if (write(pipe, &played, sizeof played) != sizeof played) _exit(1);
                }
    }
    _exit(0);
}

float Median(std::vector<float> values) {
    if (values.empty()) return 0;
    std::ranges::nth_element(values, values.begin() + static_cast<long>(values.size() / 2));
    return values[values.size() / 2];
}

void Print(const std::vector<Game>& games) {
    std::set<int> levels;
    for (const Game& game : games) levels.insert(game.Level);
    std::printf("level  strategy          gold silver copper  none  lost   won after (median, fastest, slowest),"
                " of that without defenders (median, longest)\n");
    for (const int level : levels)
        for (int way = 0; way < SimplePlayer::Ways; ++way) {
            std::array<int, Stages> counts{};
            std::vector<float> times, idle;
            for (const Game& game : games) {
                if (game.Level != level || game.Way != way) continue;
                ++counts[static_cast<size_t>(game.Stage)];
                if (game.Stage == 4) continue;
                times.push_back(game.Seconds);
                idle.push_back(game.Idle);
            }
            std::printf("%5d  %-16s %5d %6d %6d %5d %5d", level, SimplePlayer::Names[way], counts[0], counts[1],
                        counts[2], counts[3], counts[4]);
            if (!times.empty())
                std::printf("   %4.0f s %4.0f s %4.0f s  %4.0f s %4.0f s", static_cast<double>(Median(times)),
                            static_cast<double>(std::ranges::min(times)), static_cast<double>(std::ranges::max(times)),
                            static_cast<double>(Median(idle)), static_cast<double>(std::ranges::max(idle)));
            std::printf("\n");
        }
}

} // namespace

void PrintOdds(const std::vector<int>& levels, int games) {
    const int workers = std::clamp(static_cast<int>(std::thread::hardware_concurrency()), 1, 8);
    int pipes[2];
    if (pipe(pipes) != 0) return;
    for (int worker = 0; worker < workers; ++worker)
        if (fork() == 0) Work(levels, games, worker, workers, pipes[1]);
    close(pipes[1]);
    std::vector<Game> played;
    for (Game game; read(pipes[0], &game, sizeof game) == sizeof game;) played.push_back(game);
    for (int status = 0; wait(&status) > 0;)
        if (status != 0) std::fprintf(stderr, "Some games broke off. `level ID FILE.png` may tell why.\n");
    Print(played);
}
