#include "engine/assets/Assets.h"

#include "engine/app/MainThread.h"
#include "engine/assets/Files.h"
#include "engine/assets/Template.h"
#include "engine/core/Log.h"
#include "engine/core/Signal.h"

#include <condition_variable>
#include <deque>
#include <mutex>
#include <set>
#include <thread>

namespace Engine {

struct AssetHandle::Request {
    LoadState State = LoadState::Loading;
    std::vector<Asset> Loaded;
    Ref<Object> Instance;
    Signal<const AssetHandle&> Completed;
};

namespace {

// One thread reads everything, in order: content that refers to other content never waits for another thread.
class Reader {
public:
    void Add(std::function<void()> job) {
        std::scoped_lock lock(m_Lock);
        m_Jobs.push_back(std::move(job));
        m_Added.notify_one();
    }

private:
    void Run(std::stop_token stop) {
        std::unique_lock lock(m_Lock);
        while (m_Added.wait(lock, stop, [this] { return !m_Jobs.empty(); }) && !stop.stop_requested()) {
            std::function<void()> job = std::move(m_Jobs.front());
            m_Jobs.pop_front();
            lock.unlock();
            job();
            lock.lock();
        }
    }

    std::mutex m_Lock;
    std::condition_variable_any m_Added;
    std::deque<std::function<void()>> m_Jobs;
    std::jthread m_Thread{[this](std::stop_token stop) { Run(std::move(stop)); }};
};

using Request = AssetHandle::Request;
using Found = std::vector<Asset>;

void Finish(const AssetHandle& handle, const Found& found, const std::function<bool(Request&)>& use) {
    Request& request = *handle.Data;
    if (request.State == LoadState::Released) return;
    request.Loaded = found;
    request.State = !request.Loaded.empty() && use(request) ? LoadState::Done : LoadState::Failed;
    request.Completed.Raise(handle);
    request.Completed.RemoveAll();
}

// Reads beside the game, then uses what was found at the start of a frame. False from use: the load has failed.
AssetHandle Begin(
    std::function<Found()> read, std::function<bool(Request&)> use = [](Request&) { return true; }) {
    static Reader reader;
    const AssetHandle handle{std::make_shared<Request>()};
    const MainThread::Place place = MainThread::Expect();

    // The request moves along, so that its data is always freed on the main thread.
    reader.Add([place, handle, read = std::move(read), use = std::move(use)]() mutable {
        Found found;
        Guard("load", [&] { found = read(); });
        MainThread::Deliver(place, [handle = std::move(handle), found = std::move(found), use = std::move(use)] {
            Finish(handle, found, use);
        });
    });
    return handle;
}

// Dialogs and list rows come back often. They are small, unlike scenes.
void Keep(const std::shared_ptr<const Template>& made) {
    static auto& kept = *new std::set<std::shared_ptr<const Template>>;
    kept.insert(made);
}

Found LoadOne(const std::string& address) {
    Asset asset = AssetStore::Load(address);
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

void AssetHandle::OnComplete(const Tracked* owner, std::function<void(const AssetHandle&)> callback) const {
    if (!IsValid()) return;
    if (Data->State == LoadState::Loading)
        Data->Completed.Add(owner, std::move(callback));
    else
        Guard("load callback", [&] { callback(*this); });
}

void AssetHandle::Release() const {
    if (!IsValid()) return;
    Data->State = LoadState::Released;
    Data->Completed.RemoveAll();
    Data->Loaded.clear();
    if (Object* instance = Instance()) instance->Destroy();
}

AssetHandle Assets::Load(std::string address) {
    return Begin([address = std::move(address)] { return LoadOne(address); });
}

AssetHandle Assets::LoadByLabels(std::vector<std::string> labels) {
    return Begin([labels = std::move(labels)] {
        Found found;
        for (const std::string& address : AssetStore::Addresses(labels))
            if (Asset asset = AssetStore::Load(address)) found.push_back(std::move(asset));
        return found;
    });
}

AssetHandle Assets::Instantiate(std::string address, Object& parent) {
    return Begin([address = std::move(address)] { return LoadOne(address); },
                 [parent = Ref<Object>(&parent)](Request& request) {
                     const auto made = request.Loaded[0].As<Template>();
                     if (!made || !parent) return false;
                     if (request.Loaded[0].Address.ends_with(".prefab")) Keep(made);
                     request.Instance = &made->Instantiate(*parent);
                     return true;
                 });
}

AssetHandle Assets::LoadScene(std::string address) { return Instantiate(std::move(address), Object::Root()); }

std::string Assets::ResourceText(std::string_view path) {
    for (const char* extension : {".txt", ".json", ".xml"})
        if (const auto file = Files::FindContent("Resources/" + std::string(path) + extension))
            return Files::Read(*file).value_or("");
    return {};
}

Asset Assets::FindResource(std::string_view path) {
    const std::string address = AssetStore::Complete("Resources/" + std::string(path));
    return address.empty() ? Asset() : AssetStore::Load(address);
}

Object* Assets::ResourceInstance(std::string_view path, Object& parent) {
    const auto made = Resource<Template>(path);
    return made ? &made->Instantiate(parent) : nullptr;
}

Wait Completed(const AssetHandle& load) {
    return {Wait::Point::Update, [load] { return load.State() != LoadState::Loading; }, {}};
}

} // namespace Engine
