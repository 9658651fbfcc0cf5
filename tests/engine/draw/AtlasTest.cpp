/*
 * Draws atlas pictures into the small target that Surface provides and reads the pixels back. The
 * first tests write pages and an index to a folder of their own and load them by name. Most later
 * ones feed a texture through a loader that counts its calls, which tells whether a page was
 * loaded, kept or loaded again. Texture memory, frame time, screen size and the drawing context
 * are shared by all tests, so memory is compared with a value taken earlier in the same test and
 * not with a fixed number.
 */
#include "engine/draw/Atlas.h"

#include "engine/app/Screen.h"
#include "engine/assets/Files.h"
#include "engine/core/Time.h"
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
        // Must be read before the folders are changed below, as TearDown puts it back.
        Baked = Files::BakedFolder();
        // The process id keeps test runs that go on at the same time out of each other's folder.
        Folder = std::filesystem::temp_directory_path() / ("dusktide-atlas-" + std::to_string(getpid()));
        std::filesystem::create_directories(Folder / "Atlas");
        Files::SetContentFolders(Folder, Files::AuthoredFolder());
        Pixels = Screen::Pixels();
        Screen::SetPixels({1080, 1920});
    }
    void TearDown() override {
        Screen::SetPixels(Pixels);
        Files::SetContentFolders(Baked, Files::AuthoredFolder());
        std::filesystem::remove_all(Folder);
    }
    void WritePage(const std::string& file, uint32_t color, Int2 size = {64, 64}) {
        Picture pixels(size);
        // The picture covers 16 × 32 pixels from (8, 8), the same rectangle that the index in
        // Write gives for both sprites.
        for (int y = 8; y < 40; ++y)
            for (int x = 8; x < 24; ++x) pixels.At(x, y) = color;
        ASSERT_TRUE(SaveAtlasPage(pixels, Folder / "Atlas" / file));
    }
    // As tools/web/pack.py sends pages: the header tells of one size, and no more is read.
    void LeaveOneLevel(const std::string& name) const {
        for (const char* page : {"0", "1"}) {
            // Opened for reading as well, since a file opened only for writing would be emptied,
            // and here a single byte of the header changes.
            std::fstream file(Folder / "Atlas" / (name + page), std::ios::in | std::ios::out | std::ios::binary);
            constexpr int levels = 12;
            file.seekp(levels).put(1);
        }
    }
    // The index claims pages of 64 × 64 whatever pageSize the files get. Of a sprite's numbers the
    // first is its page, the next four its rectangle in pixels, then come its size and, for green,
    // the border. So red has 16 × 32 pixels but is 8 × 16 large.
    void Write(const std::string& name, Int2 pageSize = {64, 64}) {
        WritePage(name + "0", Red, pageSize);
        WritePage(name + "1", 0x8000FF00, pageSize);
        std::ofstream(Folder / "Atlas" / (name + ".atlas.json"))
            << R"({"pages": [[")" << name << R"(0", 64, 64], [")" << name << R"(1", 64, 64]],
                "layered": true, "sprites": {
                "green": [1, 8, 8, 16, 32, 16, 32, 1, 2, 3, 4], "red": [0, 8, 8, 16, 32, 8, 16]}})";
    }

    std::filesystem::path Folder, Baked;
    Int2 Pixels;
};

TEST_F(AtlasTest, PicturesComeBackAsTheyWereSaved) {
    // Both rounds must look the same, though in the second only the largest copy of each page can
    // be read.
    for (const bool isFromNetwork : {false, true}) {
        SCOPED_TRACE(isFromNetwork);
        const std::string name = isFromNetwork ? "slim" : "some";
        Write(name);
        if (isFromNetwork) LeaveOneLevel(name);
        const auto atlas = SpriteAtlas::Load(name);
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
        // Red is placed by its centre and reaches from (17, 34) to (33, 66). The first two points
        // lie just inside opposite corners, the third just beside it. The last one, (50, 60), is
        // beyond the ground, which ends at 50.
        EXPECT_EQ(shown.At(18, 35), Red);
        EXPECT_EQ(shown.At(32, 65), Red);
        EXPECT_EQ(shown.At(15, 35), 0xFFFFFFFF);
        EXPECT_EQ(shown.At(50, 60), Black);
        // An alpha of 0x80 lets 127 / 255 of the white ground through, so the low byte, which is
        // red, drops from 255 to 127.
        EXPECT_NEAR(shown.At(75, 25) & 0xFF, 127, 2);
    }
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
        // The atlas loads though its page can't be used, and whoever draws the sprite still gets a
        // texture to bind.
        EXPECT_NE(atlas->GetSprite("red")->Texture->Handle(), 0u);
    }
}

