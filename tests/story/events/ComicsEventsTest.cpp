/*
 * Runs two story events on the same hero, first the one for his death and then the one for meeting
 * him, and expects both marks to remain.
 */
#include "story/events/ComicsEvents.h"

#include "levels/LevelGame.h"

namespace Dusktide {
namespace {

TEST(ComicsEvents, WhoHasFallenWasMetAndStaysDead) {
    LevelGame game;
    const auto& heroes = game.Player().UserWorld.QvComics.HeroStateDic;
    const auto fall = std::make_shared<RefreshQvComicsHeroDeadStateEvent>();
    const auto meet = std::make_shared<RefreshQvComicsHeroUnLockStateEvent>();
    fall->BossId = meet->BossId = 50;
    Game::CenterControl->Start(Event::RunEvent({fall, meet}));
    ASSERT_TRUE(game.Until([&] { return heroes.contains(50); }));
    // The entry may appear with the first event, the frames let the second one follow.
    game.Frames(3);
    EXPECT_TRUE(heroes.at(50).IsUnLock && heroes.at(50).IsDead);
}

} // namespace
} // namespace Dusktide
