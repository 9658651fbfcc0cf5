#pragma once

#include "engine/ui/Text.h"
#include "story/phone/ApplicationPanel.h"
#include "ui/widgets/RetryCard.h"

namespace Dusktide {

// What of the player is kept on the server.
class CloudSavePanel final : public ApplicationPanel<CloudSave> {
public:
    Ref<RetryCard> Offline;
    Ref<Object> Copy, UpgradeInfo;
    Ref<Text> Account, LevelProgress, SaveDateTime, Content, HasRemoveAds;

    void Init() override;
    void Show() override { CheckCloudSaveData(); }
    void Refresh(const UserData* copy);

    static std::string ChapterOf(const UserData& player); // empty when this game doesn't know it

private:
    void CheckCloudSaveData();
    void AppendContent(const std::string& text) { Content->Content += text + "\n"; }
};
REFLECT_DERIVED(CloudSavePanel, ApplicationBasePanel, Offline, Copy, UpgradeInfo, Account, LevelProgress, SaveDateTime,
                Content, HasRemoveAds)

} // namespace Dusktide
