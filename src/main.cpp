/*
 * Starts the game from the command line, in a window or by a script. Both ways claim the data
 * folder first, then make the window and the BattleWorld, and only then load the title scene
 * through StartGame. What fails on the way is thrown and reported in main. The exit code is 0
 * after a normal end, 1 after a failure and 2 for arguments that can't be read.
 */
#include "engine/app/Application.h"
#include "engine/app/Platform.h"
#include "engine/app/Script.h"
#include "engine/app/Window.h"
#include "engine/assets/Assets.h"
#include "engine/assets/Files.h"
#include "engine/audio/Audio.h"
#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "engine/net/Reach.h"
#include "framework/build/BuildConfiguration.h"
#include "framework/localization/LocalizationComponent.h"
#include "game/BattleFrame.h"

#include <SDL.h>
#include <SDL_image.h>

#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <fstream>
#include <iostream>

using namespace Engine;
using KorvaneFramework::Runtime::BuildConfiguration;
using KorvaneFramework::Runtime::Language;
using KorvaneFramework::Runtime::LocalizationComponent;

namespace {

constexpr const char* Usage = R"(usage: ./run [OPTION…]
  --script FILE    plays without a display, by the commands in FILE, or by those typed in when FILE is -
  --size WxH       pixels of the window
  --language NAME  of the device: English or ChineseSimplified; in any other the game begins in English
  --seed N         of everything that is left to chance
  --data DIR       where the player's files are; a script has a fresh folder unless told
  --time WHEN      when the game begins: 2036-12-31 or "2036-12-31 23:59"; or unknown, as if no time server answered
  --server URL     the logic server, in place of the build's own
  --build test     as a test build, with the console that leads to any point of the game
)";

struct Options {
    std::string Script, Server;
    Int2 Size;
    std::optional<SystemLanguage> Language;
    std::optional<uint32_t> Seed;
    std::filesystem::path Data;
    bool IsTest = false;

    bool Read(const std::string& name, const std::string& value) {
        // Catches a character too many: 540x960 fills two fields and passes, 540x960p fills three
        // and is refused. The seed is read in the same way.
        char end = 0;
        unsigned number = 0;
        if (name == "--script")
            Script = value;
        else if (name == "--data")
            Data = value;
        else if (name == "--time")
            return Engine::Script::SetTime(value);
        else if (name == "--server")
            Server = value;
        else if (name == "--build")
            return IsTest = value == "test";
        else if (name == "--language")
            return (Language = ParseEnum<SystemLanguage>(value)).has_value();
        else if (name == "--size")
            return std::sscanf(value.c_str(), "%dx%d%c", &Size.X, &Size.Y, &end) == 2 && Size.X > 0 && Size.Y > 0;
        else if (name == "--seed") {
            if (std::sscanf(value.c_str(), "%u%c", &number, &end) != 1) return false;
            Seed = number;
        } else
            return false;
        return !value.empty();
    }
};

// Two games would undo each other's purchases.
void OpenDataFolder(const Options& options) {
    if (!options.Data.empty()) Files::SetDataFolder(options.Data);
    if (Files::ClaimDataFolder()) return;
    // Loads its own dictionaries, just for this message. English is always in it, after the
    // Chinese when that is the language of the device.
    LocalizationComponent words; // the game's own has not begun
    const auto in = [&words](Language language) {
        words.SetLanguage(language);
        words.LoadLanguageDictionary();
        return words.GetScriptString("[Main.IsOpenAlready]");
    };
    const bool isChinese = LocalizationComponent::SystemLanguage() == Language::ChineseSimplified;
    const std::string chinese = isChinese ? in(Language::ChineseSimplified) + "\n" : "";
    throw std::runtime_error(chinese + in(Language::English)); // the box of some desktops has no Chinese letters
}

void StartGame(const Options& options, uint32_t seed) {
    Random::Shared() = Random(options.Seed.value_or(seed));
    // The world's seed is drawn from the shared generator, so one number settles both. This and
    // the language come before the scene, which may need them while it loads.
    World::Current().Seed(Random::Shared().Next());
    if (options.Language) Platform::SetLanguage(*options.Language);
    Assets::LoadScene("Scene/Title.scene");
}

void ShowIcon() {
    SDL_Surface* icon = IMG_Load((Files::AuthoredFolder().parent_path() / "tools/web/page/icon.svg").c_str());
    if (icon) SDL_SetWindowIcon(SDL_GL_GetCurrentWindow(), icon);
    SDL_FreeSurface(icon);
}

