#pragma once

#include "engine/ecs/Entity.h"
#include "engine/scene/Component.h"
#include "tables/Value.h"

namespace Dusktide {

using namespace Engine;

// A stand with one human who fires when he is told to.
class ShootingRange final : public Component {
public:
    int UnitId = 0;
    int WeaponId = -1; // -1: what the unit carries anyway

    Entity Shooter;
    Value ShootTime; // seconds that are left of it
    bool IsShoot = false;

    void GenerateShooter(); // in place of the one before
    void Shoot(int seconds);
    void ShootOnce(); // with a new weapon
    void Switch();    // to his other weapon

protected:
    void OnUpdate() override;

private:
    void Shoot();
    Entity Gun() const; // in his hands; none where that isn't a gun
};
REFLECT_DERIVED(ShootingRange, Component, UnitId, WeaponId)

} // namespace Dusktide
