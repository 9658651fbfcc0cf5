/*
 * Packs sprites into atlas pages and writes the pages with a JSON index beside them. Both writers
 * take the sizes and groups of their sprites, let PackGroups choose a page and a corner for each
 * picture, and hand the result to WritePages. They differ in the pages: WriteAtlas cuts each to
 * its contents, WriteBattleAtlas keeps all at one size. Sprites, sizes, groups and slots are
 * parallel lists throughout, so one index means the same picture in each of them.
 */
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

// Rounds up to the grid and adds the gap: 30 and 32 both take 36 pixels, 33 takes 40.
int OnGrid(int pixels) { return (pixels + Grid - 1) / Grid * Grid + Grid; }

// Small groups may share a page only within the lower, shared size. A group with a picture too
// large for that is spread over full pages instead.
constexpr Int2 Page{2048, 2048}, SharedPage{2048, 1024};
constexpr Int2 BattlePage{1024, 1024}; // holds three or four figures

std::vector<Int2> SizesOf(const std::vector<AtlasSprite>& sprites) {
    std::vector<Int2> sizes;
    for (const AtlasSprite& sprite : sprites) sizes.push_back(sprite.Picture.Size);
    return sizes;
}

std::vector<std::string> GroupsOf(const std::vector<AtlasSprite>& sprites) {
    std::vector<std::string> groups;
    for (const AtlasSprite& sprite : sprites) groups.push_back(sprite.Group);
    return groups;
}

// The sizes are checked first because Pack throws on a picture larger than the page, and here that
// only means no.
bool FitsOnePage(const std::vector<Int2>& sizes, Int2 page) {
    return std::ranges::all_of(
               sizes, [&](Int2 size) { return OnGrid(size.X) + Grid <= page.X && OnGrid(size.Y) + Grid <= page.Y; }) &&
           std::ranges::all_of(Pack(sizes, page), [](const Slot& slot) { return slot.Page == 0; });
}

// Cut to what is on them, up to the gap.
std::vector<Int2> CutPages(const std::vector<Int2>& sizes, const std::vector<Slot>& slots) {
    // Each page ends where its farthest picture and the gap after it end. A single picture of 30
    // by 30 lies at 4, 4 and gives a page of 40 by 40.
    std::vector<Int2> pages;
    for (size_t i = 0; i < sizes.size(); i++) {
        const auto [number, at] = slots[i];
        if (number >= std::ssize(pages)) pages.resize(number + 1);
        Int2& page = pages[number];
        page = {std::max(page.X, at.X + OnGrid(sizes[i].X)), std::max(page.Y, at.Y + OnGrid(sizes[i].Y))};
    }
    return pages;
}

nlohmann::json SpriteIndex(const std::vector<AtlasSprite>& sprites, const std::vector<Slot>& slots) {
    nlohmann::json index;
    for (size_t i = 0; i < sprites.size(); i++) {
        const AtlasSprite& sprite = sprites[i];
        const Int2 size = sprite.Picture.Size;
        if (index.contains(sprite.Name)) throw std::runtime_error("two sprites named " + sprite.Name);
        nlohmann::json& entry = index[sprite.Name];
        // An entry has seven numbers, eight with a shift or eleven with a border, so its length
        // tells which one follows. A sprite with both keeps only the border.
        entry = {slots[i].Page, slots[i].At.X, slots[i].At.Y, size.X, size.Y, sprite.Size.X, sprite.Size.Y};
        if (sprite.Border != std::array<float, 4>{})
            for (const float side : sprite.Border) entry.push_back(side);
        else if (sprite.Shift != 0)
            entry.push_back(sprite.Shift);
    }
    return index;
}

void WritePages(const fs::path& folder, const std::string& name, const std::vector<AtlasSprite>& sprites,
                const std::vector<Slot>& slots, const std::vector<Int2>& pages, nlohmann::json index) {
    // The index gets its sprites and page names before the threads start, and they only look names
    // up in it. Pages are numbered from 0, as in "battle0.page".
    index["sprites"] = SpriteIndex(sprites, slots);
    for (const Int2 page : pages)
        index["pages"].push_back({name + std::to_string(index["pages"].size()) + ".page", page.X, page.Y});

    fs::create_directories(folder / "Atlas");
    tbb::parallel_for(size_t{0}, pages.size(), [&](size_t number) {
        Picture page(pages[number]);
        for (size_t i = 0; i < sprites.size(); i++)
            if (slots[i].Page == static_cast<int>(number)) Paste(page, sprites[i].Picture, slots[i].At);
        const fs::path file = folder / "Atlas" / index["pages"][number][0].get<std::string>();
        if (!Engine::SaveAtlasPage(page, file)) throw std::runtime_error("can't write " + file.string());
    });
    // Comes last: when a page can't be written, the exception leaves before the index is.
    WriteFile(folder / "Atlas" / (name + ".atlas.json"), index.dump());
}

} // namespace

