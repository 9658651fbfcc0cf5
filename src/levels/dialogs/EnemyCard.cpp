/*
 * Fills a card with the pictures of an enemy's unit and weapon, found in the tables by their ids.
 */
#include "levels/dialogs/EnemyCard.h"

#include "tables/ConfigComponent.h"
#include "tables/units/UnitDatabase.h"
#include "tables/units/WeaponDatabase.h"

namespace Dusktide {

namespace {

void ShowPicture(Image& image, SpritePtr sprite) {
    image.Sprite = std::move(sprite);
    // An image without a sprite is switched off, so a reused card doesn't keep the last enemy's
    // picture.
    image.SetEnabled(image.Sprite != nullptr);
}

} // namespace

void EnemyCard::Show(const EnemyInfoConfig* enemy) {
    Owner().SetActive(enemy != nullptr);
    if (!enemy) return;
    const UnitDataConfig* unit = ConfigComponent::Get<UnitDatabase>()->FindUnit(enemy->UnitId);
    const WeaponDataConfig* weapon = ConfigComponent::Get<WeaponDatabase>()->FindWeapon(enemy->WeaponId);
    ShowPicture(*Unit, unit ? SpriteAtlas::Find(unit->Sprite) : nullptr);
    ShowPicture(*Weapon, weapon ? SpriteAtlas::Load("battle")->GetSprite(weapon->Sprite) : nullptr);
    // A unit that isn't in the table has this sign in place of its picture. A missing weapon
    // merely leaves a gap.
    Unknown->SetActive(!unit);
    Danger->SetEnabled(enemy->IsDangerous);
}

} // namespace Dusktide
