/*
 * Loads content without stopping the game. Begin gives out a handle at once, waits until the
 * content has arrived, lets one worker thread read it and hands the result to the main thread,
 * where Finish fills the shared Request and tells the listeners. Load, LoadByLabels and
 * Instantiate differ in what they read and in what they do with it at the end. The resource
 * functions skip all this and load inside the call.
 */
#include "engine/assets/Assets.h"

#include "engine/app/MainThread.h"
#include "engine/assets/Arrival.h"
#include "engine/assets/Files.h"
#include "engine/assets/Template.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/core/Signal.h"
#include "engine/core/Time.h"
#include "engine/core/Worker.h"

#include <set>

namespace Engine {

// Shared by all copies of a handle. The state leaves Loading once, to Done or Failed, and Released
// is final from wherever it is reached.
struct AssetHandle::Request {
    LoadState State = LoadState::Loading;
    std::vector<Asset> Loaded;
    Ref<Object> Instance;
    Signal<const AssetHandle&> Completed;
};

namespace {

using Request = AssetHandle::Request;
using Found = std::vector<Asset>;

void Finish(const AssetHandle& handle, const Found& found, const std::function<bool(Request&)>& use) {
    Request& request = *handle.Data;
    // Released while the reading still went on: what was found is dropped and nobody is called.
    if (request.State == LoadState::Released) return;
    request.Loaded = found;
    // An empty find fails before use is called, so use may take Loaded[0] unasked. The state is
    // settled before the callbacks run, so they see the outcome.
    request.State = !request.Loaded.empty() && use(request) ? LoadState::Done : LoadState::Failed;
    request.Completed.Raise(handle);
    request.Completed.RemoveAll();
}

// Nothing overtakes what was asked for before.
int64_t FrameOfNext() {
    static Random random;
    static int64_t last = 0;
    if (Assets::MostDelay == 0) return last = 0;
    // With a delay allowed, a request in frame 100 that draws 4 is due in 104. One in frame 101
    // that draws 0 would be due in 101, but is held to 104 as well.
    return last = std::max(last, Time::Frame() + random.Int(0, Assets::MostDelay + 1));
}

void WaitForFrame(int64_t frame, const std::function<void()>& then) {
    if (Time::Frame() >= frame) return then();
    MainThread::Post([=] { WaitForFrame(frame, then); });
}

// Reads beside the game, then uses what was found at the start of a frame. False from use: the load has failed.
AssetHandle Begin(
    std::string address, std::function<Found()> read,
    std::function<bool(Request&)> use = [](Request&) { return true; }) {
    static Worker reader; // one thread: content that refers to other content never waits for another
    const AssetHandle handle{std::make_shared<Request>()};
    // The place and the frame are taken in the asking call, so neither the wait for arrival nor
    // the time of reading changes them.
    const MainThread::Place place = MainThread::Expect();
    const int64_t frame = FrameOfNext();

    // The request moves along, so that its data is always freed on the main thread.
    std::function<void()> job = [place, frame, handle, read = std::move(read), use = std::move(use)]() mutable {
        Found found;
        Guard("load", [&] { found = read(); });
        MainThread::Deliver(place, [frame, handle = std::move(handle), found = std::move(found), use = std::move(use)] {
            WaitForFrame(frame, [=] { Finish(handle, found, use); });
        });
    };
    Arrival::When(address, [job = std::move(job)]() mutable { reader.Add(std::move(job)); });
    return handle;
}

// Dialogs and list rows come back often. They are small, unlike scenes.
void Keep(const std::shared_ptr<const Template>& made) {
    // AssetStore holds data only weakly, so without this hold the file would be read again after
    // the last instance's request is gone. The set is never destroyed, not even at exit.
    static auto& kept = *new std::set<std::shared_ptr<const Template>>;
    kept.insert(made);
}

Found LoadOne(const std::string& address) {
    Asset asset = AssetStore::Load(address);
    // A failed load gives an empty list, not a list with an empty asset, since Finish looks only
    // at whether the list is empty.
    return asset ? Found{std::move(asset)} : Found{};
}

} // namespace

bool AssetHandle::IsValid() const { return Data && Data->State != LoadState::Released; }
LoadState AssetHandle::State() const { return Data ? Data->State : LoadState::Released; }
Object* AssetHandle::Instance() const { return Data ? Data->Instance.Get() : nullptr; }

const std::vector<Asset>& AssetHandle::Loaded() const {
    static const std::vector<Asset> nothing;
    return Data ? Data->Loaded : nothing;
}

// After a release the callback is dropped without a call. A failed load does call it, so it has to
// look at the state.
void AssetHandle::OnComplete(const Tracked* owner, std::function<void(const AssetHandle&)> callback) const {
    if (!IsValid()) return;
    if (Data->State == LoadState::Loading)
        Data->Completed.Add(owner, std::move(callback));
    else
        Guard("load callback", [&] { callback(*this); });
}

void AssetHandle::Release() const {
    if (!IsValid()) return;
    // Set first: a read that is still under way then ends in Finish without effect, and a second
    // Release, even from the instance's own destruction, returns at once.
    Data->State = LoadState::Released;
    Data->Completed.RemoveAll();
    Data->Loaded.clear();
    if (Object* instance = Instance()) instance->Destroy();
}

AssetHandle Assets::Load(std::string address) {
    return Begin(address, [address] { return LoadOne(address); });
}

AssetHandle Assets::LoadByLabels(std::vector<std::string> labels) {
    return Begin({}, [labels = std::move(labels)] {
        Found found;
        // Files that fail to load are left out. The load as a whole fails only when none is left.
        for (const std::string& address : AssetStore::Addresses(labels))
            if (Asset asset = AssetStore::Load(address)) found.push_back(std::move(asset));
        return found;
    });
}

AssetHandle Assets::Instantiate(std::string address, Object& parent) {
    // The parent may be destroyed while the file is read, so it is held as a Ref and tested again
    // before the instance is made.
    const auto use = [parent = Ref<Object>(&parent)](Request& request) {
        const auto made = request.Loaded[0].As<Template>();
        if (!made || !parent) return false;
        if (request.Loaded[0].Address.ends_with(".prefab")) Keep(made);
        request.Instance = &made->Instantiate(*parent);
        return true;
    };
    return Begin(
        address, [address] { return LoadOne(address); }, use);
}

AssetHandle Assets::LoadScene(std::string address) { return Instantiate(std::move(address), Object::Root()); }

std::string Assets::ResourceText(std::string_view path) {
    // The first extension that exists decides: with both a .txt and a .json, the .txt is taken. If
    // that file can't be read, the text is empty.
    for (const char* extension : {".txt", ".json", ".xml"})
        if (const auto file = Files::FindContent("Resources/" + std::string(path) + extension))
            return Files::Read(*file).value_or("");
    return {};
}

Asset Assets::FindResource(std::string_view path) {
    const std::string address = AssetStore::Complete("Resources/" + std::string(path));
    // Load would log a missing file as an error; asking Complete first keeps an absent resource
    // quiet.
    return address.empty() ? Asset() : AssetStore::Load(address);
}

Object* Assets::ResourceInstance(std::string_view path, Object& parent) {
    const auto made = Resource<Template>(path);
    return made ? &made->Instantiate(parent) : nullptr;
}

// Ends on failure and release too, and at once for a handle that was never filled, whose state is
// Released.
Wait Completed(const AssetHandle& load) {
    return {Wait::Point::Update, [load] { return load.State() != LoadState::Loading; }, {}};
}

} // namespace Engine
