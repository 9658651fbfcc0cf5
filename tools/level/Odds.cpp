/*
 * Measures how simple players fare by playing many games in up to eight forked processes. The game
 * keeps its world and player in global objects, so games side by side need processes of their own.
 * Workers draw game numbers from a counter in shared memory, play them and send each result as raw
 * bytes through one pipe. The parent reads until the last worker has closed its end, collects the
 * processes and prints a table per level.
 */
#include "level/Odds.h"

#include "battle/combat/EntityBattlePowerSystem.h"
#include "battle/render/SpriteSheetRenderSystem.h"
#include "battle/world/LevelAttempt.h"
#include "engine/audio/Audio.h"
#include "engine/ecs/Loop.h"
#include "level/LevelPlay.h"
#include "level/SimplePlayer.h"
#include "levels/LevelSystem.h"
#include "tables/ConfigComponent.h"
#include "tables/levels/ChapterDatabase.h"

#include <algorithm>
#include <array>
#include <atomic>
#include <cstdio>
#include <optional>
#include <set>
#include <string>
#include <sys/mman.h>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>

using namespace Dusktide;

namespace {

// In seconds of game time, which makes 27000 frames. A campaign game still running then counts as
// lost.
constexpr float LongestGame = 15 * 60;
// These continue the stage indexes 0 to 2, so `Stages` is the size of the count arrays.
enum { Lost = 3, Stages }; // after gold, silver, and copper or a plain victory

// Travels through the pipe byte by byte, so it may hold plain values only, no strings or pointers.
// It must also stay small: a pipe keeps writes up to PIPE_BUF whole, so results of several workers
// don't mix.
struct Game {
    int Level, Way, Stage;
    float Seconds; // until the victory, or the end of an endless one; 0 when it was lost
    float Idle;    // from the last defender's end until then
    float Power;   // the player's battle power, as he sees it beside the level's threat
};

// Nothing when the level has no use for this way.
std::optional<Game> Play(LevelPlay& play, int level, int way, unsigned seed) {
    // `Start` reads this while it prepares the player, so it has to be set before.
    LevelPlay::HasTeam = way == SimplePlayer::Team;
    play.Start(level, seed);
    // Lorries are entities of the running level, so this can't be asked before the start.
    if (way == SimplePlayer::Lorries && !SimplePlayer::HasLorry()) return {};
    SimplePlayer player(static_cast<SimplePlayer::Way>(way), seed);
    const bool isEndless = LevelAttempt::Current().Level->LevelType == LevelType::EndLess;
    int idle = 0;
    for (int frame = 0; play.Result() == LevelPlay::Outcome::Running && frame < LongestGame * LevelPlay::FrameRate;
         ++frame) {
        player.Play();
        play.Step(false);
        // Counts frames in a row without enemies; a new one sets it back to 0. If the last 90
        // frames had none, `Idle` becomes 3 seconds.
        idle = LevelAttempt::Current().EnemyCount > 0 ? 0 : idle + 1;
    }
    const auto& books = LevelAttempt::Current().LevelAnalyzeData;
    const bool hasWon = play.Result() == LevelPlay::Outcome::Won;
    // -3, -2 and -1 become 0, 1 and 2. For a won game the index is then capped at 2, so a higher
    // one counts with copper.
    const int best = books.BestStageIndex, stage = best < 0 ? best + 3 : best; // below 0: in hard mode
    return Game{level,
                way,
                hasWon ? std::min(stage, Lost - 1) : Lost,
                hasWon || isEndless ? books.LevelTime : 0,
                static_cast<float>(idle) / LevelPlay::FrameRate,
                EntityBattlePowerSystem::GetPlayerBattlePower()};
}

std::vector<int> BuiltLevels() {
    std::vector<int> levels;
    for (const ChapterConfig& chapter : ConfigComponent::Get<ChapterDatabase>()->ChapterConfigs)
        for (const LevelDataConfig& level : chapter.Levels)
            if (!level.Scene.empty()) levels.push_back(level.Id);
    return levels;
}

// Everything is printed by the parent: what the game logs on its way doesn't matter here. Whoever is free takes the
// next game.
[[noreturn]] void Work(std::vector<int> levels, int games, std::atomic<int>& next, int pipe) {
    std::freopen("/dev/null", "w", stdout);
    std::freopen("/dev/null", "w", stderr);
    Threads::SetCount(1);
    Audio::IsUnwanted = true;
    {
        // The inner block ends the life of `play` before `_exit`, which runs no destructors; that
        // is how its data folder gets removed.
        LevelPlay play({54, 96});
        World::Current().FindSystem<EcsSpriteSheetRender::SpriteSheetRenderSystem>()->Enabled = false;
        if (levels.empty()) levels = BuiltLevels();
        // The way changes fastest, then the seed, then the level. With levels {3, 7}, 10 games and
        // 8 ways there are 160 numbers; 93 is way 5 of game 11, which is level 7 with seed 2. So
        // the ways meet the same seeds and can be compared.
        const int all = static_cast<int>(levels.size()) * games * SimplePlayer::Ways;
        for (int number = next++; number < all; number = next++) {
            const int way = number % SimplePlayer::Ways, game = number / SimplePlayer::Ways;
            const int level = levels[static_cast<size_t>(game / games)];
            const auto played = Play(play, level, way, static_cast<unsigned>(game % games + 1));
            if (played && write(pipe, &*played, sizeof *played) != sizeof *played) _exit(1);
        }
    }
    _exit(0);
}

// Takes a copy because nth_element reorders it. An even count gives the upper of the two middle
// values: 3 for {1, 2, 3, 4}.
float Median(std::vector<float> values) {
    if (values.empty()) return 0;
    std::ranges::nth_element(values, values.begin() + static_cast<long>(values.size() / 2));
    return values[values.size() / 2];
}

// Results arrive in the order in which workers finish; the set sorts the levels and drops repeats.
// The power shown is that of the level's first result to arrive.
void Print(const std::vector<Game>& games) {
    std::set<int> levels;
    for (const Game& game : games) levels.insert(game.Level);
    std::printf("gold/silver/copper/lost of each player; seconds until the victory, and of these without "
                "defenders\nlevel  power");
    for (const char* name : SimplePlayer::Names) std::printf("  %-11s", name);
    std::printf("  all          median  slowest  idle  longest\n");
    for (const int level : levels) {
        std::printf("%5d %6.0f", level, static_cast<double>(std::ranges::find(games, level, &Game::Level)->Power));
        std::vector<float> times, idle;
        std::array<int, Stages> sum{};
        const auto print = [](const std::array<int, Stages>& counts) {
            const std::string text = std::to_string(counts[0]) + "/" + std::to_string(counts[1]) + "/" +
                                     std::to_string(counts[2]) + "/" + std::to_string(counts[3]);
            // All zeros means that no game of this way came in, as for lorries where the level has
            // none.
            std::printf("  %-11s", counts == std::array<int, Stages>{} ? "-" : text.c_str());
        };
        for (int way = 0; way < SimplePlayer::Ways; ++way) {
            std::array<int, Stages> counts{};
            for (const Game& game : games) {
                if (game.Level != level || game.Way != way) continue;
                ++counts[static_cast<size_t>(game.Stage)];
                ++sum[static_cast<size_t>(game.Stage)];
                // A lost game has no time and would pull the median down. Endless games carry
                // their time even when they count as lost, so they go on into the times.
                if (game.Seconds == 0) continue;
                times.push_back(game.Seconds);
                idle.push_back(game.Idle);
            }
            print(counts);
        }
        print(sum);
        if (!times.empty())
            std::printf("  %6.0f  %7.0f  %4.0f  %7.0f", static_cast<double>(Median(times)),
                        static_cast<double>(std::ranges::max(times)), static_cast<double>(Median(idle)),
                        static_cast<double>(std::ranges::max(idle)));
        std::printf("\n");
    }
}

} // namespace

void PrintOdds(const std::vector<int>& levels, int games) {
    // `hardware_concurrency` may return 0 when the number is unknown, hence the lower bound.
    const int workers = std::clamp(static_cast<int>(std::thread::hardware_concurrency()), 1, 8);
    // Must be shared: ordinary memory is copied by a fork, and then each worker would count for
    // itself and play all games.
    void* shared = mmap(nullptr, sizeof(std::atomic<int>), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
    int pipes[2];
    if (shared == MAP_FAILED || pipe(pipes) != 0) return;
    std::atomic<int>& next = *new (shared) std::atomic<int>(0);
    for (int worker = 0; worker < workers; ++worker)
        if (fork() == 0) Work(levels, games, next, pipes[1]);
    // While the parent still held this end, the pipe would never report its end and the loop below
    // would wait forever.
    close(pipes[1]);
    std::vector<Game> played;
    // Reading comes before waiting for the processes: a worker facing a full pipe blocks in its
    // write and could not exit.
    for (Game game; read(pipes[0], &game, sizeof game) == sizeof game;) played.push_back(game);
    for (int status = 0; wait(&status) > 0;)
        if (status != 0) std::fprintf(stderr, "Some games broke off. `level ID FILE.png` may tell why.\n");
    Print(played);
}
