#include "battle/combat/BulletData.h"
#include "tables/units/UnitLogicVariable.h"

namespace Dusktide {

// CollisionSystem lets the bullets pass.
REFLECT(AvoidBulletData, Probability)
struct AvoidBulletLogicVariable : UnitLogicVariable<AvoidBulletData> {};
REFLECT_DERIVED(AvoidBulletLogicVariable, UnitLogicVariableBase, Value)

} // namespace Dusktide
