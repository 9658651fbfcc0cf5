/*
 * Turns short texts into a staged battle, runs it, and saves its pictures while printing each
 * unit's health. SaveField sorts the texts into alert value, scene, skill and squads, starts a
 * copy of level 0 with its goals removed, and then places the squads. During the shooting a
 * callback plays the skill's taps and prints health at the wanted seconds. The entities stored in
 * Squad::Units tie the placing to the printing. PlaceSquad uses the same reading and placing for a
 * world that is already running.
 */
#include "level/Field.h"

#include "battle/buffs/Buffs.h"
#include "battle/combat/Dead.h"
#include "battle/units/UnitData.h"
#include "battle/units/UnitFactory.h"
#include "engine/assets/Json.h"
#include "engine/draw/Camera.h"
#include "level/LevelPlay.h"
#include "levels/hud/Main.h"
#include "levels/touch/SpawnQuad.h"
#include "playerdata/UserData.h"
#include "skills/SkillBar.h"
#include "tables/ConfigComponent.h"
#include "tables/Game.h"
#include "tables/levels/ChapterDatabase.h"
#include "tables/units/UnitDatabase.h"

#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <functional>
#include <optional>
#include <stdexcept>

namespace Dusktide {

// Buffs that no table gives.
REFLECT(Dizziness, Time)
struct DizzinessBuffVariable : BuffVariable<Dizziness> {};
// The struct's name matters: FindSpeciality appends BuffVariable to the word after a plus, so
// Dizziness in a squad's text leads to this type.
REFLECT_DERIVED(DizzinessBuffVariable, BuffVariableBase, Value)
REFLECT(ElectricShock, Time, Atk, AttackInterval)
struct ElectricShockBuffVariable : BuffVariable<ElectricShock> {};
REFLECT_DERIVED(ElectricShockBuffVariable, BuffVariableBase, Value)
REFLECT(Stealth, Time)
struct StealthBuffVariable : BuffVariable<Stealth> {};
REFLECT_DERIVED(StealthBuffVariable, BuffVariableBase, Value)
REFLECT(Blinding, Time, MissProbability)
struct BlindingBuffVariable : BuffVariable<Blinding> {};
REFLECT_DERIVED(BlindingBuffVariable, BuffVariableBase, Value)
REFLECT(Heal, Time, Value)
struct HealBuffVariable : BuffVariable<Heal> {};
REFLECT_DERIVED(HealBuffVariable, BuffVariableBase, Value)

} // namespace Dusktide

using namespace Dusktide;

