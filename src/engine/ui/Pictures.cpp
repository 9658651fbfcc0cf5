/*
 * Collects the texture pages used by the images in the active part of an object tree, one entry
 * per texture, and prepares them on request.
 */
#include "engine/ui/Pictures.h"

#include "engine/ui/Image.h"

#include <algorithm>

namespace Engine {
void Pictures::Add(const Object& tree) {
    const auto* image = tree.Get<Image>();
    if (image && image->Sprite && image->Sprite->Texture) {
        const auto& texture = image->Sprite->Texture;
        // One bit per page: a Z of 3 sets bit 3, which is 8.
        const PageSet page = PageSet{1} << static_cast<int>(image->Sprite->Uv.Z);
        const auto known = std::ranges::find(m_Pages, texture, &std::pair<std::shared_ptr<Texture>, PageSet>::first);
        known == m_Pages.end() ? (void)m_Pages.emplace_back(texture, page) : (void)(known->second |= page);
    }
    for (const Object* child : tree.Children())
        if (child->IsActive()) Add(*child);
}

bool Pictures::Bring() const {
    bool hasAll = true;
    // No short circuit here: later textures are prepared even after one is not ready.
    for (const auto& [texture, pages] : m_Pages) hasAll &= texture->Prepare(pages);
    return hasAll;
}

} // namespace Engine