// One page of one colour each, 64 pixels wide; some arrive late.
struct Pages {
    // Has to stay the first member: the sizes of the other three are taken from it, and members
    // are initialized in the order of their declaration.
    std::vector<uint32_t> Colors;
    std::vector<bool> IsThere = std::vector<bool>(Colors.size(), true);
    std::vector<int> Loads = std::vector<int>(Colors.size());
    std::shared_ptr<Texture> Shown = std::make_shared<Texture>(Int2{64, 64}, static_cast<int>(Colors.size()),
                                                               TextureFilter::Smooth, TextureKind::AtlasPage);

    explicit Pages(std::vector<uint32_t> colors) : Colors(std::move(colors)) {
        // The loader keeps this, so a Pages must not be moved or copied while Shown can still ask
        // for pages.
        Shown->SetLoader([this](int page, const Texture::TakeRows& take) {
            // False means not yet: the try isn't counted, and the page is asked for again at a
            // later draw.
            if (!IsThere[page]) return false;
            ++Loads[page];
            // Each level halves both sides, 64, 32, 16 and so on. The rows are gone after each
            // round, so take has to be done with them when it returns.
            for (int level = 0; level < Texture::AtlasLevels; ++level) {
                const std::vector<uint32_t> rows((64 >> level) * (64 >> level), Colors[page]);
                take(level, 0, {reinterpret_cast<const uint8_t*>(rows.data()), rows.size() * 4});
            }
            return true;
        });
    }
    // Two pages beside each other.
    Picture Draw(RenderTarget& target, int left, int right) {
        target.Bind();
        Device::Clear({100, 100}, {0, 0, 0, 1});
        DynamicMesh mesh;
        std::vector<Vertex> corners;
        // Each page gets one triangle, 50 wide and 100 high, with its right angle at the lower
        // left, which is why the tests look at (5, 5) and (55, 5). The whole part of the first
        // coordinate picks the page and the rest the place in it: page 7 runs from 7.2 to 7.8.
        for (const auto& [page, x] : {std::pair{left, 0.0f}, {right, 50.0f}})
            for (const Float2 corner : {Float2{0, 0}, Float2{1, 0}, Float2{0, 1}})
                corners.push_back({{x + corner.X * 50, corner.Y * 100, 0},
                                   {static_cast<float>(page) + 0.2f + corner.X * 0.6f, 0.2f + corner.Y * 0.6f}});
        mesh.Set(corners, std::vector<uint32_t>{0, 1, 2, 3, 4, 5});
        mesh.Draw(Surface::View, Shown);
        return target.Read();
    }
};

TEST_F(AtlasTest, APageIsOnTheCardOnlyWhileItIsSeen) {
    const int64_t before = Texture::Memory().Now;
    Pages pages(std::vector<uint32_t>(20, Red));
    pages.Colors[7] = Green;
    pages.Colors[19] = Blue;
    const auto expect = [&](int left, uint32_t leftColor, int right, uint32_t rightColor) {
        const Picture shown = pages.Draw(*Target, left, right);
        EXPECT_EQ(shown.At(5, 5), leftColor) << left;
        EXPECT_EQ(shown.At(55, 5), rightColor) << right;
    };
    expect(0, Red, 7, Green);
    const int64_t few = Texture::Memory().Now - before;
    for (int page = 0; page < 5; ++page) expect(page, Red, 7, Green); // more than there was room for
    // Page 7 was in every picture, so making more room must not have cost it its place.
    EXPECT_EQ(pages.Loads[7], 1);
    EXPECT_GT(Texture::Memory().Now - before, few);

    // Pictures in which no page is seen, enough of them that the pages held so far may give up
    // their places.
    for (int picture = 0; picture < 200; ++picture) Device::Clear({100, 100}, {});
    const int64_t most = Texture::Memory().Now;
    // Pages 8 to 12 and 19 are six, as many as 0 to 4 and 7 were, so they fit into the same room
    // and memory stays level.
    for (int page = 8; page < 13; ++page) expect(page, Red, 19, Blue); // in place of the others
    EXPECT_EQ(Texture::Memory().Now, most);
    expect(0, Red, 7, Green);
    EXPECT_EQ(pages.Loads[0], 2);

    pages.Shown = nullptr;
    EXPECT_EQ(Texture::Memory().Now, before);
}

