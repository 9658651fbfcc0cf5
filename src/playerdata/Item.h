#pragma once

#include "engine/reflect/Reflect.h"

namespace Dusktide {

// Something that the player owns.
struct Item {
    int Id = 0;
    int Count = 0;

    Item() = default;
    Item(int id, int count) : Id(id), Count(count) {}
    virtual ~Item() = default;
    virtual bool IsUsed() const { return false; }
    virtual void Use(int count) { Count -= count; }
};
REFLECT(Item, Id, Count)

// One of a kind, used up as a whole and still owned.
struct UniqueItem : Item {
    bool IsUse = false;

    using Item::Item;
    bool IsUsed() const override { return IsUse; }
    void Use(int count) override { IsUse = count > 0; }
};
REFLECT_DERIVED(UniqueItem, Item, IsUse)

} // namespace Dusktide
