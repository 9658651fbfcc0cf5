/*
 * Checks what the reflection macros record about types and enums: lookup by name, creation through
 * a base, the offsets of fields and the names of values. The types above the tests are built to be
 * awkward, with several bases, a private constructor, a short name used twice and two hundred
 * fields.
 */
#include "engine/reflect/Reflect.h"

#include "engine/core/Signal.h"

#include <gtest/gtest.h>

#include <map>

namespace Arsenal::Runtime {

struct Weapon {
    virtual ~Weapon() = default;
    virtual int Reach() const = 0;
    int Damage = 3;
};
REFLECT(Weapon, Damage)

struct Handle {
    float Length = 1;
};
REFLECT(Handle, Length)

struct Axe : Handle, Weapon {
    struct Blade {
        int Edge = 0;
    };
    int Reach() const override { return 2; }
    Blade Head;
    // Not named to REFLECT_DERIVED; a type may have members that reflection doesn't know.
    Engine::Signal<int> Swung;
};
REFLECT(Axe::Blade, Edge)
REFLECT_DERIVED(Axe, Weapon, Head)

class Vault {
public:
    int Gold() const { return m_Gold; }

private:
    // Lets reflection reach the private constructor and field.
    REFLECT_FRIEND(Vault);
    Vault() = default;
    int m_Gold = 7;
};
REFLECT(Vault, m_Gold)

enum class Grip { Loose, Firm, Tight = 8, Default = Firm, Grip = -1 };
// Default has the same value as Firm, and one value is called like the enum itself.
ENUM_NAMES(Grip, Loose, Firm, Tight, Default, Grip)

// More fields than the largest record of the game.
#define TEN(n) n##0, n##1, n##2, n##3, n##4, n##5, n##6, n##7, n##8, n##9
#define HUNDRED(n)                                                                                                     \
    TEN(n##0), TEN(n##1), TEN(n##2), TEN(n##3), TEN(n##4), TEN(n##5), TEN(n##6), TEN(n##7), TEN(n##8), TEN(n##9)
struct Ledger {
    int HUNDRED(A), HUNDRED(B);
};
// The extra step expands HUNDRED into single names before REFLECT sees its arguments.
#define DECLARE(...) REFLECT(__VA_ARGS__)
DECLARE(Ledger, HUNDRED(A), HUNDRED(B))

} // namespace Arsenal::Runtime

namespace Smithy {
struct Handle {};
REFLECT(Handle)
} // namespace Smithy

using namespace Engine;
using namespace Arsenal::Runtime;

TEST(Type, IsFoundByNameAndCreatedAsItsBase) {
    const Type* axe = FindType("Axe");
    ASSERT_TRUE(axe);
    EXPECT_EQ(axe, FindType("Arsenal.Runtime.Axe"));
    EXPECT_EQ(axe->FullName, "Arsenal.Runtime.Axe");
    EXPECT_EQ(FindType("Axe.Blade"), &TypeOf<Axe::Blade>());
    EXPECT_FALSE(FindType("Sword"));
    EXPECT_FALSE(FindType("Handle")) << "there are two";
    EXPECT_EQ(FindType("Smithy.Handle"), &TypeOf<Smithy::Handle>());

    // Weapon isn't at the start of an Axe.
    const std::unique_ptr<Weapon> weapon = axe->Create<Weapon>();
    // Handle comes first in an Axe, so Create has to adjust the pointer to reach the Weapon.
    ASSERT_TRUE(weapon);
    EXPECT_EQ(weapon->Reach(), 2);
    EXPECT_EQ(weapon->Damage, 3);
    // Offsets of inherited fields count from the start of the Axe, not of its Weapon part.
    EXPECT_EQ(axe->FindField("Damage")->Offset,
              reinterpret_cast<char*>(&weapon->Damage) - reinterpret_cast<char*>(dynamic_cast<Axe*>(weapon.get())));

    // Handle is a base in C++, but REFLECT_DERIVED names only Weapon.
    EXPECT_FALSE(axe->Create<Handle>()) << "a base that was not declared";
    EXPECT_FALSE(TypeOf<Weapon>().Create<Weapon>()) << "abstract";
    EXPECT_EQ(FindType("Vault")->Create<Vault>()->Gold(), 7);
}

TEST(Type, HasAsManyFieldsAsItNeeds) {
    ASSERT_EQ(TypeOf<Ledger>().Fields.size(), 200u);
    // The hundred fields of A come first, so B99 is at 100 + 99.
    EXPECT_EQ(TypeOf<Ledger>().Fields[199].Offset, offsetof(Ledger, B99));
}

TEST(Enum, NamesValuesBothWays) {
    EXPECT_EQ(EnumName(Grip::Tight), "Tight");
    EXPECT_EQ(EnumName(Grip::Default), "Firm") << "the first name of a value wins";
    EXPECT_EQ(EnumName(Grip::Grip), "Grip");
    // A value without a name is written as its number.
    EXPECT_EQ(EnumName(static_cast<Grip>(5)), "5");
    EXPECT_EQ(ParseEnum<Grip>("Default"), Grip::Firm);
    // Upper and lower case matter.
    EXPECT_FALSE(ParseEnum<Grip>("loose"));
    // Counts names, so Firm and Default are both in it, in the order of ENUM_NAMES.
    EXPECT_EQ(EnumValues<Grip>().size(), 5u);
    EXPECT_EQ(EnumValues<Grip>()[2], Grip::Tight);
}
