/*
 * Computes what a level adds to a value, by four rules of growth. The labels call the same
 * computation with a default value of 1, so they show the bare gain. Level 0 adds nothing under
 * each rule.
 */
#include "tables/Formula.h"

#include "engine/core/Format.h"

#include <cmath>

namespace Dusktide {

// Ignores the default value. With A = 2 and B = 1, level 3 gives (2 + 3) * 3 = 15.
float ABFormula::GetComputeValue(float, int level) const {
    const auto times = static_cast<float>(level);
    return (A + B * times) * times;
}
float AddProportionalFormula::GetComputeValue(float, int level) const { return Para * static_cast<float>(level); }
float MulProportionalFormula::GetComputeValue(float defaultValue, int level) const {
    return static_cast<float>(level) * defaultValue * Para;
}
// The 1 is taken off because only the gain is wanted: Para 1.1 at level 2 turns 100 into 121, so
// the result is about 21.
float PowerFormula::GetComputeValue(float defaultValue, int level) const {
    return (std::pow(Para, static_cast<float>(level)) - 1) * defaultValue;
}

std::string ABFormula::GetUpgradeValueLabel(int level) const { return Format("{0}", GetComputeValue(1, level)); }
std::string AddProportionalFormula::GetUpgradeValueLabel(int level) const {
    return Format("{0}", GetComputeValue(1, level));
}
// With the default value 1 the result is a share: Para 0.1 at level 3 gives 0.3.
std::string MulProportionalFormula::GetUpgradeValueLabel(int level) const {
    return Format("{0:P0}", GetComputeValue(1, level));
}
// Also a share of the default value: Para 1.1 at level 2 gives about 0.21.
std::string PowerFormula::GetUpgradeValueLabel(int level) const { return Format("{0:P0}", GetComputeValue(1, level)); }

} // namespace Dusktide
