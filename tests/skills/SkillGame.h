/*
 * Sets up a battle for the skill tests: it equips two skills, starts the level, moves the camera
 * to a fixed spot and clears away humans and doors. Tests then spawn their own units around Middle
 * and act through the two Tap overloads, one for buttons and one for places on the field. IsReady
 * and IsArmed read what the button shows.
 */
#pragma once

#include "battle/map/BuildingData.h"
#include "battle/units/UnitFactory.h"
#include "engine/draw/Camera.h"
#include "levels/LevelGame.h"
#include "levels/touch/SpawnQuad.h"
#include "skills/SkillBar.h"

namespace Dusktide {

// A quiet street, empty but for whom the test puts there, and a player with these two skills.
struct SkillGame : LevelGame {
    static constexpr Float2 Middle{0.5f, -10.5f};
    CharacterSkillButton &A, &B;

    // The order of the members matters: A is initialized first and its Begin starts the level, so
    // SkillBar::Current is there when B is bound.
    explicit SkillGame(int a = 1, int b = 3) : A(*Begin(a, b).SkillA), B(*SkillBar::Current->SkillB) {}

    static Entity Unit(int team, Float2 at, int id = -1) {
        const int usual = team == Constant::PlayerZombieTeamId ? Constant::DefaultZombieUnitId : 0;
        return UnitFactory::SpawnUnitEntity(team, id == -1 ? usual : id, {at.X, at.Y, 0});
    }
    static Entity Zombie(Float2 at = Middle) { return Unit(Constant::PlayerZombieTeamId, at); }
    static Entity Human(Float2 at = Middle) { return Unit(Constant::HumanTeamId, at); }

    static bool IsReady(const CharacterSkillButton& button) { return button.Button->Interactable; }
    static bool IsArmed(const CharacterSkillButton& button) { return button.Active->IsActive(); }
    static void Tap(CharacterSkillButton& button) {
        if (IsReady(button)) button.Button->Invoke();
        // Waits for the logic to load, so that a following tap on the field meets a skill that can
        // answer. A tap that disarms ends the wait at once.
        EXPECT_TRUE(Until([&] { return !IsArmed(button) || button.Logic(); }, 30));
        Frames();
    }
    static void Tap(Float2 at) {
        const Float2 screen = Camera::Main()->WorldToScreen({at.X, at.Y, 0});
        EventSystem::Press(0, screen);
        EventSystem::Release(0, screen);
    }

private:
    SkillBar& Begin(int a, int b) {
        Player().EquipCharacterSkill = {a, b};
        for (const int id : {a, b})
            if (id != -1) Player().UnlockSkill(id);
        AddGoal("never", {{"never", "", GoalType::Comment, {}}});
        Start();
        Frames(60);
        // Tap turns places into screen points, so the camera has to look at Middle first.
        SpawnQuad::Instance().CameraTarget->SetWorldPosition({Middle.X, Middle.Y, 0});
        Frames(60);
        World::Current().Destroy(Humans());
        World::Current().Destroy(World::Current().Entities(With<DoorData>)); // else they draw the dead
        return *SkillBar::Current;
    }
};

} // namespace Dusktide
