/*
 * Plays levels by itself and puts down what comes of them, as pictures, sound or lines of text.
 * Run takes the leading options off the arguments, then hands the rest to the mode that they name;
 * where none is named, the ending of the file decides between sound and pictures. Those two drive
 * a LevelPlay with a SimplePlayer, one frame after another, while journeys, odds, bosses and
 * fields do their work behind calls that get their arguments from here. What the battle has
 * counted is read from the shared LevelAttempt, so only after the play has started.
 */
#include "battle/world/LevelAttempt.h"
#include "engine/app/Platform.h"
#include "engine/assets/Assets.h"
#include "engine/assets/Files.h"
#include "engine/assets/Template.h"
#include "engine/audio/Audio.h"
#include "engine/draw/Picture.h"
#include "engine/reflect/Enum.h"
#include "level/BossWatch.h"
#include "level/Curve.h"
#include "level/Field.h"
#include "level/Journey.h"
#include "level/LevelPlay.h"
#include "level/Odds.h"
#include "level/SimplePlayer.h"
#include "levels/LevelSystem.h"
#include "levels/touch/SpawnQuad.h"
#include "tables/levels/LevelDataConfig.h"

#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <malloc.h>
#include <string>

using namespace Dusktide;

namespace {

constexpr const char* Usage = R"(usage: level [--hard] [--size WxH] ID FILE.png [SECOND…]
           Plays a level as one who saves energy and then strikes, and shows it at these seconds, three in a row;
           more follow in FILE-2.png. Whoever plays is as strong as the campaign expects there.
       level [--hard] ID FILE.wav [SECONDS]
           Plays it the same way to its end, or so long, and writes down what is heard.
       level [--hard] [--as ID] --odds GAMES [ID…]
           Plays these levels, or all, so many times in several simple ways; tells how often each way wins, how long it
           takes, and how much of that after the last defender's death.
           --as ID, behind --hard, lets any of these play with the strength that the campaign expects at that level.
       level --journey DIR [--from ID] [--size WxH] [--language NAME] [--pictures DIR] [--battles won] [--slow FRAMES] ID
           Plays as somebody who only touches the screen, until the evening before this level, and tells what he owns
           before each one. The player in DIR goes on from where he was; an empty one begins anew, or before another level.
           With --battles won all are won at once, and the evenings between them remain. With --slow loads take up to so
           many frames, as on a slow phone.
       level --boss ID FILE.png [SECOND…] [SECOND:ORDER…]
           Follows the boss of this level, shows him at these seconds in a row, and tells when he makes up his mind. An
           order is a UNIT as below, beside him (0,0 is where he stands), or one of
               hp=0.3   he has so much of his health left
               break    the first thing that he keeps around him and that can be broken breaks
               view=8   the camera shows so much; look=0,4 beside him
               level --boss 1002 a.png 5 20 '3:8*brute@0,-3' 15:hp=0.3
       level --field FILE.png [SECOND…] [PLACE.scene] UNIT…
           Puts units on an open field, or into a level's place with those who are there, and shows them and their
           health at these seconds: the horde below, defenders above.
           A UNIT is [COUNT*]NAME[+SPECIALITY[{VALUES}]]…[@X,Y]. Its name is that of its picture, the English one, or
           its id, as in 3*77; buffs and the logic of other units make it special. The middle of the field is 0,0.
           A skill of the player says where he taps, 1.5 seconds after the start and later: 'DinnerBell@0,-3'.
           alert=2 is the place's DefaultAlertValue: 0 waits for the first bite, 2 attacks at once, 0.5 unless told.
               level --field a.png 1 3 6 Thornbush@0,0 '8*policeman+SlowDown{"Time":3,"FixValue":{"Ratio":0.5}}'
)";

