/*
 * Reads atlas indexes into sprites and finds sprites by name. Load reads one index, gives its
 * pages textures with a loader for the pixels, and keeps the result for the rest of the run.
 * FindOptional looks in a table of all interface atlases, which InterfaceSprites fills through
 * Load at the first call; Find adds an error message for a missing name. GetSprite searches a
 * single atlas, which also serves battle art, as the table leaves that out.
 */
#include "engine/draw/Atlas.h"

#include "engine/assets/Arrival.h"
#include "engine/assets/Asset.h"
#include "engine/assets/Files.h"
#include "engine/core/Log.h"
#include "engine/draw/AtlasPage.h"

#include <nlohmann/json.hpp>

#include <map>
#include <mutex>
#include <set>

namespace Engine {
namespace {

constexpr std::string_view Ending = ".atlas.json", BattleArt = "battle";

struct Page {
    std::string File;
    Int2 Size;
};

std::vector<Page> ReadPages(const nlohmann::json& index) {
    std::vector<Page> pages;
    for (const auto& page : index.at("pages")) pages.push_back({page.at(0), {page.at(1), page.at(2)}});
    return pages;
}

std::shared_ptr<Texture> TextureOf(const std::filesystem::path& folder, std::vector<Page> pages) {
    const auto texture = std::make_shared<Texture>(pages.at(0).Size, static_cast<int>(pages.size()),
                                                   TextureFilter::Smooth, TextureKind::AtlasPage);
    // Folder and pages are held by value, since the loader outlives this call. It answers false
    // while the page's file is still awaited, and true after the read even if LoadAtlasPage
    // reported damage.
    texture->SetLoader([folder, pages = std::move(pages)](int number, const Texture::TakeRows& take) {
        const Page& page = pages[static_cast<size_t>(number)];
        if (Arrival::Awaits("Atlas/" + page.File)) return false;
        LoadAtlasPage(folder / page.File, page.Size, take);
        return true;
    });
    return texture;
}

SpritePtr ReadSprite(const std::string& name, const std::vector<float>& row, const std::shared_ptr<Texture>& texture,
                     float layer, float pixelsPerUnit) {
    const Float2 page{static_cast<float>(texture->Size().X), static_cast<float>(texture->Size().Y)};
    auto sprite = std::make_shared<Sprite>();
    sprite->Name = name;
    sprite->Texture = texture;
    // The layer becomes the whole part of x. On a page of 2048 by 1360, the row [2, 512, 340,
    // 1024, 680, …] of a layered atlas gives (0.5, 0.5, 2.25, 0.25).
    sprite->Uv = {row.at(3) / page.X, row.at(4) / page.Y, layer + row.at(1) / page.X, row.at(2) / page.Y};
    sprite->Size = {row.at(5), row.at(6)};
    // The row's length tells what follows sizeY: 8 numbers end in a shift, 11 in a border, 7 have
    // neither; 9 or 10 throw.
    if (row.size() == 8) sprite->Shift = row[7];
    if (row.size() > 8) sprite->Border = {row.at(7), row.at(8), row.at(9), row.at(10)};
    sprite->PixelsPerUnit = pixelsPerUnit;
    return sprite;
}

// Every sprite of every interface atlas.
std::map<std::string, SpritePtr, std::less<>> InterfaceSprites() {
    std::map<std::string, SpritePtr, std::less<>> all;
    std::error_code none;
    // With the error code, a missing folder gives an empty loop instead of an exception.
    for (const auto& file : std::filesystem::directory_iterator(Files::BakedFolder() / "Atlas", none)) {
        std::string name = file.path().filename().string();
        if (!name.ends_with(Ending)) continue;
        name.resize(name.size() - Ending.size());
        const auto atlas = name == BattleArt ? nullptr : SpriteAtlas::Load(name);
        if (!atlas) continue;
        for (const SpritePtr& sprite : atlas->Sprites())
            if (!all.emplace(sprite->Name, sprite).second)
                EngineLog::Warning("two interface pictures are named " + sprite->Name + "; one is in atlas " + name);
    }
    return all;
}

} // namespace

std::shared_ptr<SpriteAtlas> SpriteAtlas::Load(std::string_view name) {
    static std::mutex lock; // content is read on another thread and names pictures too
    // Held through the whole read, so a second thread that wants the same atlas waits for the
    // result instead of reading it again.
    const std::scoped_lock locked(lock);
    static std::map<std::string, std::shared_ptr<SpriteAtlas>, std::less<>> loaded;
    if (const auto known = loaded.find(name); known != loaded.end()) return known->second;

    // The entry is made before the read, so a missing or damaged atlas is remembered as nothing
    // and isn't tried again. The reference stays good because map entries don't move.
    std::shared_ptr<SpriteAtlas>& atlas = loaded[std::string(name)];
    const auto file = Files::FindContent("Atlas/" + std::string(name) + std::string(Ending));
    if (!file) return nullptr;
    const bool read = Guard(file->string(), [&] {
        const auto index = nlohmann::json::parse(Files::Read(*file).value_or(""));
        const std::vector<Page> pages = ReadPages(index);
        const bool isLayered = index.value("layered", false);
        std::vector<std::shared_ptr<Texture>> textures;
        if (isLayered)
            textures.push_back(TextureOf(file->parent_path(), pages));
        else
            for (const Page& page : pages) textures.push_back(TextureOf(file->parent_path(), {page}));
        auto made = std::make_shared<SpriteAtlas>();
        // A json object is walked in key order, which leaves m_Sprites sorted by name, as the
        // search in GetSprite needs.
        for (const auto& [spriteName, value] : index.at("sprites").items()) {
            const auto row = value.get<std::vector<float>>();
            const auto page = static_cast<size_t>(row.at(0));
            made->m_Sprites.push_back(ReadSprite(spriteName, row, textures.at(isLayered ? 0 : page),
                                                 isLayered ? row[0] : 0, index.value("pixelsPerUnit", 17.0f)));
        }
        // Set only when every sprite is read, so an index that fails halfway leaves no half-filled
        // atlas.
        atlas = made;
    });
    if (!read) EngineLog::Error("the atlas " + std::string(name) + " is damaged; its pictures are missing");
    return atlas;
}

SpritePtr SpriteAtlas::FindOptional(std::string_view sprite) {
    // C++ lets one thread fill a local static while others wait. Afterwards the table is only
    // read, so lookups need no mutex.
    static const auto all = InterfaceSprites();
    const auto found = all.find(sprite);
    return found == all.end() ? nullptr : found->second;
}

SpritePtr SpriteAtlas::Find(std::string_view sprite) {
    SpritePtr found = FindOptional(sprite);
    // An empty name gives nothing, without an error.
    if (found || sprite.empty()) return found;
    static std::mutex lock;
    const std::scoped_lock locked(lock);
    static std::set<std::string, std::less<>> missed; // some are asked for in every frame
    if (missed.emplace(sprite).second)
        EngineLog::Error("There is no interface picture named " + std::string(sprite) + ".");
    return nullptr;
}

SpritePtr SpriteAtlas::GetSprite(std::string_view name) const {
    const auto found = std::lower_bound(m_Sprites.begin(), m_Sprites.end(), name,
                                        [](const SpritePtr& sprite, std::string_view n) { return sprite->Name < n; });
    // For a missing name lower_bound stops at the next greater one, hence the comparison.
    return found == m_Sprites.end() || (*found)->Name != name ? nullptr : *found;
}

static const AssetFinder s_Finder(SpriteAtlas::Find);

} // namespace Engine