namespace {

// A squad as it is written: 8*policeman+SlowDown{"Time":3}@0,2
struct Squad {
    // Stays 1 when the text has no star.
    int Count = 1;
    std::string Name;
    std::vector<std::shared_ptr<ComponentVariableBase>> Specialities;
    // Empty means that the squad is lined up by Rows.
    std::optional<Float2> At;
    std::vector<Entity> Units; // once they stand there
};

// Builds the JSON of a component by its class name: SlowDown with {"Time":3} becomes {"Class":
// "SlowDownBuffVariable", "Value": {"Time":3}}. Without values the Value key is left out
// altogether. Buffs are tried first, so a name that is both a buff and a unit's logic gives the
// buff.
std::shared_ptr<ComponentVariableBase> FindSpeciality(const std::string& name, const std::string& values) {
    const auto json = [&](const char* kind) {
        return "{\"Class\": \"" + name + kind + "\"" + (values.empty() ? "" : ", \"Value\": " + values) + "}";
    };
    if (FindType(name + "BuffVariable")) return FromJson<std::shared_ptr<BuffVariableBase>>(json("BuffVariable"));
    if (FindType(name + "LogicVariable"))
        return FromJson<std::shared_ptr<UnitLogicVariableBase>>(json("LogicVariable"));
    throw std::runtime_error("there is neither a buff nor a unit's logic called " + name);
}

// Cuts the text from both ends. 8*policeman+SlowDown{"Time":3}@0,2 first loses @0,2 to At, then 8*
// to Count; what remains before the first plus is the name, and each further plus starts a
// speciality. A plus, star or @ therefore has a meaning wherever it stands, inside the braces too.
Squad ReadSquad(std::string text) {
    Squad squad;
    if (const size_t at = text.rfind('@'); at != text.npos) {
        float x = 0, y = 0;
        if (std::sscanf(text.c_str() + at, "@%f,%f", &x, &y) != 2) throw std::runtime_error("no place in " + text);
        squad.At = {x, y};
        text.resize(at);
    }
    if (const size_t star = text.find('*'); star != text.npos) {
        squad.Count = std::atoi(text.c_str());
        text.erase(0, star + 1);
    }
    // When find fails it returns npos, the largest size_t, so min turns "not found" into the end
    // of the text. The same trick is used for the next plus and for the brace.
    const size_t end = std::min(text.find('+'), text.size());
    squad.Name = text.substr(0, end);
    for (size_t plus = end; plus < text.size();) {
        const size_t next = std::min(text.find('+', plus + 1), text.size());
        const std::string speciality = text.substr(plus + 1, next - plus - 1);
        const size_t brace = std::min(speciality.find('{'), speciality.size());
        squad.Specialities.push_back(FindSpeciality(speciality.substr(0, brace), speciality.substr(brace)));
        plus = next;
    }
    return squad;
}

// "The Great Orlo" and "unit_orlo" are TheGreatOrlo and orlo.
bool IsNamed(std::string_view name, const std::string& wanted) {
    // Underscores stay, so a sprite matches only when the caller puts unit_ before the wanted
    // name, as FindUnit does.
    const auto plain = [](std::string text) {
        std::erase_if(text, [](char c) { return c == ' ' || c == '-'; });
        std::ranges::transform(text, text.begin(), [](char c) { return static_cast<char>(std::tolower(c)); });
        return text;
    };
    return plain(std::string(name)) == plain(wanted);
}

// Takes a name, a sprite without its unit_ prefix, or an id written as a number. Humans are
// searched before zombies and the first match wins. The reference points into the unit tables.
const UnitDataConfig& FindUnit(const std::string& name) {
    const auto& [humans, zombies] = *ConfigComponent::Get<UnitDatabase>();
    for (const auto* side : {&humans, &zombies})
        for (const UnitDataConfig& unit : *side)
            if (IsNamed(unit.Name, name) || IsNamed(unit.Sprite, "unit_" + name) || std::to_string(unit.UnitId) == name)
                return unit;
    throw std::runtime_error("there is no unit called " + name);
}

// The horde stands in rows below the middle of the field, defenders above it.
class Rows {
public:
    // Seven to a row: columns 0 to 6 stand at x 0, -1, 1, -2, 2, -3, 3. The first row is 2.5 from
    // the middle, and the eighth unit opens the next one at 3.5, below or above according to
    // m_Side.
    Float2 Next() {
        constexpr int columns = 7;
        const int row = m_Count / columns, column = m_Count % columns;
        ++m_Count;
        const int side = column % 2 ? -(column + 1) / 2 : column / 2; // from the middle outwards
        return {static_cast<float>(side), m_Side * (2.5f + static_cast<float>(row))};
    }
    explicit Rows(float side) : m_Side(side) {}

private:
    float m_Side;
    int m_Count = 0;
};

// One Rows for each side serves all squads of the call, so squads without a place queue up behind
// one another instead of overlapping. The count starts afresh with the next call.
void Place(std::vector<Squad>& squads, Float2 middle = {}) {
    Rows horde(-1), defenders(1);
    for (Squad& squad : squads) {
        const UnitDataConfig& unit = FindUnit(squad.Name);
        const bool isZombie = unit.UnitType == UnitType::Zombie;
        const int team = isZombie ? Constant::PlayerZombieTeamId : Constant::HumanTeamId;
        for (int i = 0; i < squad.Count; ++i) {
            // Around a given place units stand five to a row, 0.6 apart, growing right and up: the
            // seventh (i = 6) is at 0.6, 0.6 from it.
            const Float2 beside{static_cast<float>(i % 5) * 0.6f, static_cast<float>(i / 5) * 0.6f};
            const Float2 at = middle + (squad.At ? *squad.At + beside : (isZombie ? horde : defenders).Next());
            const Entity entity = UnitFactory::SpawnUnitEntity(team, unit.UnitId, {at.X, at.Y, 0});
            // The same speciality objects serve the whole squad; each unit gets its component from
            // them.
            for (const auto& speciality : squad.Specialities) speciality->AddComponent(World::Current(), entity);
            squad.Units.push_back(entity);
        }
    }
}

// A skill of the player and where he taps: SpecialDelivery@0,-3@0,5
class SkillUse {
public:
    // A name that matches no skill leaves m_Skill null, which is how SaveField learns that the
    // text is a squad. Each @ with two readable numbers adds a tap, in the order written.
    explicit SkillUse(const std::string& text) {
        const std::string name = text.substr(0, text.find('@'));
        for (const CharacterSkillConfig& skill : ConfigComponent::Get<CharacterSkillDatabase>()->Configs)
            if (IsNamed(skill.Name, name)) m_Skill = &skill;
        for (size_t at = text.find('@'); at != text.npos; at = text.find('@', at + 1))
            if (float x, y; std::sscanf(text.c_str() + at, "@%f,%f", &x, &y) == 2) m_Taps.push_back({x, y});
    }
    bool IsValid() const { return m_Skill; }

