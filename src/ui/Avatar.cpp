/*
 * Shows a player's face and its background by looking up the two ids of the avatar data in the
 * user tables. Init and UpdateData both end in Refresh.
 */
#include "ui/Avatar.h"

#include "tables/ConfigComponent.h"
#include "tables/player/UserDatabase.h"

#include <algorithm>

namespace Dusktide {
namespace {

template <class Config> SpritePtr PictureOf(const std::vector<Config>& configs, int id) {
    const auto found = std::ranges::find(configs, id, &Config::Id);
    // An unknown id gives null, which replaces the picture shown before.
    return found == configs.end() ? nullptr : SpriteAtlas::Find(found->Value);
}

} // namespace

void Avatar::Init(const AvatarData& value, const std::any& userData) {
    // Refresh reads Value, not the parameter, so the base call has to come first.
    UIObject::Init(value, userData);
    Refresh();
}

void Avatar::UpdateData(const AvatarData& value, const std::any& userData) {
    UIObject::UpdateData(value, userData);
    Refresh();
}

void Avatar::Refresh() {
    const UserDatabase& users = *ConfigComponent::Get<UserDatabase>();
    AvatarImg->Sprite = PictureOf(users.AvatarConfigs, Value.AvatarId);
    BackgroundImg->Sprite = PictureOf(users.AvatarBackgroundConfigs, Value.AvatarBackgroundId);
}

} // namespace Dusktide
