/*
 * Gives the player a random avatar and, drawn separately, a random background from the tables of
 * UserDatabase; an empty table yields id 0, not a draw.
 */
#include "framework/utility/Random.h"
#include "playerdata/SavedRecords.h"
#include "tables/ConfigComponent.h"
#include "tables/player/UserDatabase.h"

namespace Dusktide {

void AvatarData::Random() {
    using KorvaneFramework::Runtime::Utility::Random::GetRandom;
    const UserDatabase& users = *ConfigComponent::Get<UserDatabase>();
    AvatarId = users.AvatarConfigs.empty() ? 0 : GetRandom(users.AvatarConfigs).Id;
    AvatarBackgroundId = users.AvatarBackgroundConfigs.empty() ? 0 : GetRandom(users.AvatarBackgroundConfigs).Id;
}

} // namespace Dusktide