TEST_F(AtlasTest, WhatASceneExpectsIsThereBeforeItIsSeenAndStays) {
    Pages pages(std::vector<uint32_t>(10, Red));
    // Bits 5 and 9 stand for pages 5 and 9, which no draw shows until much later.
    pages.Shown->Expect(PageSet{1} << 5 | PageSet{1} << 9);
    for (int draw = 0; draw < 3; ++draw) pages.Draw(*Target, 0, 1);
    EXPECT_EQ(pages.Loads, (std::vector{1, 1, 0, 0, 0, 1, 0, 0, 0, 1}));
    for (int picture = 0; picture < 200; ++picture) Device::Clear({100, 100}, {});
    // After so many pictures, unseen pages would make way for 2 and 3. The expected ones must not,
    // so showing them next loads nothing.
    pages.Draw(*Target, 2, 3);
    pages.Draw(*Target, 5, 9);
    EXPECT_EQ(pages.Loads[5] + pages.Loads[9], 2);

    Texture::LeaveScene();
    // With the scene left, nothing is expected any more, and drawing other pages must not bring 5
    // and 9 in again.
    for (int draw = 0; draw < 3; ++draw) pages.Draw(*Target, 0, 1);
    EXPECT_EQ(pages.Loads[5] + pages.Loads[9], 2);
}

TEST_F(AtlasTest, LaterPagesFindTheirRoomThere) {
    Pages pages(std::vector<uint32_t>(20, Red));
    // Only pages 0 and 1 are wanted now, but the second set names all ten that will be. Their room
    // is taken at the first draw, so memory must not grow when the other eight arrive.
    pages.Shown->Expect(0b11, 0b1111111111);
    pages.Draw(*Target, 0, 1);
    const int64_t before = Texture::Memory().Now;
    pages.Shown->Expect(0b1111111111);
    for (int draw = 0; draw < 10; ++draw) pages.Draw(*Target, 0, 1);
    EXPECT_EQ(pages.Loads[9], 1);
    EXPECT_EQ(Texture::Memory().Now, before);
}

TEST_F(AtlasTest, APageThatArrivesLateAppearsLater) {
    Pages pages({Red, Green});
    pages.IsThere[1] = false;
    EXPECT_EQ(pages.Draw(*Target, 0, 1).At(55, 5), Black);
    pages.IsThere[1] = true;
    const Picture shown = pages.Draw(*Target, 0, 1);
    EXPECT_EQ(shown.At(5, 5), Red);
    EXPECT_EQ(shown.At(55, 5), Green);
    // Asking again for the late page must not load the one that is already there a second time.
    EXPECT_EQ(pages.Loads[0], 1);
}

TEST_F(AtlasTest, WhoWaitsForPagesHearsWhenAllAreThere) {
    Pages pages({Red, Green, Blue});
    pages.Shown->Expect(0b111);
    pages.IsThere[0] = false;
    // Nothing is drawn in this test, so the expected pages have to come in without a draw.
    for (int frame = 0; frame < 5; ++frame) EXPECT_FALSE(pages.Shown->Has(0b011));
    EXPECT_TRUE(pages.Shown->Has(0b110)) << "the one that is late holds up the others";
    pages.IsThere[0] = true;
    EXPECT_TRUE(pages.Shown->Has(0b011));
}

// All of them in one frame would make that one long.
TEST_F(AtlasTest, WhatNobodySeesYetComesAPageAFrame) {
    int loads = 0;
    std::vector<std::shared_ptr<Texture>> pages;
    for (int i = 0; i < 3; ++i) {
        pages.push_back(std::make_shared<Texture>(Int2{2048, 1024}, 1));
        pages.back()->SetLoader([&loads](int, const Texture::TakeRows&) { return ++loads > 0; });
    }
    for (int frame = 1; frame <= 3; ++frame) {
        Time::Advance(0.03f);
        bool hasAll = true;
        // Written with &= so that every texture is asked in every frame; && would skip the rest
        // after the first that isn't ready.
        for (const auto& page : pages) hasAll &= page->Prepare(1);
        EXPECT_EQ(loads, frame);
        EXPECT_EQ(hasAll, frame == 3);
        // Not asked of the first frame; after that, pages that are still coming in must keep it
        // false.
        EXPECT_FALSE(Texture::IsComplete() && frame > 1);
    }
    Time::Advance(0.03f);
    Time::Advance(0.03f);
    EXPECT_TRUE(Texture::IsComplete());
}

