/*
 * Builds the level map from the player's progress: signs for unlocked and limited levels, lines
 * from won levels to those that follow, and markers on the open ones. Showing the map or changing
 * the language leads through OnEnter to a delayed Build, while OpenLand builds at once. What is
 * loaded goes through Place, which keeps the handles in m_Placed until Clear releases them. Signs
 * enter SignDictionary only when loaded, so replaced ones are removed after the whole batch has
 * arrived.
 */
#include "levels/map/LevelScene.h"

#include "engine/draw/Camera.h"
#include "engine/ui/Image.h"
#include "framework/build/BuildConfiguration.h"
#include "framework/debug/Log.h"
#include "framework/localization/Language.h"
#include "levels/hud/Main.h"
#include "levels/map/LevelLine.h"
#include "levels/touch/SpawnQuad.h"
#include "playerdata/UserData.h"
#include "tables/ConfigComponent.h"
#include "tables/Game.h"
#include "tables/levels/ChapterDatabase.h"

namespace Dusktide {

using namespace KorvaneFramework;
using namespace KorvaneFramework::Runtime;

namespace {

const ChapterDatabase& Chapters() { return *ConfigComponent::Get<ChapterDatabase>(); }

bool IsUnlocked(int levelId) { return std::ranges::count(UserData::Instance().UnlockLevelIds, levelId) > 0; }
bool IsWon(int levelId) { return UserData::Instance().GetCompleteLevelDetail(levelId); }

// Stories are told once; limited offers have places of their own.
bool StandsOnMap(const LevelDataConfig& level) {
    // A level not yet won stands here whatever its type; of the won ones, stories and limited
    // offers go.
    return !IsWon(level.Id) || (level.LevelType != LevelType::TimeLimit && level.LevelType != LevelType::Story);
}

const LevelDataConfig* LevelAt(size_t chapter, size_t index) {
    const auto& chapters = Chapters().ChapterConfigs;
    if (chapter >= chapters.size() || index >= chapters[chapter].Levels.size()) return nullptr;
    return &chapters[chapter].Levels[index];
}

// The land that the player may look at, by chapter.
struct View {
    float Middle, Width;
};
// Each view starts at -21, and later ones reach further right: the first spans -21 to -1, the
// second ends at 7, the third at 13.5, the last two at 19.
constexpr View Views[] = {{-11, 20}, {-7, 28}, {-3.75f, 34.5f}, {-1, 40}, {-1, 40}};
constexpr float ViewHeight = 30;

} // namespace

void LevelScene::OnCreate() { Current = this; }

void LevelScene::OnStart() {
    RegisterUIMessageReceiver("ChangeLanguage", [this](const std::any& data) {
        // The names on the signs are set as they load, so a new language needs a new build. A
        // hidden map gets one anyway when it is shown.
        if (std::any_cast<Language>(&data) && Owner().IsActiveInHierarchy()) OnEnter();
    });
}

void LevelScene::SetLevelMapVisible(bool visible) {
    if (Current) Current->SetVisible(visible);
}

void LevelScene::SetVisible(bool visible) {
    Owner().SetActive(visible);
    if (visible)
        OnEnter();
    else
        Clear();
}

void LevelScene::Clear() {
    for (const AssetHandle& placed : std::exchange(m_Placed, {})) placed.Release();
    SignDictionary.clear();
}

void LevelScene::OnEnter() {
    SignDictionary.clear();
    // Two calls in quick succession must not build twice, so a wait still running is given up.
    // Signs of an earlier build stay until Build clears them.
    m_Building.Stop();
    m_Building = Start(BuildSoon());
    HandleWithCameraPos();
    Clouds->SetActive(true);
    PlayClouds(1);
    Log::Debug("LevelScene");
}

void LevelScene::OpenLand() {
    if (!IsLevelMapVisible()) return;
    Current->HandleWithCameraPos();
    Current->PlayClouds(0);
    Current->Build();
}

void LevelScene::PlayClouds(float from) {
    UnlockMapAnimator->Play(Format("Chapter{0}", UserData::Instance().CurrentChapterIndex + 1), from);
}

void LevelScene::HandleWithCameraPos() {
    const UserData& player = UserData::Instance();
    // A chapter without a view leaves the map's bounds, the camera's place and its zoom as they
    // are.
    if (player.CurrentChapterIndex < 0 || player.CurrentChapterIndex >= std::ssize(Views)) return;
    const View view = Views[player.CurrentChapterIndex];
    SpawnQuad& touch = SpawnQuad::Instance();
    touch.SetMapRect({view.Middle - view.Width / 2, -ViewHeight / 2, view.Width, ViewHeight}, player.LevelMapCameraPos);
    touch.SetVirtualCameraOrthographicSize(player.LevelMapCameraOrthographicSize);
}

Routine LevelScene::BuildSoon() {
    constexpr int frames = 5; // what was asked for meanwhile is there then
    for (int i = 0; i < frames; ++i) co_await NextFrame();
    Build();
}

void LevelScene::Build() {
    Clear();

    std::vector<AssetHandle> signs;
    for (const int id : UserData::Instance().UnlockLevelIds)
        if (const LevelDataConfig* level = Chapters().FindLevelDataConfig(id); level && StandsOnMap(*level))
            signs.push_back(GenerateSign(*level));
    for (const ChapterInfo& chapter : UserData::Instance().UserWorld.ChapterInfos)
        for (const LevelInfo& info : chapter.LimitLevelInfos) {
            // These stand where the player's data says, not the table, and only while their status
            // is None. The info is copied into the callback, which runs after the load.
            const LevelDataConfig* level = Chapters().FindLevelDataConfig(info.Id);
            if (!level || info.LevelStatus != LevelStatus::None) continue;
            signs.push_back(GenerateSign(
                *level, info.Position, [info](Sign& sign) { sign.LevelInfo = info; }, false));
        }
    constexpr size_t testChapter = 5;
    if (BuildConfiguration::Instance().BuildForTest && Chapters().ChapterConfigs.size() > testChapter)
        for (const LevelDataConfig& level : Chapters().ChapterConfigs[testChapter].Levels)
            signs.push_back(GenerateSign(level));

    GenerateAllLines(false);
    ShowNews();
    Start(WaitForReplace(std::move(signs)));
}

// The next level may lie far from the last one.
void LevelScene::ShowNews() {
    SpawnQuad& touch = SpawnQuad::Instance();
    const Float2 half = Camera::Main()->HalfView();
    const Float2 middle = touch.VirtualCamera->Confine(touch.CameraTarget->WorldPosition().Xy());
    const Float2 near = {half.X * 0.6f, half.Y * 0.4f}; // clear of counters and gifts
    const LevelDataConfig* news = nullptr;
    for (const int id : UserData::Instance().UnlockLevelIds) {
        const LevelDataConfig* level = Chapters().FindLevelDataConfig(id);
        if (!level || IsWon(id)) continue;
        const Float2 away = level->Position.Xy() - middle;
        // One open level in sight is enough, and the camera stays. Otherwise the last one in the
        // list of unlocked levels becomes the aim.
        if (std::abs(away.X) < near.X && std::abs(away.Y) < near.Y) return;
        news = level;
    }
    if (!news) return;
    // What lies at the upper end of the land can't come down to the middle: it stands beside the chapter's card then.
    Float3 aim = news->Position;
    // With half a view of 10 by 5, near.Y is 2. A level at height 14 that Confine brings down to
    // 10 lies 4 above the middle, so the camera aims 4 further left and the level appears to the
    // right.
    if (aim.Y - touch.VirtualCamera->Confine(aim.Xy()).Y > near.Y) aim.X -= half.X * 0.4f;
    touch.MoveTargetTo(aim);
}

Routine LevelScene::WaitForReplace(std::vector<AssetHandle> signs) {
    for (const AssetHandle& sign : signs) co_await Completed(sign);
    ReplaceSigns();
}

void LevelScene::ReplaceSigns() {
    std::vector<int> levels;
    // The ids are copied because the loop below erases signs. A replaced sign still removes the
    // one it replaces: if 3 takes the place of 2 and 2 that of 1, only 3 stays.
    for (const auto& [id, sign] : SignDictionary) levels.push_back(id);
    for (const int id : levels) {
        const auto replaced = SignDictionary.find(Chapters().FindLevelDataConfig(id)->ReplaceSceneId);
        if (replaced == SignDictionary.end()) continue;
        if (replaced->second) replaced->second->Destroy();
        SignDictionary.erase(replaced);
    }
}

void LevelScene::ShowAllLevels() {
    // With isDebug the signs don't tell their entry stories, and lines may also lead to locked
    // levels, though they still start only at won ones.
    for (const ChapterConfig& chapter : Chapters().ChapterConfigs)
        for (const LevelDataConfig& level : chapter.Levels) GenerateSign(level, true);
    GenerateAllLines(true);
}

Routine LevelScene::CreateLevel() {
    std::map<int, const LevelDataConfig*> levels; // in the order of the story
    for (const LevelDataConfig& level : Chapters().ChapterConfigs.front().Levels)
        if (level.IsOfCampaign()) levels[level.Order] = &level;
    for (auto at = levels.begin(); at != levels.end(); ++at) {
        GenerateSign(*at->second, true);
        if (std::next(at) != levels.end()) CreateLiner(*at->second, std::next(at)->second->Id);
        // One sign a second: with four levels, ChapterStory opens after 4 + 2 = 6 seconds.
        co_await Seconds(1);
    }
    co_await Seconds(2);
    Game::MainHUD->Owner().Find("ChapterStory")->SetActive(true);
}

void LevelScene::CreateLiner(const LevelDataConfig& level, int nextLevelId) {
    const LevelDataConfig* next = Chapters().FindLevelDataConfig(nextLevelId);
    if (!next) return;
    Place("Scene/Level/LevelLine.prefab", [from = level.Position, to = next->Position](Object& object) {
        auto& line = *object.Get<LevelLine>();
        line.SetPoints(from, from);
        TweenValue(&line, 0, 1, 1, [=, &line](float share) { line.SetPoints(from, from + (to - from) * share); });
    });
}

void LevelScene::GenerateAllLines(bool isDebug) {
    constexpr std::pair<size_t, size_t> roots[] = {{0, 2}, {1, 0}, {2, 0}, {3, 0}};
    for (const auto& [chapter, index] : roots)
        if (const LevelDataConfig* root = LevelAt(chapter, index)) GenerateLevelLine(*root, isDebug);
}

int LevelScene::GenerateLevelLine(const LevelDataConfig& level, bool isDebug) {
    // Lines leave only won levels. The walk ends here, with a marker if the level is unlocked.
    if (!IsWon(level.Id)) {
        if (IsUnlocked(level.Id)) PlaceMarker(level);
        return 0;
    }
    // m_Path holds just the way to this level, so two branches may meet in one. Only a level that
    // is already on its own way is a loop, and without this check the recursion wouldn't end.
    if (std::ranges::count(m_Path, level.Id)) {
        Log::Error("The lines of the map lead from level {0} back to itself.", level.Id);
        return 0;
    }
    m_Path.push_back(level.Id);
    int lines = 0;
    for (const int id : level.NextLineLevel) {
        const LevelDataConfig* next = Chapters().FindLevelDataConfig(id);
        if (!next || next->LevelType == LevelType::TimeLimit) continue;
        const bool isUnlocked = IsUnlocked(id);
        if (!isDebug && (!isUnlocked || !StandsOnMap(*next))) continue;
        GenerateLevelLine(*next, isDebug);
        // A locked level gets here only with isDebug. An unlocked one had its marker from the call
        // above.
        if (!isUnlocked && !IsWon(id)) PlaceMarker(*next);
        Place("Scene/Level/LevelLine.prefab", [from = level.Position, to = next->Position](Object& line) {
            line.Get<LevelLine>()->SetPoints(from, to);
        });
        ++lines;
    }
    m_Path.pop_back();
    return lines;
}

void LevelScene::PlaceMarker(const LevelDataConfig& level) {
    // Smaller depths are in front: lines lie at 1, signs near 0, markers at -1.
    const Float3 above{level.Position.X, level.Position.Y + 1.135f, -1};
    Place("Scene/Level/NewLevel_active.prefab", [above](Object& marker) { marker.LocalPosition = above; });
}

AssetHandle LevelScene::Place(const char* address, std::function<void(Object&)> onLoad) {
    const AssetHandle handle = Assets::Instantiate(address, *Map);
    // Kept before the load is done, so that Clear can release it even then. If there is no
    // instance, onLoad isn't called.
    m_Placed.push_back(handle);
    handle.OnComplete(this, [onLoad = std::move(onLoad)](const AssetHandle& load) {
        if (Object* instance = load.Instance()) onLoad(*instance);
    });
    return handle;
}

void LevelSceneKey::OnCreate() {
    for (Object* object : Owner().Children()) ScenesObjectsDic[object->Name] = object;
}

void LevelSceneKey::OnEnable() {
    const auto& keys = UserData::Instance().LevelSceneUnlockKeys;
    // Keys are looked at when the scenery is enabled: one gained while it is shown counts from the
    // next time.
    for (const auto& [key, object] : ScenesObjectsDic)
        if (object) object->SetActive(std::ranges::count(keys, key) > 0);
}

} // namespace Dusktide
