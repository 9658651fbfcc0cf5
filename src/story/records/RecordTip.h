#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "ui/UIObject.h"

namespace Dusktide {

// A success, told below the counters. It goes away by itself or at a tap, and makes room for whatever opens meanwhile.
// What the player has claimed or looked at before its turn came isn't told any more.
class RecordTip final : public UIObjectBase {
public:
    Ref<Image> Icon;
    Ref<Text> Content;

    static void TellAll(const Tracked* owner); // of quests, achievements and finds, as long as the owner lives

    void Show() override;
    void Hide() override;
    Routine RunFlowchart() override;

private:
    static void Create(std::string icon, std::function<std::string()> sentence, std::function<bool()> isNews);
    void MoveTo(float x, float seconds);

    std::function<std::string()> m_Sentence;
    std::function<bool()> m_IsNews;
};
REFLECT_DERIVED(RecordTip, UIObjectBase, Icon, Content)

} // namespace Dusktide