TEST_F(AtlasTest, PagesThatDontArriveTakeNoTimeFromTheOthers) {
    // One count for each page: the first texture has its only page at 0, the second has its two at
    // 1 and 2. Of the three only the last arrives.
    std::vector<int> loads(3);
    std::vector<std::shared_ptr<Texture>> textures;
    for (int i = 0; i < 2; ++i) {
        textures.push_back(std::make_shared<Texture>(Int2{2048, 1024}, i + 1));
        textures.back()->SetLoader(
            [&loads, i](int page, const Texture::TakeRows&) { return ++loads[i + page], i + page == 2; });
    }
    Time::Advance(0.03f);
    bool hasAll = true;
    // A single frame tries all three, since a failed load doesn't use up the frame's turn. The
    // mask names one page more than the first texture has, which must do no harm.
    for (const auto& texture : textures) hasAll &= texture->Prepare(0b11);
    EXPECT_TRUE(hasAll) << "a window would wait unseen for as long as the network is away";
    EXPECT_EQ(loads, std::vector({1, 1, 1}));
}

TEST_F(AtlasTest, ASmallScreenTakesAQuarterOfTheMemory) {
    Pages pages({Red, Green});
    const int64_t before = Texture::Memory().Now;
    pages.Draw(*Target, 0, 1);
    const int64_t large = Texture::Memory().Now - before;
    // The same pages are drawn again, so their large copies have to be given back. Were the small
    // ones merely added, memory would be at 5/4 of large instead of 1/4.
    Screen::SetPixels({720, 1280});
    const Picture shown = pages.Draw(*Target, 0, 1);
    EXPECT_EQ(shown.At(5, 5), Red);
    EXPECT_EQ(shown.At(55, 5), Green);
    EXPECT_LT(Texture::Memory().Now - before, large / 3);
}

TEST_F(AtlasTest, ACardThatWasFullTakesAQuarterOfTheMemoryUntilItIsLost) {
    // Makes new pages at each call and measures what drawing them adds; they are gone again when
    // it returns.
    const auto bytes = [&] {
        Pages pages({Red, Green});
        const int64_t before = Texture::Memory().Now;
        const Picture shown = pages.Draw(*Target, 0, 1);
        EXPECT_EQ(shown.At(5, 5), Red);
        EXPECT_EQ(shown.At(55, 5), Green);
        return Texture::Memory().Now - before;
    };
    const int64_t large = bytes();
    // One page of this size takes 8192 × 8192 × 4 bytes, about 268 MB. The failure outlasts this
    // texture: pages made afterwards are kept smaller until the context is lost.
    EXPECT_EQ(Texture({8192, 8192}, Texture::MostPages).Handle(), 0u) << "no card holds 17 GB";
    EXPECT_LT(bytes(), large / 3);
    Device::LoseContext();
    EXPECT_GT(bytes(), large / 2);
}

TEST_F(AtlasTest, WhatALostContextTookIsDrawnAgain) {
    Pages pages({Red, Green});
    const auto plain = std::make_shared<Texture>(Int2{1, 1}, 1);
    const uint32_t blue = Blue;
    plain->SetPixels(0, {0, 0, 1, 1}, {&blue, 1});
    Ground ground;
    ground.Place({.Texture = plain, .Uv = {1, 1, 0, 0}}, {50, 50}, {100, 100});
    const auto draw = [&] {
        pages.Draw(*Target, 0, 1);
        ground.Draw(View);
        return Target->Read().Pixels;
    };
    const auto before = draw();
    EXPECT_EQ(before[0], Blue);
    Device::LoseContext();
    EXPECT_EQ(draw(), before);
    // The ground covers the whole picture, so only the counts tell that the pages were loaded once
    // for each context. The plain texture has no loader, yet its pixel came back without being set
    // again.
    EXPECT_EQ(pages.Loads, (std::vector{2, 2}));
}

TEST(SpriteAtlas, SaysOnceWhatIsMissing) {
    const LogLines errors(LogType::Error);
    for (int frame = 0; frame < 3; ++frame) EXPECT_FALSE(SpriteAtlas::Find("icon_of_nothing"));
    EXPECT_FALSE(SpriteAtlas::Find("")); // has none on purpose
    ASSERT_EQ(errors.size(), 1u);
    EXPECT_NE(errors[0].find("icon_of_nothing"), std::string::npos);
}

} // namespace
