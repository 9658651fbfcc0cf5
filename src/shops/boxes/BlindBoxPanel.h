#pragma once

#include "engine/ui/Button.h"
#include "shops/StoreItem.h"
#include "story/phone/ApplicationPanel.h"
#include "tables/player/BlindBoxDatabase.h"
#include "ui/widgets/CustomScrollRect.h"

namespace Dusktide {

// The capsules: advertisements that turn by themselves, what there is, and what coins buy this week.
class BlindBoxPanel final : public ApplicationPanel<BlindBox> {
public:
    Ref<CustomScrollRect> PageScrollRect;
    Ref<Object> PageContent, PageItem; // marks of its pages, and the pattern
    Ref<Object> Page, BlindBoxItem;    // patterns
    Ref<StoreItem> BlindBoxCoinItem;

    void Init() override;

protected:
    void OnUpdate() override { PageScrollRect->RefreshShow(); }

private:
    void AddBox(const BlindBoxConfig& box);
};
REFLECT_DERIVED(BlindBoxPanel, ApplicationBasePanel, PageScrollRect, PageContent, PageItem, Page, BlindBoxItem,
                BlindBoxCoinItem)

} // namespace Dusktide
