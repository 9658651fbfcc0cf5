#include "levels/dialogs/LevelPreview.h"

#include "framework/utility/Text.h"

namespace Dusktide::LevelPreview {

namespace {

std::vector<RewardPreview> First(const std::vector<RewardPreview>& all, bool hasBeenGiven) {
    std::vector<RewardPreview> shown;
    for (size_t i = 0; i < std::min(all.size(), MaxRewards); ++i)
        if (!all[i].OnlyOnce || !hasBeenGiven) shown.push_back(all[i]);
    return shown;
}

} // namespace

std::vector<RewardPreview> NormalRewards(const LevelDataConfig& level, const CompleteLevelDetail* won) {
    return First(level.RewardPreview, won != nullptr);
}

std::vector<RewardPreview> HardRewards(const LevelDataConfig& level, const CompleteLevelDetail* won) {
    if (!won) return {};
    return First(level.HardRewardPreview, won->Stage < 0);
}

std::string ThreatText(int threatValue, bool isHardMode) {
    return isHardMode ? "???" : std::to_string(threatValue / 600 * 100);
}

std::string BranchGoals(std::string_view lines) {
    std::string text;
    for (const std::string_view line : KorvaneFramework::Runtime::Utility::Text::SplitToLines(lines))
        if (!line.empty()) text.append(text.empty() ? "* " : "\n* ").append(line);
    return text;
}

bool CanPlayHardMode(const CompleteLevelDetail* won) { return won && won->Stage < 1; }

} // namespace Dusktide::LevelPreview