// Prints nothing when the curve has no entry for this level or its scene yields no template. The
// entry found may bear the id of another level, hence the comparison at the end.
void PrintCrowd(LevelPlay& play) {
    const LevelDataConfig& level = *LevelAttempt::Current().Level;
    const Expected* expected = FindExpected(level.Id);
    // The template can only be counted once the scene has left Loading, so the play is stepped
    // until then. That state also ends when a load fails, which is why tree is checked afterwards.
    const AssetHandle scene = Assets::Load(level.Scene);
    while (scene.State() == LoadState::Loading) play.Step(false);
    const auto tree = scene.Get<Template>();
    if (!expected || !tree) return;
    std::printf("Defenders worth %.0f policemen; the curve expects %d%s.\n",
                static_cast<double>(CountCrowd(tree->Prototype())), expected->Crowd,
                expected->Level == level.Id ? "" : " of the level that comes next");
}

bool SaveShots(int level, const char* file, const std::vector<float>& seconds, Int2 pixels) {
    LevelPlay play(pixels);
    play.Start(level, 1);
    PrintCrowd(play);
    SimplePlayer player(SimplePlayer::SaveThenPour, 1);
    const std::vector<Picture> shots = play.Shoot(seconds, [&] {
        player.Play();
        // A last tap equal to Float2() counts as no tap yet, and the camera stays where it is.
        // After that it goes to wherever the player tapped last, so the pictures show the place of
        // the action.
        if (player.LastTap() != Float2())
            SpawnQuad::Instance().CameraTarget->SetWorldPosition({player.LastTap().X, player.LastTap().Y, 0});
    });
    const auto& books = LevelAttempt::Current().LevelAnalyzeData;
    std::printf("%.0f s: %d killed, %d summoned, %d enemies left\n", static_cast<double>(books.LevelTime),
                books.KillCount, books.SummonCount, LevelAttempt::Current().EnemyCount);
    return LevelPlay::SaveRows(shots, file);
}

// Until the battle is over and its last words have faded, or for so many seconds.
bool SaveSound(int level, const char* file, float most) {
    // No picture is kept here, so a tiny screen will do. Recording begins before the level does,
    // or its first sounds would be missing.
    LevelPlay play({54, 96});
    Audio::Record();
    play.Start(level, 1);
    SimplePlayer player(SimplePlayer::SaveThenPour, 1);
    constexpr int farewell = 5 * LevelPlay::FrameRate;
    const int longest = static_cast<int>(most * LevelPlay::FrameRate);
    // Two limits end this loop: frame counts all frames, over only those after the outcome. A
    // battle decided at 42 seconds is heard until about 47, unless the longest time is up before.
    // The player stops acting as soon as there is an outcome.
    for (int frame = 0, over = 0; frame < longest && over < farewell; ++frame) {
        const bool isRunning = play.Result() == LevelPlay::Outcome::Running;
        if (isRunning) player.Play();
        over += !isRunning;
        play.Step(false);
    }
    return Files::WriteSafely(file, Audio::Recorded());
}

// Gets the arguments from DIR on: the folder first, the level last, and pairs of option and value
// between them.
int PlayJourney(int count, char** arguments) {
    std::string player = arguments[0], pictures;
    Int2 pixels;
    int from = -1;
    bool winsAtOnce = false;
    SystemLanguage language = SystemLanguage::English;
    // The condition keeps the level out of the pairs: for DIR --from 3 7, count is 4, so i = 1
    // reads --from with 3, and i = 3 ends the loop. An option not named here is taken for --size,
    // and its value must read like 540x960.
    for (int i = 1; i + 1 < count; i += 2)
        if (std::strcmp(arguments[i], "--pictures") == 0)
            pictures = arguments[i + 1];
        else if (std::strcmp(arguments[i], "--from") == 0)
            from = std::atoi(arguments[i + 1]);
        else if (std::strcmp(arguments[i], "--battles") == 0)
            winsAtOnce = std::strcmp(arguments[i + 1], "won") == 0;
        else if (std::strcmp(arguments[i], "--slow") == 0)
            Assets::MostDelay = std::atoi(arguments[i + 1]);
        else if (std::strcmp(arguments[i], "--language") == 0)
            language = ParseEnum<SystemLanguage>(arguments[i + 1]).value_or(language);
        else if (std::sscanf(arguments[i + 1], "%dx%d", &pixels.X, &pixels.Y) != 2)
            return std::fputs(Usage, stderr), 2;
    if (pixels == Int2{}) pixels = pictures.empty() ? Int2{54, 96} : Int2{540, 960};
    Journey journey(player, pixels, pictures);
    journey.WinsAtOnce = winsAtOnce;
    Platform::SetLanguage(language);
    // -1 means that --from wasn't given; level 0 would count as given.
    if (from >= 0) journey.StartBefore(from);
    journey.PlayUntil(std::atoi(arguments[count - 1]));
    return 0;
}

