/*
 * Finds an animator by its exact name, row by row; the first match wins, and no match gives null.
 */
#include "tables/sprites/SpriteSheetDatabase.h"

#include <algorithm>

namespace Dusktide {

const SpriteSheetAnimator* SpriteSheetDatabase::FindAnimator(std::string_view name) const {
    const auto found = std::ranges::find(SpriteSheetAnimators, name, &SpriteSheetAnimator::Name);
    return found == SpriteSheetAnimators.end() ? nullptr : &*found;
}

} // namespace Dusktide
