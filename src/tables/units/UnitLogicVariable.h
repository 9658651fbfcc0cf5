#pragma once

#include "tables/units/ComponentVariable.h"

namespace Dusktide {

// What makes a kind of unit special:
//
//     struct MinerLogicVariable : UnitLogicVariable<MinerData> {};
//     REFLECT_DERIVED(MinerLogicVariable, UnitLogicVariableBase, Value)
struct UnitLogicVariableBase : ComponentVariableBase {};
REFLECT(UnitLogicVariableBase)
using UnitLogicVariables = std::vector<std::shared_ptr<UnitLogicVariableBase>>;
template <class T> using UnitLogicVariable = ComponentVariable<UnitLogicVariableBase, T>;

} // namespace Dusktide
