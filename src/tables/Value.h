#pragma once

#include "engine/reflect/Reflect.h"

namespace Dusktide {

// A stat: what it starts from and what it is now.
struct Value {
    float OriginalValue = 0;
    float CurrentValue = 0;

    Value() = default;
    explicit constexpr Value(float value) : OriginalValue(value), CurrentValue(value) {}
    void Reset() { CurrentValue = OriginalValue; }
    friend constexpr bool operator==(const Value&, const Value&) = default;
};
REFLECT(Value, OriginalValue, CurrentValue)

// The sum of the buffs on a stat. Speeds grow with the ratio, attack intervals shrink with it.
struct FixValue {
    float Ratio = 0;
    float Constant = 0;

    friend constexpr FixValue operator+(FixValue a, FixValue b) { return {a.Ratio + b.Ratio, a.Constant + b.Constant}; }
    friend constexpr FixValue operator-(FixValue a, FixValue b) { return {a.Ratio - b.Ratio, a.Constant - b.Constant}; }
    friend constexpr bool operator==(const FixValue&, const FixValue&) = default;
};
REFLECT(FixValue, Ratio, Constant)

} // namespace Dusktide
