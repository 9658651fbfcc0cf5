#pragma once

#include "engine/core/Math.h"
#include "engine/ecs/System.h"

namespace Dusktide {

using namespace Engine;

struct WeaponData;

// Puts weapons into hands, swings blades and spears, and takes away what is dropped. Guns are left to GunSystem.
class WeaponSystem final : public System {
public:
    static constexpr int Unlimited = -1;

    // On the main thread. `pos` is the grip, from the holder's feet; the secondary weapon is carried on the back.
    static void CreateWeapon(Entity holder, int weaponIndex, Float3 pos, int totalBullet, bool isSecondary);

    static bool IsInHand(Entity weapon, const WeaponData& data); // of somebody who can use it

private:
    void OnUpdate() override;
    void SwitchHands();
    void Carry();
    void BeginAttacks();
    void Swing();
    void Thrust();
    void Hit();
    void Drop();
};

} // namespace Dusktide
