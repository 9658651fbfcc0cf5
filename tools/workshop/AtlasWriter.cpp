#include "workshop/AtlasWriter.h"

#include "engine/draw/AtlasPage.h"
#include "workshop/Bake.h"

#include <algorithm>
#include <nlohmann/json.hpp>
#include <numeric>
#include <stdexcept>
#include <tbb/parallel_for.h>

namespace Workshop {
namespace {

// Pages are drawn down to a quarter of their size. Pictures that start on a multiple of four and keep four pixels
// between them stay apart there too.
constexpr int Grid = 4;

int OnGrid(int pixels) { return (pixels + Grid - 1) / Grid * Grid + Grid; }

// The smallest page that takes everything, so that a small atlas doesn't cost a large page.
Int2 PageSize(const std::vector<Int2>& sizes) {
    for (int side = 256; side < MostPage; side *= 2)
        for (const Int2 page : {Int2{side, side}, Int2{side * 2, side}}) {
            const bool fits = std::ranges::all_of(
                sizes, [&](Int2 size) { return OnGrid(size.X) + Grid <= page.X && OnGrid(size.Y) + Grid <= page.Y; });
            if (fits && std::ranges::all_of(Pack(sizes, page), [](Slot slot) { return slot.Page == 0; })) return page;
        }
    return {MostPage, MostPage};
}

} // namespace

std::vector<Slot> Pack(const std::vector<Int2>& sizes, Int2 page) {
    std::vector<size_t> order(sizes.size());
    std::iota(order.begin(), order.end(), size_t{0});
    std::ranges::stable_sort(order, [&](size_t a, size_t b) {
        return std::pair(sizes[a].Y, sizes[a].X) > std::pair(sizes[b].Y, sizes[b].X);
    });

    struct Shelf {
        int Page, Bottom, Height, Used;
    };
    std::vector<Shelf> shelves;
    std::vector<Slot> slots(sizes.size());
    for (const size_t i : order) {
        const int width = OnGrid(sizes[i].X), height = OnGrid(sizes[i].Y);
        if (width + Grid > page.X || height + Grid > page.Y)
            throw std::runtime_error("a picture is larger than a page");
        auto shelf = std::ranges::find_if(shelves, [&](const Shelf& s) { return s.Used + width <= page.X; });
        if (shelf == shelves.end()) {
            Shelf next{0, Grid, height, Grid};
            if (!shelves.empty()) {
                const Shelf& last = shelves.back();
                next.Page = last.Page, next.Bottom = last.Bottom + last.Height;
                if (next.Bottom + height > page.Y) next.Page++, next.Bottom = Grid;
            }
            shelf = shelves.insert(shelves.end(), next);
        }
        slots[i] = {shelf->Page, {shelf->Used, shelf->Bottom}};
        shelf->Used += width;
    }
    return slots;
}

void WriteAtlas(const fs::path& folder, const std::string& name, const std::vector<AtlasSprite>& sprites,
                float pixelsPerUnit) {
    std::vector<Int2> sizes;
    for (const AtlasSprite& sprite : sprites) sizes.push_back(sprite.Picture.Size);
    const Int2 pageSize = PageSize(sizes);
    const std::vector<Slot> slots = Pack(sizes, pageSize);

    nlohmann::json index{{"pages", nlohmann::json::array()}, {"size", {pageSize.X, pageSize.Y}}};
    if (pixelsPerUnit > 0) index["pixelsPerUnit"] = pixelsPerUnit;
    int pages = 1;
    for (size_t i = 0; i < sprites.size(); i++) {
        const auto& [spriteName, picture, size, border, shift] = sprites[i];
        const Slot slot = slots[i];
        pages = std::max(pages, slot.Page + 1);
        if (index["sprites"].contains(spriteName)) throw std::runtime_error("two sprites named " + spriteName);
        nlohmann::json& entry = index["sprites"][spriteName];
        entry = {slot.Page, slot.At.X, slot.At.Y, picture.Size.X, picture.Size.Y, size.X, size.Y};
        if (border != std::array<float, 4>{})
            for (const float side : border) entry.push_back(side);
        else if (shift != 0)
            entry.push_back(shift);
    }
    for (int i = 0; i < pages; i++) index["pages"].push_back(name + std::to_string(i) + ".page");

    fs::create_directories(folder / "Atlas");
    tbb::parallel_for(0, pages, [&](int number) {
        Picture page(pageSize);
        for (size_t i = 0; i < sprites.size(); i++)
            if (slots[i].Page == number) Paste(page, sprites[i].Picture, slots[i].At);
        const fs::path file = folder / "Atlas" / index["pages"][number].get<std::string>();
        if (!Engine::SaveAtlasPage(page, file)) throw std::runtime_error("can't write " + file.string());
    });
    WriteFile(folder / "Atlas" / (name + ".atlas.json"), index.dump());
}

} // namespace Workshop
