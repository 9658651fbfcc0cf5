/*
 * Makes five marks known to the buff tables, and two of them to authoring components as well.
 * BuffTimeSystem doesn't count their Time, so a mark stays until something else removes it.
 */
#include "battle/buffs/Buffs.h"
#include "battle/world/ComponentAuthoring.h"
#include "tables/units/BuffVariable.h"

namespace Dusktide {

// Nothing but marks: each is heeded by whoever would otherwise do the thing.

REFLECT(AntiFlying, Time)
struct AntiFlyingBuffVariable : BuffVariable<AntiFlying> {};
REFLECT_DERIVED(AntiFlyingBuffVariable, BuffVariableBase, Value)
class AntiFlyingAuthoring final : public ComponentAuthoring<AntiFlying> {};
// Time is not offered here, as nothing counts it down for a mark.
REFLECT_DERIVED(AntiFlyingAuthoring, Component)

REFLECT(AntiOnFire, Time)
struct AntiOnFireBuffVariable : BuffVariable<AntiOnFire> {};
REFLECT_DERIVED(AntiOnFireBuffVariable, BuffVariableBase, Value)
class AntiOnFireAuthoring final : public ComponentAuthoring<AntiOnFire> {};
REFLECT_DERIVED(AntiOnFireAuthoring, Component)

REFLECT(MinePrevention, Time)
struct MinePreventionBuffVariable : BuffVariable<MinePrevention> {};
// This mark and the two after it have no authoring component here, only the form for tables.
REFLECT_DERIVED(MinePreventionBuffVariable, BuffVariableBase, Value)

REFLECT(PreventMix, Time)
struct PreventMixBuffVariable : BuffVariable<PreventMix> {};
REFLECT_DERIVED(PreventMixBuffVariable, BuffVariableBase, Value)

REFLECT(SeriousInjury, Time)
struct SeriousInjuryBuffVariable : BuffVariable<SeriousInjury> {};
REFLECT_DERIVED(SeriousInjuryBuffVariable, BuffVariableBase, Value)

} // namespace Dusktide