// Sorting by height means that the first picture on a shelf sets its height and no later one is
// taller. Pictures of 100 by 50 and 60 by 30 land on one shelf, at 4, 4 and 108, 4. The sort is
// stable, so the same input gives the same layout.
std::vector<Slot> Pack(const std::vector<Int2>& sizes, Int2 page) {
    std::vector<size_t> order(sizes.size());
    std::iota(order.begin(), order.end(), size_t{0});
    std::ranges::stable_sort(order, [&](size_t a, size_t b) {
        return std::pair(sizes[a].Y, sizes[a].X) > std::pair(sizes[b].Y, sizes[b].X);
    });

    struct Shelf {
        int Page, Bottom, Used;
    };
    std::vector<Shelf> shelves;
    std::vector<int> tops; // of each page's shelves
    std::vector<Slot> slots(sizes.size());
    for (const size_t i : order) {
        const int width = OnGrid(sizes[i].X), height = OnGrid(sizes[i].Y);
        // The extra Grid is the margin on the left and at the bottom, where the first shelf
        // starts. On a page 2048 wide a picture may be at most 2040 wide.
        if (width + Grid > page.X || height + Grid > page.Y)
            throw std::runtime_error("a picture is larger than a page");
        // Shelves of all pages are in one list, oldest first, so small pictures fill what is left
        // on early pages before a new shelf is opened.
        auto shelf = std::ranges::find_if(shelves, [&](const Shelf& s) { return s.Used + width <= page.X; });
        if (shelf == shelves.end()) {
            // A new shelf goes onto the first page with enough height left. If there is none, a
            // page is added, and its place in tops is its number.
            auto top = std::ranges::find_if(tops, [&](int used) { return used + height <= page.Y; });
            if (top == tops.end()) top = tops.insert(top, Grid);
            shelf = shelves.insert(shelf, {static_cast<int>(top - tops.begin()), *top, Grid});
            *top += height;
        }
        // Stored by the picture's own index and not by the sorted order, so the result matches the
        // sizes passed in.
        slots[i] = {shelf->Page, {shelf->Used, shelf->Bottom}};
        shelf->Used += width;
    }
    return slots;
}

std::vector<Slot> PackGroups(const std::vector<Int2>& sizes, const std::vector<std::string>& groups, Int2 page,
                             Int2 shared) {
    using Members = std::vector<size_t>;
    const auto sizesOf = [&](const Members& members) {
        std::vector<Int2> some;
        for (const size_t member : members) some.push_back(sizes[member]);
        return some;
    };
    const auto join = [](Members members, const Members& more) {
        members.insert(members.end(), more.begin(), more.end());
        return members;
    };

    std::vector<Members> pages;
    // A group is a run of equal names. The same name further on starts another group, so callers
    // that want it kept together must sort first.
    for (size_t first = 0, end = 0; first < sizes.size(); first = end) {
        while (end < sizes.size() && groups[end] == groups[first]) end++;
        Members group(end - first);
        std::iota(group.begin(), group.end(), first);
        // Phones wait for what is early, and strangers beside it would only make them wait longer.
        const auto isEarly = [&](size_t member) { return groups[member].starts_with("early"); };
        // The first member speaks for its whole page, since early and other pictures are never
        // joined on one.
        const auto fits = [&](const Members& members) {
            return isEarly(members[0]) == isEarly(first) && FitsOnePage(sizesOf(join(members, group)), shared);
        };
        // What a page of a fixed size has left would be wasted; all others grow with what comes onto them.
        const std::ptrdiff_t neighbours = shared == page ? std::ssize(pages) : 3;
        // With a smaller shared size only the last three pages are tried, otherwise all of them.
        // The first that fits takes the group.
        const auto found = std::find_if(pages.end() - std::min(std::ssize(pages), neighbours), pages.end(), fits);
        if (found != pages.end()) {
            *found = join(*found, group);
            continue;
        }
        const bool fitsShared = std::ranges::all_of(sizesOf(group), [&](Int2 size) {
            return OnGrid(size.X) + Grid <= shared.X && OnGrid(size.Y) + Grid <= shared.Y;
        });
        // Only the page numbers of this packing count. Groups that come later may still join these
        // pages, so the corners are worked out again at the end.
        const std::vector<Slot> slots = Pack(sizesOf(group), fitsShared ? shared : page);
        const size_t before = pages.size();
        for (size_t i = 0; i < group.size(); i++) {
            const size_t number = before + static_cast<size_t>(slots[i].Page);
            if (number >= pages.size()) pages.resize(number + 1);
            pages[number].push_back(group[i]);
        }
    }

    std::vector<Slot> all(sizes.size());
    for (size_t number = 0; number < pages.size(); number++) {
        // Each list was found to fit on one page above, so Pack's page number is dropped for the
        // list's own.
        const std::vector<Slot> slots = Pack(sizesOf(pages[number]), page);
        for (size_t i = 0; i < slots.size(); i++) all[pages[number][i]] = {static_cast<int>(number), slots[i].At};
    }
    return all;
}

void WriteAtlas(const fs::path& folder, const std::string& name, const std::vector<AtlasSprite>& sprites) {
    const std::vector<Int2> sizes = SizesOf(sprites);
    const std::vector<Slot> slots = PackGroups(sizes, GroupsOf(sprites), Page, SharedPage);
    WritePages(folder, name, sprites, slots, CutPages(sizes, slots), {});
}

void WriteBattleAtlas(const fs::path& folder, const std::string& name, const std::vector<AtlasSprite>& sprites,
                      float pixelsPerUnit) {
    const std::vector<Slot> slots = PackGroups(SizesOf(sprites), GroupsOf(sprites), BattlePage, BattlePage);
    // Needs at least one sprite, since there is no largest page among none. The limit is checked
    // before anything is written.
    const auto count = static_cast<size_t>(std::ranges::max(slots, {}, &Slot::Page).Page) + 1;
    if (count > Engine::Texture::MostPages) throw std::runtime_error("the atlas has more pages than a texture");
    WritePages(folder, name, sprites, slots, std::vector<Int2>(count, BattlePage),
               {{"layered", true}, {"pixelsPerUnit", pixelsPerUnit}});
}

} // namespace Workshop