    // Needs a valid skill and a running level with its skill bar. The bar is refreshed after the
    // slot is filled, because Play presses the button of SkillA.
    void Equip() const {
        UserData& player = UserData::Instance();
        player.UnlockSkill(m_Skill->Id);
        player.EquipCharacterSkill.SkillA = m_Skill->Id;
        SkillBar::Current->RefreshSkill();
    }
    // Arms it after a second, and taps from then on each half second.
    void Play(int frame) const {
        // Time is counted in half seconds. With SpecialDelivery@0,-3@0,5 the button is pressed at
        // step 2 (1 s), the first tap falls on step 3 (1.5 s, tap 0) and the second on step 4 (2
        // s, tap 1).
        constexpr int step = LevelPlay::FrameRate / 2;
        const int tap = frame / step - 3;
        if (frame == 2 * step) SkillBar::Current->SkillA->Button->Invoke();
        if (frame % step || tap < 0 || tap >= std::ssize(m_Taps)) return;
        // Converted at the moment of the tap, so it follows the camera wherever it is by then.
        const Float2 at = m_Taps[static_cast<size_t>(tap)], screen = Camera::Main()->WorldToScreen({at.X, at.Y, 0});
        EventSystem::Press(0, screen);
        EventSystem::Release(0, screen);
    }

private:
    const CharacterSkillConfig* m_Skill = nullptr;
    std::vector<Float2> m_Taps;
};

// Units that are gone, dead or without HPData count as 0, so the list keeps the squad's full
// number. Healths of 100, 40 and 100 are printed as "100 (2) 40".
void PrintHealth(const char* name, const std::vector<Entity>& units) {
    std::vector<float> health;
    for (const Entity unit : units) {
        const HPData* hp = Exists(unit) && !Has<Dead>(unit) ? TryGet<HPData>(unit) : nullptr;
        health.push_back(hp ? hp->Hp.CurrentValue : 0);
    }
    std::ranges::sort(health, std::greater());
    std::printf("  %s:", name);
    // Sorting has put equal values side by side, so the count over the whole list is also the
    // length of the run to skip.
    for (size_t i = 0, same = 0; i < health.size(); i += same) {
        same = static_cast<size_t>(std::ranges::count(health, health[i]));
        std::printf(same > 1 ? " %.0f (%zu)" : " %.0f", static_cast<double>(health[i]), same);
    }
    std::printf("\n");
}

// Each unit as it was written, then those who came with the scene or since.
void PrintHealth(float second, const std::vector<Squad>& squads) {
    std::vector<Entity> known;
    std::printf("%4.1f s\n", static_cast<double>(second));
    for (const Squad& squad : squads) {
        PrintHealth(squad.Name.c_str(), squad.Units);
        known.insert(known.end(), squad.Units.begin(), squad.Units.end());
    }
    std::vector<Entity> others[2];
    // The comparison picks the list: 1 for the player's zombie team, 0 for any other team.
    for (const Entity unit : World::Current().Entities(With<UnitData, TeamId>, Without<Dead>))
        if (!std::ranges::count(known, unit))
            others[Get<TeamId>(unit).Value == Constant::PlayerZombieTeamId].push_back(unit);
    if (!others[0].empty()) PrintHealth("other defenders", others[0]);
    if (!others[1].empty()) PrintHealth("other zombies", others[1]);
}

// Only prints a hint; the shooting goes on.
void WarnOfPeace() {
    bool hasDefenders = false, hasHorde = false;
    for (const Entity unit : World::Current().Entities(With<UnitData, TeamId>, Without<Dead>))
        (Get<TeamId>(unit).Value == Constant::PlayerZombieTeamId ? hasHorde : hasDefenders) = true;
    if (!hasDefenders || !hasHorde) std::printf("There is nobody to fight: one side is empty.\n");
}

} // namespace

