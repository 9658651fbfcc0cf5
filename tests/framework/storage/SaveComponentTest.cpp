/*
 * Saves, damages and reloads files in a folder of their own to check what becomes of a player's
 * progress. BinarySave writes a header and a compressed object graph and keeps the save before as
 * .bak. BinaryLoad tells by its state whether it read the file, restored the backup or found
 * nothing usable, and the next save sets an unreadable file aside. Write() forges files behind the
 * component's back, and Restart() gives a component that has loaded nothing yet.
 */
#include "framework/storage/SaveComponent.h"

#include "engine/assets/Files.h"
#include "engine/core/Random.h"
#include "engine/reflect/Reflect.h"
#include "engine/scene/Frames.h"
#include "framework/LogLines.h"
#include "framework/storage/GZipUtil.h"

#include <csignal>
#include <cstdlib>
#include <fstream>
#include <gtest/gtest.h>
#include <random>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

namespace fs = std::filesystem;
using Engine::Files::Read;

namespace KorvaneFramework::Runtime {

// Because each page holds the day, a single differing value gives away a mixture of two saves.
// Others nests the type in itself, so the graph has pointers to follow.
struct Diary {
    int Day = 0;
    std::vector<int> Pages; // all hold the day
    std::vector<std::unique_ptr<Diary>> Others;
    std::map<std::string, double> Money;
};
REFLECT(Diary, Day, Pages, Others, Money)

struct Note {
    std::string Text;
};
REFLECT(Note, Text)

Diary On(int day) {
    Diary diary{day, std::vector<int>(300, day)};
    diary.Money["gold"] = day;
    diary.Others.push_back(std::make_unique<Diary>());
    return diary;
}

class Saves : public testing::Test {
protected:
    // The data folder is switched before Restart() creates the component, so that no test touches
    // the real saves.
    Saves() {
        fs::remove_all(Folder);
        Engine::Files::SetDataFolder(Folder);
        Restart();
    }
    // Two tests turn logging off for the whole process, so it is turned on again here.
    ~Saves() override {
        Engine::EngineLog::SetEnabled(true);
        Engine::Files::SetDataFolder(Before);
        fs::remove_all(Folder);
    }

    // Acts like a new start of the program: the files stay, but what the old component remembered
    // is gone. In the constructor's call there is no old one, as Save is still null.
    void Restart() {
        if (Save) Save->Owner().Destroy();
        Engine::SceneLoop::EndOfFrame();
        Save = &Scene.Top.AddChild("Services").Add<SaveComponent>();
    }
    void Write(const std::string& name, const std::string& bytes) {
        fs::create_directories(Folder / "Save");
        std::ofstream(Folder / "Save" / name, std::ios::binary) << bytes;
    }
    std::string Bytes(const std::string& name) { return Read(Folder / "Save" / name).value_or("none"); }
    // Returns -1 when there is no diary, and checks the state on the way.
    int Day(SaveState expected = SaveState::Loaded) {
        const auto diary = Save->BinaryLoad<Diary>("Ann");
        EXPECT_EQ(diary.State, expected);
        return diary ? diary->Day : -1;
    }
    // Sorted, because a directory iterator promises no order and the tests pick names by index.
    std::vector<std::string> Names() {
        std::vector<std::string> names;
        for (const auto& entry : fs::directory_iterator(Folder / "Save")) names.push_back(entry.path().filename());
        std::sort(names.begin(), names.end());
        return names;
    }

