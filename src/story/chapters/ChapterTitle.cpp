/*
 * Fades the title in, types the number of the chapter and then its name below, and after three
 * seconds fades out and destroys its own object. Each stage is started by the end of the one
 * before.
 */
#include "story/chapters/ChapterTitle.h"

#include "engine/core/Format.h"
#include "engine/ui/TweenUi.h"

namespace Dusktide {

void ChapterTitle::Show(int index, const std::string& name) {
    Label->Content.clear();
    auto* group = Get<CanvasGroup>();
    group->Alpha = 0;
    const std::string number = Format("Chapter {0}", index + 1);
    TweenAlpha(*group, 1, 1).OnComplete([this, group, number, name] {
        TweenText(*Label, number, 1).OnComplete([this, group, number, name] {
            // Fixed at the letters already typed before the name is added, or the whole name would
            // appear at once instead of being written out.
            Label->VisibleLetters = Label->Letters();
            Label->Content = number + "\n" + name;
            const float written = static_cast<float>(Label->VisibleLetters), all = static_cast<float>(Label->Letters());
            TweenValue(this, written, all, 1, [this](float letters) {
                Label->VisibleLetters = static_cast<int>(letters);
            }).OnComplete([this, group] {
                TweenAlpha(*group, 0, 1).SetDelay(3).OnComplete([this] { Owner().Destroy(); });
            });
        });
    });
}

} // namespace Dusktide
