#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "tables/levels/ChallengeLevelDatabase.h"

namespace Dusktide {

using namespace Engine;

// The reward that each style of comics brings once a day, after one of them has been played.
struct ComicReward {
    enum class State { None, Waiting, Taken };
    static State Of(ChallengeLevelStyle style);
    static bool Take(ChallengeLevelStyle style); // true when there was something to take
};

// A comic: what it is about, how far the player has come in it, and the way in.
class ChallengeLevelPanel final : public Component {
public:
    Ref<Button> ReturnBtn, StartLevelBtn, RewardBtn;
    Ref<Image> LevelImage;
    Ref<Text> LavelDays, LevelName, Author, LevelStyleDesc, Title, ComicDesc, LevelDesc, LevelProgress, ProgressDesc;

    Signal<> OnRewardTaken;

    void RefreshUI(int levelId, const std::string& daysLeft);
    void RefreshReward() const;

protected:
    void OnCreate() override;

private:
    void TakeReward();

    const ChallengeLevelData* m_Level = nullptr;
    ChallengeLevelStyle m_Style = ChallengeLevelStyle::Normal;
};
REFLECT_DERIVED(ChallengeLevelPanel, Component, ReturnBtn, StartLevelBtn, RewardBtn, LevelImage, LavelDays, LevelName,
                Author, LevelStyleDesc, Title, ComicDesc, LevelDesc, LevelProgress, ProgressDesc)

} // namespace Dusktide