    // Read while the members are set up, before the constructor's body changes the folder.
    const fs::path Before = Engine::Files::DataFolder();
    // In memory, where saves are fast enough to be killed between any two steps.
    const fs::path Folder = fs::path(fs::exists("/dev/shm") ? "/dev/shm" : testing::TempDir()) /
                            ("dusktide_saves_" + std::to_string(getpid()));
    Engine::TestScene Scene;
    SaveComponent* Save = nullptr;
};

TEST_F(Saves, LoadWhatWasSavedWithoutAWord) {
    EXPECT_EQ(Save->DirPath(), (Folder / "Save/").string());
    const Engine::LogLines missing;
    EXPECT_EQ(Day(SaveState::Missing), -1);
    EXPECT_TRUE(missing.empty());

    EXPECT_TRUE(Save->BinarySave("Ann", On(1)));
    const Engine::LogLines loading;
    const auto neverCalled = [](Diary&, int) { ADD_FAILURE(); };
    EXPECT_EQ(Save->BinaryLoad<Diary>("Ann", neverCalled)->Pages, std::vector<int>(300, 1));
    EXPECT_TRUE(loading.empty());

    const std::string bytes = Bytes("Ann");
    // The header is four bytes of signature, main version 1 and subversion 22 (0x16), with the low
    // byte first. The body's length follows at byte 12, so it equals the file's size less 16. The
    // string needs its explicit length because of the zeros inside.
    EXPECT_EQ(bytes.substr(0, 12), std::string("\x0F\x56\x30\x2C\1\0\0\0\x16\0\0\0", 12));
    EXPECT_EQ(static_cast<unsigned char>(bytes[12]) + 256u * static_cast<unsigned char>(bytes[13]), bytes.size() - 16);
    EXPECT_EQ(fs::status(Folder / "Save/Ann").permissions(), fs::perms::owner_read | fs::perms::owner_write);
}

TEST_F(Saves, OlderVersionsAreBroughtUpToDate) {
    Save->BinarySave("Ann", On(1));
    std::string bytes = Bytes("Ann");
    // Byte 8 is the low byte of the subversion. The update is handed this 17, and 1 + 17 makes day
    // 18.
    bytes[8] = 17;
    Write("Ann", bytes);
    const Engine::LogLines log;
    const auto diary = Save->BinaryLoad<Diary>("Ann", [](Diary& old, int subVersion) { old.Day += subVersion; });
    EXPECT_EQ(diary->Day, 18);
    EXPECT_EQ(log, std::vector<std::string>{"本地存档需要更新"});

    // Ann has been saved only once, so there is no backup to step in when the update throws.
    const auto fails = [](Diary&, int) { throw std::runtime_error("no such level"); };
    EXPECT_EQ(Save->BinaryLoad<Diary>("Ann", fails).State, SaveState::Unusable);
}

TEST_F(Saves, HeadersAndBodiesMayDiffer) {
    Save->BinarySave("Ann", On(1));
    const std::string good = Bytes("Ann");
    const auto with = [&](std::size_t at, char byte) {
        std::string bytes = good;
        bytes[at] = byte;
        return bytes;
    };
    const std::string graph = SaveFile::Unpack(good).Graph;
    // Puts the graph behind the header as it is, with its own length, because a body may also come
    // uncompressed.
    std::string plain = good.substr(0, 12);
    for (int i = 0; i < 4; ++i) plain += static_cast<char>(graph.size() >> 8 * i);
    // The main version starts at byte 4, the subversion at 8 and the length at 12. So -128 at 11
    // makes the subversion negative, -1 at 15 does the same to the length, and 1 at 14 adds 65536
    // to it. The ninth byte from the end is the last one before gzip's 8-byte trailer.
    const struct {
        const char* Name;
        std::string Bytes;
        bool Loads;
    } cases[] = {
        {"another signature", with(0, 1), true},
        {"a newer main version", with(4, 2), true},
        {"an older main version", with(4, 0), false},
        {"a version that never was", with(11, -128), false},
        {"a negative length", with(15, -1), false},
        {"a length beyond the end", with(14, 1), false},
        {"not compressed", plain + graph, true},
        {"bytes behind the body", good + "more", true},
        {"a cut-off body", good.substr(0, good.size() - 1), false},
        {"a changed body", with(good.size() - 9, 7), false},
        {"nothing", "", false},
    };
    for (const auto& [name, bytes, loads] : cases) {
        Write("Ann", bytes);
        EXPECT_EQ(Day(loads ? SaveState::Loaded : SaveState::Unusable), loads ? 1 : -1) << name;
    }
}

TEST_F(Saves, WhatCantBeReadIsReplacedByTheSaveBeforeAndKept) {
    Save->BinarySave("Ann", On(1));
    Save->BinarySave("Ann", On(2));
    // Ann held day 2 and Ann.bak holds day 1. The next save must move the damaged file aside and
    // not over the backup, or the last good day would be lost.
    Write("Ann", "damaged");
    EXPECT_EQ(Day(SaveState::Restored), 1);
    EXPECT_TRUE(Save->BinarySave("Ann", On(3)));
    EXPECT_EQ(Day(), 3);
    EXPECT_EQ(SaveFile::Unpack(Bytes("Ann.bak")).Graph, Engine::WriteGraph(On(1))) << "not the damaged one";
    ASSERT_EQ(Names().size(), 3u);
    EXPECT_TRUE(Names()[1].starts_with("Ann.bad-"));
    EXPECT_EQ(Bytes(Names()[1]), "damaged");

    // Also by those who save without having loaded.
    Write("Ann", "damaged again");
    Restart();
    EXPECT_TRUE(Save->BinarySave("Ann", On(4)));
    EXPECT_EQ(Names().size(), 4u);

    // And another program's file of this name.
    Save->BinarySave("Ann", Note{"Hello"});
    Restart();
    EXPECT_EQ(Day(SaveState::Restored), 4);
    Save->BinarySave("Ann", On(5));
    EXPECT_EQ(Names().size(), 5u);
}

TEST_F(Saves, BothFilesAreKeptWhenNeitherCanBeRead) {
    Write("Ann", "damaged");
    Write("Ann.bak", "damaged before");
    EXPECT_EQ(Day(SaveState::Unusable), -1);
    // Several saves in a row, since the first ones would push both damaged files out if they
    // weren't set aside.
    for (const int day : {1, 2, 3}) EXPECT_TRUE(Save->BinarySave("Ann", On(day)));
    ASSERT_EQ(Names().size(), 4u);
    EXPECT_EQ(Bytes(Names()[1]), "damaged");
    EXPECT_EQ(Bytes(Names()[3]), "damaged before");
    EXPECT_EQ(Day(), 3);
}

TEST_F(Saves, NamesStayInTheFolder) {
    for (const char* name : {"", "/etc/passwd", "..", "../Settings.json", "a/../../b", "a/", "."}) {
        EXPECT_FALSE(Save->BinarySave(name, On(1))) << name;
        EXPECT_EQ(Save->BinaryLoad<Diary>(name).State, SaveState::Unusable) << name;
    }
    // C's file functions stop at a zero byte and would write to "a". The name below is allowed, as
    // its two dots are only a part of a longer name.
    EXPECT_FALSE(Save->BinarySave(std::string("a\0b", 3), On(1)));
    EXPECT_TRUE(Save->BinarySave("slots/a..b", On(1)));
    // This is where "a/../../b" leads from the Save folder.
    EXPECT_FALSE(fs::exists(Folder / "b"));
}

TEST_F(Saves, AFullDiskLeavesTheOldSave) {
    Save->BinarySave("Ann", On(1));
    // Writing past the limit raises SIGXFSZ, which would end the process. When it is ignored, the
    // write merely fails. Only the soft limit is lowered, because a lowered hard limit can't be
    // raised again without privileges.
    std::signal(SIGXFSZ, SIG_IGN);
    const rlimit full{100, RLIM_INFINITY};
    setrlimit(RLIMIT_FSIZE, &full);
    const bool saved = Save->BinarySave("Ann", On(2));
    // Lifted before the first EXPECT, whose output may go to a file as well.
    const rlimit free{RLIM_INFINITY, RLIM_INFINITY};
    setrlimit(RLIMIT_FSIZE, &free);
    EXPECT_FALSE(saved);
    EXPECT_EQ(Day(), 1);
    EXPECT_TRUE(Save->BinarySave("Ann", On(3)));
    EXPECT_EQ(Day(), 3);
}

TEST_F(Saves, MayBeEncipheredTexts) {
    Save->Key = "0123456789abcdef";
    EXPECT_FALSE(Save->JsonLoad<Note>("Note"));
    Save->JsonSave("Note", Note{"Hello"});
    EXPECT_EQ(Save->JsonLoad<Note>("Note")->Text, "Hello");
    EXPECT_EQ(Bytes("Note.json").find("Hello"), std::string::npos);
    Save->Key = "short";
    EXPECT_THROW(Save->JsonSave("Note", Note{}), std::invalid_argument);
}

TEST_F(Saves, HappenByThemselvesWhenAsked) {
    int saved = 0;
    // 9.9 s is too short an interval to be accepted, so nothing is saved even after 11 s of 32
    // frames each. With 10 s, frame 320 is still too early and frame 321 saves.
    Save->EnableAutoSave([&] { ++saved; }, 9.9f);
    Engine::RunFrames(32 * 11);
    EXPECT_EQ(saved, 0);
    Save->EnableAutoSave([&] { ++saved; }, 10);
    Engine::RunFrames(32 * 10);
    EXPECT_EQ(saved, 0);
    Engine::RunFrames(1);
    EXPECT_EQ(saved, 1);
}

TEST_F(Saves, SurviveAKillAtAnyMoment) {
    Engine::EngineLog::SetEnabled(false);
    Engine::Random random(std::random_device{}());
    Save->BinarySave("Ann", On(1));
    int day = 1;
    for (int kills = 0; kills < 200; ++kills) {
        int saved[2]; // a byte for each
        ASSERT_EQ(pipe(saved), 0);
        const pid_t child = fork();
        // The child saves day after day and reports each finished save with one byte. It leaves by
        // _exit, which skips the destructors that would remove the folder under the parent.
        if (child == 0)
            for (int next = day + 1;; ++next)
                if (!Save->BinarySave("Ann", On(next)) || write(saved[1], "!", 1) != 1) _exit(1);
        // With this end closed too, the last read returns once the child is dead, where it would
        // otherwise block.
        close(saved[1]);
        std::string bytes(65536, '\0');
        // Waits for the first finished save, so that the kill falls into a later one.
        ssize_t count = read(saved[0], bytes.data(), 1);
        usleep(random.Next() % 2000);
        kill(child, SIGKILL);
        waitpid(child, nullptr, 0);
        count += read(saved[0], bytes.data(), bytes.size());
        close(saved[0]);

        const auto diary = Save->BinaryLoad<Diary>("Ann");
        ASSERT_EQ(diary.State, SaveState::Loaded) << "after kill " << kills;
        // The child may die between a save and its report, so the day may lie above day + count
        // but never below. Restored isn't good enough for the state, as it would mean that Ann
        // itself was torn.
        ASSERT_GE(diary->Day, day + count) << "after kill " << kills;
        ASSERT_EQ(diary->Pages, std::vector<int>(300, diary->Day));
        day = diary->Day;
    }
    // Starting from day 1, 200 kills with at least one save each lead to 201 or more.
    EXPECT_GT(day, 200);
}

// Seconds from FUZZ_SECONDS, else a short while.
TEST_F(Saves, ForgedOnesEndInErrors) {
    const char* wanted = std::getenv("FUZZ_SECONDS");
    const double seconds = wanted ? std::atof(wanted) : 0.3;
    Engine::EngineLog::SetEnabled(false);
    const uint32_t seed = std::random_device{}();
    Engine::Random random(seed);
    const std::string file = SaveFile::Pack(Engine::WriteGraph(On(1))), graph = Engine::WriteGraph(On(1));
    const auto end = std::chrono::steady_clock::now() + std::chrono::duration<double>(seconds);
    int loaded = 0, refused = 0;
    while (std::chrono::steady_clock::now() < end) {
        const bool isGraph = random.Coin(); // else hardly any would get past the checksum
        std::string bytes = isGraph ? graph : file;
        for (int changes = random.Int(1, 8); changes > 0; --changes) {
            // The draws rely on Int leaving out its upper bound: (0, 4) covers the cases 0 to 3,
            // and (0, size) stays inside the bytes.
            const auto at = static_cast<std::size_t>(random.Int(0, static_cast<int>(bytes.size())));
            const auto length = static_cast<std::size_t>(random.Int(0, 20));
            switch (random.Int(0, 4)) {
            case 0:
                bytes[at] = static_cast<char>(random.Next());
                break;
            case 1:
                bytes[at] ^= static_cast<char>(1 << random.Int(0, 8));
                break;
            case 2:
                bytes.erase(at, length);
                break;
            case 3:
                bytes.insert(
                    at, bytes.substr(static_cast<std::size_t>(random.Int(0, static_cast<int>(bytes.size()))), length));
                break;
            }
            // The next change needs at least one byte to work on.
            if (bytes.empty()) bytes = "x";
        }
        // Only a runtime_error counts as a refusal. Another exception fails the test.
        try {
            Engine::ReadGraph<Diary>(isGraph ? bytes : SaveFile::Unpack(bytes).Graph);
            ++loaded;
        } catch (const std::runtime_error&) {
            ++refused;
        }
    }
    EXPECT_GT(loaded, 0);
    EXPECT_GT(refused, loaded) << "seed " << seed;
    // Linux counts ru_maxrss in kilobytes, so the limit is 2 GiB, for the peak of the whole
    // process. A forged count must not make the reader reserve whatever it asks for.
    rusage used{};
    getrusage(RUSAGE_SELF, &used);
    EXPECT_LT(used.ru_maxrss, 2 << 20) << "kilobytes";
}

} // namespace KorvaneFramework::Runtime
