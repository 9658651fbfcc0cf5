/*
 * Draws the people of the research view and the rows of whoever is chosen, and takes the payment
 * that begins a person's research. OnCreate hooks each glass to Choose, which either pays through
 * Begin or moves m_CurrentTabPerson and redraws. UpdateResearchData redraws glasses, rows and
 * fragment count, all read afresh from UserData. While the bar of a new research runs,
 * m_IsThinking keeps Choose shut, and the redraw waits for the bar's end.
 */
#include "home/research/UpgradeResearchCenterLogic.h"

#include "engine/core/Format.h"
#include "engine/scene/Tween.h"
#include "framework/audio/AudioComponent.h"
#include "framework/localization/LocalizationComponent.h"
#include "home/research/UpgradeResearchFragmentItem.h"
#include "playerdata/UserData.h"
#include "playerdata/save/PlayerSave.h"
#include "tables/ConfigComponent.h"
#include "tables/Game.h"
#include "tables/Words.h"
#include "ui/widgets/Sparks.h"

namespace Dusktide {

using KorvaneFramework::Runtime::AudioEnum;
namespace {

constexpr int ToBegin = 5;

const SoulFragmentConfig& ConfigOf(DrawIdeaPerson person) {
    return *ConfigComponent::Get<SoulFragmentDatabase>()->FindSoulFragmentConfig(person);
}

// Looks without inserting: the bare presence of a key in DrawIdeaFragments makes a person known,
// so operator[] here would unveil somebody of whom there are no fragments.
int FragmentsOf(DrawIdeaPerson person) {
    const auto& fragments = UserData::Instance().DrawIdeaFragments;
    const auto found = fragments.find(person);
    return found == fragments.end() ? 0 : found->second;
}

bool HasBegun(DrawIdeaPerson person) {
    const auto& research = UserData::Instance().SoulResearchs;
    const auto found = research.find(person);
    return found != research.end() && found->second.IsUnLock;
}

} // namespace

void UpgradeResearchSoul::Show(bool isChosen) {
    constexpr Color silhouette{0.16f, 0.19f, 0.28f, 1};
    const SoulFragmentConfig& config = ConfigOf(Person);
    // Known means that an entry exists, even at zero, so somebody whose last fragment is spent
    // keeps face and name.
    const bool isKnown = UserData::Instance().DrawIdeaFragments.contains(Person), hasBegun = HasBegun(Person);
    Figure->Sprite = SpriteAtlas::Find(config.CharacterSprite);
    Figure->Color = isKnown ? White : silhouette;
    Frame->SetActive(isChosen && hasBegun);
    Label->Content = isKnown ? config.Name : "???";
    // Label and Price are exact opposites: the price stands in for the name only while the person
    // is known and has not begun.
    Label->Owner().SetActive(hasBegun || !isKnown);
    Price->SetActive(isKnown && !hasBegun);
    SoulIcon->Sprite = SpriteAtlas::Find(config.SoulSpriteOrdinary);
    const int owned = FragmentsOf(Person);
    // With 3 fragments this reads "3 / 5"; from 5 on it is just the price, "5".
    PriceText->Content = owned < ToBegin ? Format("{0} / {1}", owned, ToBegin) : std::to_string(ToBegin);
    Tip->SetActive(UpgradeResearchCenterLogic::CanBegin(Person));
}

// Choose asks this before it pays, and Show before it lights the tip, so the two agree. Having
// begun is checked by itself because the turn stays on the last person once nobody follows.
bool UpgradeResearchCenterLogic::CanBegin(DrawIdeaPerson person) {
    return UserData::Instance().CurrentUnLockDrawPerson == person && !HasBegun(person) &&
           FragmentsOf(person) >= ToBegin;
}

void UpgradeResearchCenterLogic::OnCreate() {
    for (const Ref<UpgradeResearchSoul>& soul : ResearchSouls)
        soul->Get<Button>()->Clicked.Add(this, [this, soul] { Choose(*soul); });
}

void UpgradeResearchCenterLogic::UpdateResearchData() {
    for (const Ref<UpgradeResearchSoul>& soul : ResearchSouls) soul->Show(soul->Person == m_CurrentTabPerson);
    ShowRows();
    ShowFragments();
}

void UpgradeResearchCenterLogic::Choose(UpgradeResearchSoul& soul) {
    if (m_IsThinking) return;
    Game::Audio->PlayUISound(AudioEnum::UISound_IronBtn);
    // Paying goes before choosing: a tap on a glass that can begin is a payment, and Begin chooses
    // the person itself once the bar is full.
    if (CanBegin(soul.Person)) return Begin(soul);
    if (!UserData::Instance().DrawIdeaFragments.contains(soul.Person)) return;
    m_CurrentTabPerson = soul.Person;
    UpdateResearchData();
}

// Paid and saved at once, with whose turn is next; the thinking is for show.
void UpgradeResearchCenterLogic::Begin(UpgradeResearchSoul& soul) {
    UserData& player = UserData::Instance();
    player.DrawIdeaFragments[soul.Person] -= ToBegin;
    player.SoulResearchs[soul.Person].IsUnLock = true;
    const auto persons = EnumValues<DrawIdeaPerson>();
    // The turn passes on in the order of the enum. After the last person it stays where it is, and
    // CanBegin then fails on HasBegun.
    const auto next = std::ranges::find(persons, soul.Person) + 1;
    if (next != persons.end()) player.CurrentUnLockDrawPerson = *next;
    PlayerSave::SaveGame();

    m_IsThinking = true;
    soul.Tip->SetActive(false);
    Object& bar = *soul.Thinking->Owner().Parent();
    bar.SetActive(true);
    TweenValue(this, 0, 1, 2, [&soul](float way) { soul.Thinking->FillAmount = way; })
        .SetEase(Ease::Linear)
        .OnComplete([this, &soul, &bar] {
            // Freed before the redraw. The person is chosen only now, so until the bar is full the
            // rows stay those of the one chosen before.
            m_IsThinking = false;
            bar.SetActive(false);
            m_CurrentTabPerson = soul.Person;
            Game::Audio->PlayUISound(AudioEnum::UISound_Inspiration);
            BurstSparks(soul.Figure->Owner(), soul.SoulIcon->Sprite, 16);
            UpdateResearchData();
        });
}

// What research has been done keeps its place when the table grows.
void UpgradeResearchCenterLogic::ShowRows() {
    Object& pattern = **ScrollContent->Children().begin();
    for (Object* row : ScrollContent->Children())
        if (row != &pattern) row->Destroy();
    const bool hasBegun = HasBegun(m_CurrentTabPerson);
    Hint->Owner().SetActive(!hasBegun);
    if (!hasBegun) {
        const DrawIdeaPerson next = UserData::Instance().CurrentUnLockDrawPerson;
        Hint->Content = next == m_CurrentTabPerson
                            ? Words("[UpgradeResearchCenterLogic.Hint]")
                            : Format(Words("[UpgradeResearchCenterLogic.Turn]"), ConfigOf(next).Name);
        return;
    }
    const size_t awards = ConfigOf(m_CurrentTabPerson).SoulAwards.size();
    // Must come before Init, whose UpdateUIShow reads researchDatas with at(). With 2 parts saved
    // and 4 in the table, the first 2 keep their progress and 2 fresh ones are added.
    UserData::Instance().SoulResearchs[m_CurrentTabPerson].researchDatas.resize(awards);
    for (size_t award = 0; award < awards; ++award) {
        Object& row = pattern.Clone(*ScrollContent);
        row.Name = std::to_string(award);
        row.SetActive(true);
        auto& item = *row.Get<UpgradeResearchFragmentItem>();
        item.Init(m_CurrentTabPerson, award);
        // All rows draw on the same fragments, so one spent in this row may turn the buttons of
        // the others grey.
        item.OnResearch.Add(this, [this] {
            ShowFragments();
            for (auto* each : ScrollContent->GetAllInChildren<UpgradeResearchFragmentItem>()) each->UpdateUIShow();
        });
    }
}

void UpgradeResearchCenterLogic::ShowFragments() {
    const SoulFragmentConfig& config = ConfigOf(m_CurrentTabPerson);
    SoulHead->Sprite = SpriteAtlas::Find(config.SoulSpriteOrdinary);
    FragmentNum->Content = std::to_string(FragmentsOf(m_CurrentTabPerson));
    TopTitle->Content = config.Name;
}

} // namespace Dusktide