// Options are tried in the order --hard, --as, --size. Each one found moves arguments on and
// shortens count, so that arguments[1] is again the next word to read; given in another order, one
// would be left standing and taken for a mode or a level. The result is the exit code: 2 after the
// usage, 1 when a mode reports failure.
int Run(int count, char** arguments) {
    if (count > 1 && std::strcmp(arguments[1], "--hard") == 0) {
        LevelPlay::Difficulty = Difficulty::Hard;
        ++arguments;
        --count;
    }
    if (count > 2 && std::strcmp(arguments[1], "--as") == 0) {
        LevelPlay::StrengthOf = std::atoi(arguments[2]);
        arguments += 2;
        count -= 2;
    }
    // Only the boss and the plain pictures use this size. A journey reads its own from its pairs.
    Int2 pixels{540, 960};
    if (count > 2 && std::strcmp(arguments[1], "--size") == 0) {
        if (std::sscanf(arguments[2], "%dx%d", &pixels.X, &pixels.Y) != 2) return std::fputs(Usage, stderr), 2;
        arguments += 2;
        count -= 2;
    }
    if (count < 3) return std::fputs(Usage, stderr), 2;
    if (std::strcmp(arguments[1], "--journey") == 0) return PlayJourney(count - 2, arguments + 2);
    if (std::strcmp(arguments[1], "--boss") == 0 && count > 3)
        return WatchBoss(std::atoi(arguments[2]), arguments[3], {arguments + 4, arguments + count}, pixels) ? 0 : 1;
    const bool wantsOdds = std::strcmp(arguments[1], "--odds") == 0;
    std::vector<float> numbers;
    std::vector<std::string> units;
    // Whatever has only digits and dots is a number: 12 and 0.5 are, while 3*77, Thornbush@0,0 and
    // a .scene go to the units. A unit given by its bare id would thus be taken for a second.
    for (int i = 3; i < count; ++i)
        if (const std::string text = arguments[i]; text.find_first_not_of("0123456789.") == text.npos)
            numbers.push_back(static_cast<float>(std::atof(arguments[i])));
        else
            units.push_back(text);
    // Here the numbers are level ids. They have passed through float, which holds whole numbers
    // exactly up to 16777216.
    if (wantsOdds) return PrintOdds({numbers.begin(), numbers.end()}, std::atoi(arguments[2])), 0;
    if (std::string_view(arguments[2]).ends_with(".wav"))
        return SaveSound(std::atoi(arguments[1]), arguments[2], numbers.empty() ? 600 : numbers[0]) ? 0 : 1;
    // This must come after the sound, where an empty list means up to 600 seconds; filled in
    // earlier, it would cut each recording to one second.
    if (numbers.empty()) numbers.push_back(1);
    if (std::strcmp(arguments[1], "--field") == 0) return SaveField(arguments[2], numbers, units) ? 0 : 1;
    return SaveShots(std::atoi(arguments[1]), arguments[2], numbers, pixels) ? 0 : 1;
}

} // namespace

// From 1 MiB on, glibc gives each block a mapping of its own, which goes back to the system when
// freed. Setting the threshold also stops glibc from raising it by itself as such blocks are
// freed.
int main(int count, char** arguments) {
    // Without a graphics card textures lie in the heap, and would leave it full of holes in the course of many battles.
    mallopt(M_MMAP_THRESHOLD, 1 << 20);
    try {
        return Run(count, arguments);
    } catch (const std::exception& failure) {
        return std::fprintf(stderr, "%s\n", failure.what()), 1;
    }
}