// Closing the terminal that the game was started from closes it like any other end, which saves the progress.
void EndWithTerminal() {
    std::signal(SIGPIPE, [](int) {}); // whoever reads the log may go first
    // signal returns the former handler. If that was SIG_IGN, ignoring is put back, so the game
    // outlives its terminal. Otherwise SIGHUP becomes SIGTERM, which SDL by default turns into a
    // quit event.
    if (std::signal(SIGHUP, [](int) { std::raise(SIGTERM); }) == SIG_IGN) std::signal(SIGHUP, SIG_IGN); // by nohup
}

int PlayInWindow(const Options& options) {
    OpenDataFolder(options);
    Reach::OnlyThisMachine = false;
    // Made after the folder is claimed, so a second game fails before it opens a window. ShowIcon
    // needs it as the current one, and battle, declared later, is destroyed before it.
    Window window(Window::Kind::OnDesktop, options.Size);
    EndWithTerminal();
    ShowIcon();
    Audio::Open();
    // SDL_OpenURL returns 0 on success, so this yields true when the link was opened.
    Platform::LinkOpener = [](const std::string& address) { return SDL_OpenURL(address.c_str()) == 0; };
    const Dusktide::BattleWorld battle;
    StartGame(options, static_cast<uint32_t>(Time::UtcTicks()));
    window.Play();
    Application::Close();
    Audio::Close();
    return 0;
}

int PlayScript(Options options) {
    std::ifstream file;
    if (options.Script != "-") {
        file.open(options.Script);
        if (!file) throw std::runtime_error("there is no script " + options.Script);
    }
    std::string fresh = (std::filesystem::temp_directory_path() / "dusktide-XXXXXX").string();
    if (options.Data.empty()) {
        // mkdtemp writes the real name over the six X in fresh itself, and returns null when it
        // fails.
        if (!mkdtemp(fresh.data())) throw std::runtime_error("no folder can be made for the player's files");
        options.Data = fresh;
    }
    OpenDataFolder(options);
    // Size, language and the seed of 1 below are fixed unless told, so that a script doesn't
    // depend on the device or the hour.
    if (options.Size == Int2{}) options.Size = {540, 960};
    if (!options.Language) options.Language = SystemLanguage::English;

    const Window window(Window::Kind::Hidden, options.Size);
    if (!Time::IsScripted()) Time::StartScriptClock();
    const Dusktide::BattleWorld battle;
    StartGame(options, 1);
    // With - as the script no file was opened, and the commands come from the standard input.
    const bool done = Script(file.is_open() ? file : std::cin, options.Script).Run();
    Application::Close();
    // Removes only the folder made above. When --data was given, fresh still ends in its X pattern
    // and so differs from the player's folder, which stays.
    if (options.Data == fresh) std::filesystem::remove_all(fresh);
    return done ? 0 : 1;
}

} // namespace

int main(int count, char** arguments) {
    Options options;
    // Arguments come in pairs of name and value. A last name without a value fails the first test
    // and leads to the usage, as does a lone --help.
    for (int i = 1; i < count; i += 2) {
        if (i + 1 < count && options.Read(arguments[i], arguments[i + 1])) continue;
        std::cerr << Usage << "\nA script has " << Script::Help;
        return 2;
    }
    try {
        BuildConfiguration build = BuildConfiguration::Instance();
        // The option can turn the test build on but never off. The changed copy has to be set
        // before either way of playing starts.
        build.BuildForTest |= options.IsTest;
        if (!options.Server.empty()) build.LogicDomain = options.Server;
        BuildConfiguration::SetInstance(build);
        const int code = options.Script.empty() ? PlayInWindow(options) : PlayScript(options);
        // _Exit runs no destructors of static objects and need not write out buffers, so the C
        // streams are flushed by hand.
        std::fflush(nullptr);
        std::_Exit(code); // what is still loading on other threads needs what an ordinary end would take away first
    } catch (const std::exception& failure) {
        std::cerr << "The game can't start: " << failure.what() << "\n";
        // A script may run where there is no display, so its failure is only written to the
        // terminal.
        if (!options.Script.empty()) return 1;
        // Whoever started it by an icon sees no terminal.
        if (SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_ERROR, "Dusktide", failure.what(), nullptr) != 0)
            std::cerr << "Without a display it plays by a script: ./run --script FILE\n";
        return 1;
    }
}
