/*
 * Checks the words that stand for enum values and rewards. Speak switches the language and loads
 * its dictionary, after which the labels must come out in that language. Values that have no label
 * must throw with the parameter's name and number, while rewards that can't be described give an
 * empty text.
 */
#include "tables/EnumLabel.h"

#include "engine/scene/Frames.h"
#include "framework/localization/LocalizationComponent.h"
#include "tables/ConfigComponent.h"
#include "tables/Services.h"
#include "tables/levels/LevelDataConfig.h"
#include "tables/player/BlindBoxDatabase.h"

#include <gtest/gtest.h>

namespace Dusktide {
namespace {

using namespace KorvaneFramework::Runtime;

struct Labels : testing::Test {
    TestScene Scene;
    Dusktide::Services Services{Scene.Top};
    LocalizationComponent& Texts = Services.Add(Game::Localization);

    Labels() { Speak(Language::English); }
    // Setting the language is not enough; the labels come from the dictionary, which has to be
    // loaded after it.
    void Speak(Language language) const {
        Texts.SetLanguage(language);
        Texts.LoadLanguageDictionary();
    }
    // Gives the message of an out_of_range, or an empty text when nothing was thrown. Another kind
    // of exception goes through and fails the test.
    static std::string Complaint(const std::function<void()>& call) {
        try {
            call();
        } catch (const std::out_of_range& mistake) {
            return mistake.what();
        }
        return "";
    }
};

TEST_F(Labels, FollowTheLanguage) {
    EXPECT_EQ(EnumLabel::GetAreaTypeLabel(AreaType::Village), "Village");
    EXPECT_EQ(CurrencyReward(CurrencyType::Money, 100).GetDesc(), "100 money");
    Speak(Language::ChineseSimplified);
    EXPECT_EQ(EnumLabel::GetAreaTypeLabel(AreaType::Village), "村庄");
    EXPECT_EQ(CurrencyReward(CurrencyType::Money, 100).GetDesc(), "100金钱");
}

// The message has the number behind the enumerator, so BlindBoxCoupon is told as 10. An empty
// BlindBoxRewardType is the exception: it has an empty label and doesn't throw.
TEST_F(Labels, ValuesWithoutOneNameTheParameter) {
    EXPECT_EQ(Complaint([] { EnumLabel::GetCurrencyTypeLabel(CurrencyType::BlindBoxCoupon); }), "currencyType: 10");
    EXPECT_EQ(Complaint([] { EnumLabel::GetChapterUnLockHardModeLabel(4); }), "chapterId: 4");
    EXPECT_EQ(EnumLabel::GetBlindBoxRewardTypeLabel(BlindBoxRewardType{}), "");
}

TEST_F(Labels, RewardsSayWhatTheyAre) {
    ConfigComponent::LoadNow();
    // Names of zombies and skins come from the tables, hence LoadNow before. An id without a unit,
    // and a Para of another kind than the type asks for, both give an empty text and must not
    // throw.
    const struct {
        GoalReward Reward;
        const char* Text;
    } cases[] = {
        {{GoalRewardType::UnlockZombie, 10007}, "Biker"},
        {{GoalRewardType::UnlockZombie, 123}, ""},
        {{GoalRewardType::UnlockZombie, CurrencyReward()}, ""},
        {{GoalRewardType::SoulFragment, SoulFragmentReward{DrawIdeaPerson::Robot, 3}}, "3 of the robot's memories"},
        {GoalReward::GetGoalReward(10000, 15), "Zombie +15 XP"},
        {{GoalRewardType::ZombieSkin, ZombieSkinReward{10000, 0}}, "Zombie: Everyday"},
    };
    for (const auto& [reward, text] : cases) EXPECT_EQ(reward.GetRewardDesc(), text);
}

} // namespace
} // namespace Dusktide
