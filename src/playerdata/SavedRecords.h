#pragma once

#include "engine/core/Math.h"
#include "engine/reflect/Reflect.h"
#include "tables/player/MotherBaseFreePersonChatDatabase.h"

// Small records that are saved with the player and belong to skills, skins, the story and the home base.

namespace Dusktide {

using namespace Engine;

struct AvatarData {
    int AvatarId = 0;
    int AvatarBackgroundId = 0;

    void Random();
};
REFLECT(AvatarData, AvatarId, AvatarBackgroundId)

struct CharacterSkill {
    int Id = 0;
    int Level = 1;
};
REFLECT(CharacterSkill, Id, Level)

struct EquipCharacterSkill { // -1: an empty slot
    int SkillA = -1;
    int SkillB = -1;

    bool HasAny() const { return SkillA != -1 || SkillB != -1; }
    // One skill never sits in both.
    void SetSkillA(int id) { Equip(id, SkillA, SkillB); }
    void SetSkillB(int id) { Equip(id, SkillB, SkillA); }

private:
    static void Equip(int id, int& slot, int& other) {
        if (other == id) other = -1;
        slot = id;
    }
};
REFLECT(EquipCharacterSkill, SkillA, SkillB)

struct MainStoryDetail {
    std::string StoryId;
    bool IsComplete = false;
    bool NotUnlock = false; // it was completed before it was unlocked
};
REFLECT(MainStoryDetail, StoryId, IsComplete, NotUnlock)

struct UnitSkinData { // of one kind of unit; -1: none
    int UsingSkinId = -1;
    int UsingSkinIndex = -1;
    std::vector<int> UnLockSkinList; // ascending
};
REFLECT(UnitSkinData, UsingSkinId, UsingSkinIndex, UnLockSkinList)

struct ResearchData {
    float ResearchValue = 0;
    bool IsUnLock = false;
};
REFLECT(ResearchData, ResearchValue, IsUnLock)

struct SoulResearchData { // of one person of the draw-idea game
    bool IsUnLock = false;
    std::vector<ResearchData> researchDatas;
};
REFLECT(SoulResearchData, IsUnLock, researchDatas)

struct MotherBaseFreePersonData { // somebody who walks around the home base
    int UnitId = 0;
    Float3 Position;
    float ChatProbability = 0;
    ChatPersonStyle ChatStyle = ChatPersonStyle::Human;
    bool HasChatting = false; // today
    std::vector<std::string> Guids;
};
REFLECT(MotherBaseFreePersonData, UnitId, Position, ChatProbability, ChatStyle, HasChatting, Guids)

} // namespace Dusktide
