/*
 * Loads .talk files as templates and runs them. The loader puts a Flowchart with its Talk on an
 * object; once that is instantiated, OnStart starts Run, which waits until the player can see the
 * talk, enters the commands one after the other and destroys the object at the end. Commands reach
 * back into the flowchart to jump, to get the dialog or to leave an undo, which OnDestroy carries
 * out.
 */
#include "story/flowchart/Flowchart.h"

#include "engine/assets/Files.h"
#include "engine/assets/Template.h"
#include "framework/debug/Log.h"
#include "story/flowchart/SayDialog.h"
#include "tables/Game.h"
#include "ui/MaySpeak.h"
#include "ui/hud/HUDComponent.h"
#include "ui/settings/SettingDialog.h"

namespace Dusktide {

using KorvaneFramework::Log;
AssetHandle Flowchart::Play(std::string address) {
    const AssetHandle load = Assets::Instantiate(address, *Game::HUD->StoryRoot);
    load.OnComplete(nullptr, [address](const AssetHandle& done) {
        // A template without a Flowchart would have nothing that ends it, so it is logged and
        // released here.
        if (done.Instance() && done.Instance()->Get<Flowchart>()) return;
        Log::Error("Flowchart 为NULL: {0}", address);
        done.Release();
    });
    return load;
}

Wait Finished(const AssetHandle& flowchart) {
    // A finished load without an instance means either that it failed or that Run has destroyed
    // the object.
    return {Wait::Point::Update,
            [flowchart] { return flowchart.State() != LoadState::Loading && !flowchart.Instance(); },
            {}};
}

StoryLock& Flowchart::Lock() { return m_Lock ? *m_Lock : m_Lock.emplace(StoryLock::Everything); }

void Flowchart::OnStart() { Start(Run()); }

void Flowchart::OnDestroy() {
    // Undos run in the order in which they were added, also when the object is destroyed halfway
    // through the talk.
    for (const auto& undo : m_AtEnd) Guard("the end of a conversation", undo);
    KorvaneMonoBehavior::OnDestroy();
}

Routine Flowchart::Run() {
    // Talks may be about what is open, but not about the menu.
    const auto canBeSeen = [] {
        const bool isMenuOpen = Game::HUD && Game::HUD->DialogRoot->GetInChildren<SettingDialog>();
        return !isMenuOpen && MaySpeak(Despite::Window | Despite::Dialog | Despite::Story);
    };
    co_await Until(canBeSeen);
    const std::shared_ptr<const Talk> talk = Content;
    for (size_t i = 0; talk && i < talk->Commands.size(); ++i) {
        const RoutineHandle step = Start(talk->Commands[i]->Enter(*this));
        co_await Ended(step);
        if (m_Jump.empty()) continue;
        // The loop's ++i follows, hence the -1: a label at command 4 sets i to 3. For a label at 0
        // the unsigned value wraps round and comes back to 0. The exchange empties m_Jump, or the
        // next step would jump again.
        i = talk->Labels.at(std::exchange(m_Jump, {})) - 1;
    }
    Owner().Destroy();
}

Routine Flowchart::RequireDialog() {
    if (m_Dialog) co_return;
    const AssetHandle load = Assets::Instantiate("UI/SayDialog.prefab", *Game::HUD->StoryRoot);
    AddReleaseDependency(load);
    co_await Completed(load);
    if (!load.Instance()) co_return;
    m_Dialog = load.Instance()->Get<SayDialog>();
    m_Dialog->Skip->Clicked.Add(this, [this] { IsSkipped = true; });
}

void Flowchart::CloseDialog() {
    if (m_Dialog) m_Dialog->Owner().Destroy();
}

void Flowchart::ClearView() {
    if (m_Dialog) m_Dialog->ShowBox(false);
}

// A conversation is a template like any other: instantiated, it runs.
static const AssetLoader s_TalkLoader(".talk", [](const std::filesystem::path& file) {
    const std::string name = file.stem().string();
    auto object = Object::Prepare(name);
    // The file's stem becomes the prefix of the text keys. A file that can't be read gives an
    // empty talk, which ends at once.
    object->Add<Flowchart>().Content = std::make_shared<const Talk>(Talk::Read(Files::Read(file).value_or(""), name));
    return Asset::Of(std::make_shared<const Template>(std::move(object)));
});

} // namespace Dusktide
