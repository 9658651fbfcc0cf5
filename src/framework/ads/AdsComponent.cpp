/*
 * Runs reward videos from start to finish over an exchangeable platform. SetAdsPlatform comes
 * first, then InitAds, whose answer starts the first load; ShowRewardVideo checks the state flags
 * and hands over to Play. Each answer of the platform passes through OnMainThread, so the flags
 * are changed on the main thread only and need no lock.
 */
#include "framework/ads/AdsComponent.h"

#include "engine/app/MainThread.h"
#include "framework/debug/Log.h"

namespace KorvaneFramework::Runtime {

void AdsComponent::OnCreate() {
    KorvaneFrameworkComponent::OnCreate();
    // Has to run on the main thread, and before InitAds: OnMainThread copies this id into every
    // callback it wraps.
    m_MainThread = std::this_thread::get_id();
}

// The platform is owned from here on, but adConfig is only pointed to and must outlive this
// component.
void AdsComponent::SetAdsPlatform(std::unique_ptr<AdsPlatform::Runtime::IAdsPlatform> adsPlatform,
                                  const AdConfig* adConfig) {
    m_AdsPlatform = std::move(adsPlatform);
    m_AdConfig = adConfig;
}

// Answers inside the asking call are heard at once.
template <class Callback> auto AdsComponent::OnMainThread(Callback callback) {
    // The wrapper holds copies of all it needs, since the answer may come long after the asking
    // call has returned. On the main thread, self is tested before the direct call.
    return [self = Engine::Ref<const Engine::Tracked>(this), mainThread = m_MainThread,
            callback = std::move(callback)](auto... args) {
        const auto call = [=] { callback(args...); };
        if (std::this_thread::get_id() != mainThread)
            Engine::MainThread::Post(self, call);
        else if (self)
            call();
    };
}

void AdsComponent::InitAds() {
    if (!m_AdConfig) return Log::Debug("未找到参数配置");
    if (!m_AdsPlatform) return Log::Error("未找到广告平台");
    Log::Debug("开始初始化广告" + m_AdConfig->AdsPlatform);
    const auto begin = [this](bool ready) {
        Log::Info("广告初始化结果:{0}", ready);
        m_AdInitSuccess = ready;
        Load(m_AdConfig->RewardVideoId, {});
    };
    m_AdsPlatform->Init(m_AdConfig->AppId, m_AdConfig->AppKey, OnMainThread(begin));
}

void AdsComponent::Load(const std::string& placeId, std::function<void()> onError) {
    const auto take = [=, this](bool loaded) {
        m_IsReady = loaded;
        if (loaded) return;
        Log::Warning("Error：{0}", placeId);
        if (onError) onError();
    };
    m_AdsPlatform->LoadRewardedVideoAd(placeId, OnMainThread(take));
}

bool AdsComponent::IsRewardVideoReady() {
    if (!m_IsReady && m_AdsPlatform) Load(m_AdConfig->RewardVideoId, {});
    // Read again, because a platform that answers inside Load has already changed it.
    return m_IsReady;
}

void AdsComponent::ShowRewardVideo(const Engine::Tracked* owner, RewardVideoActions actions, int index) {
    const auto bind = [owner]<class... Args>(std::function<void(Args...)>& action) {
        // Actions left out become empty functions, so that none needs a test before it is called.
        if (!action) action = [](Args...) {};
        if (owner) action = Engine::Bind(owner, std::move(action));
    };
    bind(actions.OnPlay);
    bind(actions.OnReward);
    bind(actions.OnClosed);
    bind(actions.OnError);
    bind(actions.OnPlayClick);
    bind(actions.OnNoReadyTip);

    if (m_IsPlaying) return; // a second finger was as quick
    // Stands before the test for initialisation: who has bought the advertisements off gets the
    // reward even if no platform ever started.
    if (m_IsRemoveAds) return actions.OnReward(false);
    if (!m_AdInitSuccess) return Log::Info("未初始化成功");
    if (!IsRewardVideoReady()) return actions.OnNoReadyTip();
    Play(actions, m_AdConfig->GetVideoId(index));
}

void AdsComponent::Play(const RewardVideoActions& actions, const std::string& placeId) {
    m_IsPlaying = true;
    // A video is shown once; the next one is fetched while the player reads what this one brought.
    const auto next = [=, this](std::function<void()> action) {
        return OnMainThread([=, this] {
            // The flags are cleared before Load, for an answer inside that call would set
            // m_IsReady, and clearing it afterwards would lose the new video. The action comes
            // last, when m_IsPlaying no longer keeps it from asking for another.
            m_IsReady = m_IsPlaying = false;
            Load(placeId, actions.OnError);
            action();
        });
    };
    AdsPlatform::Runtime::RewardVideoPlayEvent event;
    event.PlayStart = OnMainThread(actions.OnPlay);
    event.PlayClick = OnMainThread(actions.OnPlayClick);
    event.PlayFail = next(actions.OnError);
    event.Close = next(actions.OnClosed);
    event.Reward = next([=] { actions.OnReward(true); });
    m_AdsPlatform->ShowRewardedVideoAd(placeId, event);
}

} // namespace KorvaneFramework::Runtime
