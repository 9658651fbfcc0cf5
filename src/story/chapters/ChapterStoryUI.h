#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/Text.h"
#include "playerdata/SavedRecords.h"
#include "ui/UIObject.h"

namespace Dusktide {

// What is to be done in this chapter, on the main screen. It can be folded.
class ChapterStoryUI final : public KorvaneFramework::Runtime::KorvaneMonoBehavior {
public:
    Ref<Text> ChapterIndex, ChapterName;
    Ref<Object> MainStoryRoot, MainStoryItem;
    Ref<LayoutElement> ScrollViewLayoutElement;
    Ref<Button> More;

    void Refresh();

protected:
    void OnStart() override;

private:
    void ShowNext(const std::string& key); // an empty one hides it
    void RefreshSize();

    std::map<std::string, Ref<UIObject<MainStoryDetail>>> MainStoryItems; // by story
    Ref<Object> m_Next;                                                   // what is left when all is done
    int m_LastChapterIndex = -1;                                          // whose rows these are
    bool IsStoryUIOpen = false;
};
REFLECT_DERIVED(ChapterStoryUI, KorvaneFramework::Runtime::KorvaneMonoBehavior, ChapterIndex, ChapterName,
                MainStoryRoot, MainStoryItem, ScrollViewLayoutElement, More)

class MainStoryItem final : public UIObject<MainStoryDetail> {
public:
    Ref<Text> Content;
    Ref<Object> CompleteLine, Stroke; // one stroke through each line of the text

    void Init(const MainStoryDetail& value, const std::any& userData = {}) override;
    void UpdateData(const MainStoryDetail& value, const std::any& userData = {}) override;

private:
    void Refresh();
};
REFLECT_DERIVED(MainStoryItem, UIObjectBase, Content, CompleteLine, Stroke)

} // namespace Dusktide
