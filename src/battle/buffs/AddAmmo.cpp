/*
 * Turns a rate of bullets a second into whole bullets, rounding up and carrying the difference
 * over in CacheAmmoCount.
 */
#include "battle/buffs/BuffSystem.h"
#include "battle/combat/WeaponData.h"
#include "engine/ecs/Step.h"

namespace Dusktide {

class AddAmmoBuffSystem final : public BuffSystem<AddAmmo> {
    void UpdateBuff(float dt) override {
        ForEach([dt](AddAmmo& ammo, TotalBullet& supply) {
            ammo.CacheAmmoCount += dt * static_cast<float>(ammo.PerAmmoCount);
            if (ammo.CacheAmmoCount < 1) return;
            // With 1.2 gathered, 2 bullets are given and -0.8 stays, so the next come after 1.8
            // more.
            const float bullets = std::ceil(ammo.CacheAmmoCount); // what is too much is paid back afterwards
            supply.Count += static_cast<int>(bullets);
            ammo.CacheAmmoCount -= bullets;
        });
    }
};

} // namespace Dusktide

SYSTEM(Dusktide::AddAmmoBuffSystem)
