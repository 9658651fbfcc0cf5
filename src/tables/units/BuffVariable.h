#pragma once

#include "tables/units/ComponentVariable.h"

namespace Dusktide {

// A buff that a table gives to a unit or a weapon:
//
//     struct PoisonBuffVariable : BuffVariable<Poison> {};
//     REFLECT_DERIVED(PoisonBuffVariable, BuffVariableBase, Value)
struct BuffVariableBase : ComponentVariableBase {};
REFLECT(BuffVariableBase)
using BuffVariables = std::vector<std::shared_ptr<BuffVariableBase>>;
template <class T> using BuffVariable = ComponentVariable<BuffVariableBase, T>;

} // namespace Dusktide
