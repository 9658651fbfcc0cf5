#pragma once

#include "engine/assets/Assets.h"
#include "framework/core/KorvaneMonoBehavior.h"
#include "story/flowchart/Talk.h"
#include "ui/StoryLock.h"

#include <optional>

namespace Dusktide {

class SayDialog;

// A running conversation or guide: the content of a .talk file. It begins when the player can see it, and removes
// its object at the end. An event lets one run from its first to its last word:
//
//     const AssetHandle talk = Flowchart::Play("Dialogue/Content/Chapter_1/PhoneFirstUse.talk");
//     co_await Finished(talk);
class Flowchart final : public KorvaneFramework::Runtime::KorvaneMonoBehavior {
public:
    std::shared_ptr<const Talk> Content;
    bool IsSkipped = false; // the player wants it over: words are passed by, the rest takes no time

    static AssetHandle Play(std::string address);

    void Jump(std::string label) { m_Jump = std::move(label); }
    StoryLock& Lock(); // its own, from the moment that a command asks for it
    void AtEnd(std::function<void()> undo) { m_AtEnd.push_back(std::move(undo)); } // however it ends
    SayDialog* Dialog() const { return m_Dialog.Get(); }
    Routine RequireDialog(); // there is one when it has ended, unless its template is broken
    void CloseDialog();      // until somebody speaks again
    void ClearView();        // the same, but it can still be skipped: there is something to see

protected:
    void OnStart() override;
    void OnDestroy() override;

private:
    Routine Run();

    std::string m_Jump;
    std::optional<StoryLock> m_Lock;
    std::vector<std::function<void()>> m_AtEnd;
    Ref<SayDialog> m_Dialog;
};
REFLECT_DERIVED(Flowchart, KorvaneFramework::Runtime::KorvaneMonoBehavior, Content)

Wait Finished(const AssetHandle& flowchart); // also when it could not be loaded

} // namespace Dusktide
