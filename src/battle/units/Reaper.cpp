#include "tables/units/UnitLogicVariable.h"

namespace Dusktide {

struct Reaper {}; // a mark by which a row's units can be told, no more
REFLECT(Reaper)

struct ReaperLogicVariable : UnitLogicVariable<Reaper> {};
REFLECT_DERIVED(ReaperLogicVariable, UnitLogicVariableBase, Value)

} // namespace Dusktide
