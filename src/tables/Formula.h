#pragma once

#include "engine/reflect/Reflect.h"

#include <memory>

namespace Dusktide {

using namespace Engine;

// How a value grows with its level. Tables name it by its class.
struct Formula {
    virtual ~Formula() = default;
    virtual float GetComputeValue(float defaultValue, int level) const = 0; // what the level adds
    virtual std::string GetUpgradeValueLabel(int level) const = 0;
};
REFLECT(Formula)

struct ABFormula : Formula { // (A + B·level)·level
    float A = 0, B = 0;
    float GetComputeValue(float defaultValue, int level) const override;
    std::string GetUpgradeValueLabel(int level) const override;
};
REFLECT_DERIVED(ABFormula, Formula, A, B)

struct AddProportionalFormula : Formula { // Para a level
    float Para = 0;
    float GetComputeValue(float defaultValue, int level) const override;
    std::string GetUpgradeValueLabel(int level) const override;
};
REFLECT_DERIVED(AddProportionalFormula, Formula, Para)

struct MulProportionalFormula : Formula { // Para times the default value a level
    float Para = 0;
    float GetComputeValue(float defaultValue, int level) const override;
    std::string GetUpgradeValueLabel(int level) const override;
};
REFLECT_DERIVED(MulProportionalFormula, Formula, Para)

struct PowerFormula : Formula { // the default value grows by the factor Para a level
    float Para = 0;
    float GetComputeValue(float defaultValue, int level) const override;
    std::string GetUpgradeValueLabel(int level) const override;
};
REFLECT_DERIVED(PowerFormula, Formula, Para)

} // namespace Dusktide
