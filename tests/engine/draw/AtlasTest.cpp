#include "engine/draw/Atlas.h"

#include "engine/assets/Files.h"
#include "engine/draw/AtlasPage.h"
#include "engine/draw/Ground.h"
#include "engine/draw/Surface.h"
#include "framework/LogLines.h"

#include <fstream>

using namespace Engine;

namespace {

// Two pages of 64 × 64 pixels: a red picture in the first, a half clear green one in the second.
struct AtlasTest : Surface {
    void SetUp() override {
        Surface::SetUp();
        Baked = Files::BakedFolder();
        Folder = std::filesystem::temp_directory_path() / ("dusktide-atlas-" + std::to_string(getpid()));
        std::filesystem::create_directories(Folder / "Atlas");
        Files::SetContentFolders(Folder, Files::AuthoredFolder());
    }
    void TearDown() override {
        Files::SetContentFolders(Baked, Files::AuthoredFolder());
        std::filesystem::remove_all(Folder);
    }
    void Write(const std::string& name, Int2 pageSize = {64, 64}) {
        const uint32_t colors[] = {Red, 0x8000FF00};
        for (int page = 0; page < 2; ++page) {
            Picture pixels(pageSize);
            for (int y = 8; y < 40; ++y)
                for (int x = 8; x < 24; ++x) pixels.At(x, y) = colors[page];
            ASSERT_TRUE(SaveAtlasPage(pixels, Folder / "Atlas" / (name + std::to_string(page))));
        }
        std::ofstream(Folder / "Atlas" / (name + ".atlas.json"))
            << R"({"pages": [")" << name << R"(0", ")" << name << R"(1"], "size": [64, 64], "sprites": {
                "green": [1, 8, 8, 16, 32, 16, 32, 1, 2, 3, 4], "red": [0, 8, 8, 16, 32, 8, 16]}})";
    }

    std::filesystem::path Folder, Baked;
};

TEST_F(AtlasTest, PicturesComeBackAsTheyWereSaved) {
    Write("some");
    const auto atlas = SpriteAtlas::Load("some");
    ASSERT_TRUE(atlas);
    const SpritePtr red = atlas->GetSprite("red"), green = atlas->GetSprite("green");
    ASSERT_TRUE(red && green);
    EXPECT_EQ(red->Size, (Float2{8, 16}));
    EXPECT_EQ(green->Border, (Float4{1, 2, 3, 4}));
    EXPECT_FALSE(atlas->GetSprite("blue"));

    Ground ground;
    ground.Fill(std::vector<Float2>{{0, 0}, {100, 0}, {100, 50}, {0, 50}}, std::vector<Color>{White});
    ground.Place(*red, {25, 50}, {16, 32});
    ground.Place(*green, {75, 25}, {4, 8}); // small enough for the smallest copy
    ground.Draw(View);
    const Picture shown = Target->Read();
    EXPECT_EQ(shown.At(18, 35), Red);
    EXPECT_EQ(shown.At(32, 65), Red);
    EXPECT_EQ(shown.At(15, 35), 0xFFFFFFFF);
    EXPECT_EQ(shown.At(50, 60), Black);
    EXPECT_NEAR(shown.At(75, 25) & 0xFF, 127, 2);
}

TEST_F(AtlasTest, DamageCostsPicturesButNotTheGame) {
    EXPECT_FALSE(SpriteAtlas::Load("none"));
    std::ofstream(Folder / "Atlas" / "broken.atlas.json") << R"({"pages": 3)";
    EXPECT_FALSE(SpriteAtlas::Load("broken"));

    Write("short");
    std::filesystem::resize_file(Folder / "Atlas" / "short0", 40);
    Write("other", {32, 64}); // pages of another size than the index says
    for (const char* name : {"short", "other"}) {
        const auto atlas = SpriteAtlas::Load(name);
        ASSERT_TRUE(atlas);
        EXPECT_NE(atlas->GetSprite("red")->Texture->Handle(), 0u);
    }
}

TEST(SpriteAtlas, SaysOnceWhatIsMissing) {
    const LogLines errors(LogType::Error);
    for (int frame = 0; frame < 3; ++frame) EXPECT_FALSE(SpriteAtlas::Find("icon_of_nothing"));
    EXPECT_FALSE(SpriteAtlas::Find("")); // has none on purpose
    ASSERT_EQ(errors.size(), 1u);
    EXPECT_NE(errors[0].find("icon_of_nothing"), std::string::npos);
}

} // namespace
