/*
 * Runs single commands of the conversation script in a real game and looks at what they leave in
 * it: windows, pictures, things, passengers, a missile, another level. Begin reads the script text
 * and puts a Flowchart under the story root of the HUD. Its object disappears when the last
 * command is done, so the tests wait until their Ref is empty and only then look.
 */
#include "battle/ai/ActionSystem.h"
#include "battle/hazards/MissileController.h"
#include "battle/units/EntityPool.h"
#include "engine/app/Screen.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Text.h"
#include "home/BulidingDataDialog.h"
#include "home/HomeGame.h"
#include "home/windows/BuildingWindow.h"
#include "levels/scene/Props.h"
#include "story/flowchart/EntityVariable.h"
#include "story/flowchart/Flowchart.h"
#include "ui/widgets/ClickListener.h"

namespace Dusktide {
namespace {

// Runs what a .talk file would hold.
Ref<Object> Begin(std::string_view text) {
    // The object is prepared apart and gets its content before it is adopted, so that the
    // Flowchart never enters the scene without a script.
    auto talk = Object::Prepare("Test");
    talk->Add<Flowchart>().Content = std::make_shared<const Talk>(Talk::Read(text, "Test"));
    return &Game::HUD->StoryRoot->Adopt(std::move(talk));
}

TEST(Commands, ShowWhatCanBeBuiltAndWhatStands) {
    HomeGame game({MotherBaseAreaSwitchType::BloodBuilding, MotherBaseAreaSwitchType::Warehouse});
    Ref<Object> talk = Begin("> ControlMotherBaseMaterialShow buildingType=BloodBuilding");
    ASSERT_TRUE(game.Until([&] { return !talk; }));
    EXPECT_TRUE(game.Opened<BulidingDataDialog>());
    // Two commands in one script: the first closes what the script before had opened, the second
    // opens the other window.
    talk = Begin("> ControlMotherBaseMaterialShow isShow=false\n> ControlMotherBaseShow buildingType=WareHouse");
    ASSERT_TRUE(game.Until([&] { return !talk; }));
    EXPECT_FALSE(game.Opened<BulidingDataDialog>());
    EXPECT_TRUE(game.Opened<BuildingWindow>());
    talk = Begin("> ControlMotherBaseShow buildingType=WareHouse isShow=false");
    ASSERT_TRUE(game.Until([&] { return !talk; }));
    EXPECT_FALSE(game.Opened<BuildingWindow>());
}

TEST(Commands, ShowAPictureUntilItIsTapped) {
    LevelGame game;
    game.Start();
    const Ref<Object> talk = Begin("> ShowImage image=icon_gold");
    game.Frames(60);
    // Still there after sixty frames, so the command really waits for the tap.
    ASSERT_TRUE(talk);
    // The foremost object in the middle of the screen must take the click, or a finger would never
    // reach the picture.
    const std::vector<Object*> middle = EventSystem::ObjectsAt(Screen::CanvasSize() / 2);
    ASSERT_FALSE(middle.empty());
    ASSERT_TRUE(middle.front()->Get<ClickListener>());
    middle.front()->Get<ClickListener>()->Invoke();
    EXPECT_TRUE(game.Until([&] { return !talk; }));
}

TEST(Commands, GiveAThingOnce) {
    LevelGame game;
    game.Start();
    const auto thing = [] { return LevelSystem::CurrentScene()->GetInChildren<Props>(); };
    Begin("> GetItem id=10");
    ASSERT_TRUE(game.Until(thing));
    thing()->Claim();
    // Waits for both, the item in the player's hands and the empty scene, since a thing left over
    // would be mistaken below for a second gift.
    ASSERT_TRUE(game.Until([&] { return game.Player().HasItem(10) && !thing(); }));
    const Ref<Object> again = Begin("> GetItem id=10");
    ASSERT_TRUE(game.Until([&] { return !again; }));
    // A thing that came late would show itself in these frames.
    game.Frames(5);
    EXPECT_FALSE(thing());
}

// The last sentence is too short to be seen: it would begin a second late.
TEST(Commands, LetSomebodyOnTheFieldSpeakByHimself) {
    LevelGame game;
    game.Start();
    Object& bubble = LevelSystem::CurrentScene()->AddChild("Bubble");
    Text& text = bubble.AddChild("Text").Add<Text>();
    // Hidden at first, so that it is the command that has to show it, and hide it again at the
    // end.
    bubble.SetActive(false);
    const Ref<Object> talk =
        Begin("> ShowDialogue textMesh=Bubble/Text\n(1) One.\n= 一\n(2) Two.\n= 二\n(1) Three.\n= 三");
    std::vector<std::string> said;
    // Notes a sentence only when it differs from the last one noted, since the same words stay for
    // many frames.
    ASSERT_TRUE(game.Until([&] {
        if (bubble.IsActive() && !text.Content.empty() && (said.empty() || said.back() != text.Content))
            said.push_back(text.Content);
        return !talk;
    }));
    EXPECT_EQ(said.size(), 2u);
    EXPECT_FALSE(bubble.IsActive());
}

TEST(Commands, PutPeopleIntoACar) {
    LevelGame game;
    game.Start();
    Object& placed = LevelSystem::CurrentScene()->AddChild("Car");
    // The script names "Van", whose variable points to the placed object, and the pool leads from
    // the id of that object to the entity. The buffer starts empty, so the three passengers come
    // from the command.
    const Entity car = World::Current().Create(Buffer<Passenger>());
    EntityPool::Add(placed.Id(), car);
    auto variable = Object::Prepare("Van");
    variable->Add<EntityVariable>().Value = &placed;
    LevelSystem::CurrentScene()->Adopt(std::move(variable));
    // The second command names a car that does not exist, and the script has to come to its end
    // all the same.
    const Ref<Object> talk = Begin("> AddPassenger vehicle=Van unitId=1 count=3\n> AddPassenger vehicle=Nobody");
    ASSERT_TRUE(game.Until([&] { return !talk; }));
    EXPECT_EQ(Get<Buffer<Passenger>>(car).Length(), 3);
}

TEST(Commands, LetAMissileFallWhereItIsAimedAt) {
    LevelGame game;
    game.Start();
    const Ref<Object> talk = Begin("> CreateMissile startPoint=3,14,0 attackPoint=1,2,0");
    const auto missile = [] { return FindInScene<MissileController>(); };
    ASSERT_TRUE(game.Until(missile));
    Float3 last;
    // Keeps the place of each frame until the missile is gone. The last one must lie within half a
    // unit of 1,2, far from the start at 3,14.
    while (missile()) {
        last = missile()->Owner().WorldPosition();
        game.Frames();
    }
    EXPECT_NEAR(last.X, 1, 0.5);
    EXPECT_NEAR(last.Y, 2, 0.5);
    EXPECT_TRUE(game.Until([&] { return !talk; }));
}

TEST(Commands, GoOnInAnotherLevelWithTheSameClock) {
    LevelGame game;
    game.Start();
    game.Frames(60);
    // More than the sixty frames could have brought, so a clock that began anew in level 2 would
    // be noticed.
    LevelAttempt::Current().LevelAnalyzeData.LevelTime = 77;
    const Ref<Object> talk = Begin("> LoadLevel levelId=2");
    ASSERT_TRUE(game.Until([&] { return !talk; }));
    EXPECT_EQ(LevelAttempt::Current().Level->Id, 2);
    EXPECT_GE(LevelAttempt::Current().LevelAnalyzeData.LevelTime, 77);
}

} // namespace
} // namespace Dusktide