void PlaceSquad(const std::string& text, Float2 middle) {
    std::vector<Squad> squad{ReadSquad(text)};
    Place(squad, middle);
}

bool SaveField(const char* file, const std::vector<float>& seconds, const std::vector<std::string>& texts) {
    LevelPlay play({540, 960});
    std::vector<Squad> squads;
    std::optional<SkillUse> skill;
    std::string scene = "Scene/Level/TestField.scene";
    // A copy, so the changes below do not reach the table.
    LevelDataConfig level = *ConfigComponent::Get<ChapterDatabase>()->FindLevelDataConfig(0);
    level.DefaultAlertValue = 0.5f; // as in most places with guards
    // The order of the tests decides: a text that names a skill is never read as a unit. Of
    // several scenes or skills the last one counts, and a scene's folders are dropped. Unit names
    // are looked up only in Place, so a misspelt one throws after the level has started.
    for (const std::string& text : texts)
        if (std::sscanf(text.c_str(), "alert=%f", &level.DefaultAlertValue) == 1)
            continue;
        else if (text.ends_with(".scene"))
            scene = "Scene/Level/" + std::filesystem::path(text).filename().string();
        else if (const SkillUse use(text); use.IsValid())
            skill = use;
        else
            squads.push_back(ReadSquad(text));

    level.Scene = scene;
    level.Goals.clear();
    level.DefaultGoal.clear();
    level.UseAutoScaleScreenInEnter = false;
    play.Start(level, 1);
    // The battle's interface is shown only when there is a skill button to press.
    Game::MainHUD->Owner().SetActive(skill.has_value());
    if (skill) skill->Equip();
    SpawnQuad::Instance().SetVirtualCameraOrthographicSize(7);
    Place(squads);
    int frame = 0;
    const std::vector<Picture> shots = play.Shoot(seconds, [&] {
        if (skill) skill->Play(frame);
        // The frame is raised after its use, so the first call is second 0 and the check below for
        // frame 2 happens in the second call.
        const float second = static_cast<float>(frame++) / LevelPlay::FrameRate;
        if (frame == 2) WarnOfPeace();
        // Compares floats exactly: a time is printed only if it falls precisely on a frame, as
        // whole seconds do.
        if (std::ranges::count(seconds, second)) PrintHealth(second, squads);
    });
    return LevelPlay::SaveRows(shots, file);
}
