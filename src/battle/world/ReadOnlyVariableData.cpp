/*
 * Copies the emoji lists and the bones of the three body types from the variable table into static
 * storage, where battle code reads bones by index instead of by map lookup.
 */
#include "battle/world/ReadOnlyVariableData.h"

#include "framework/debug/Log.h"
#include "tables/VariableDatabase.h"

namespace Dusktide {

using KorvaneFramework::Log;

void ReadOnlyVariableData::Create(const VariableDatabase& variables) {
    IdleEmojis = variables.IdleEmojis;
    AfraidEmojis = variables.AfraidEmojis;
    for (const BoneType type : {BoneType::Normal, BoneType::Tall, BoneType::Fat}) {
        const auto bones = variables.BoneDataConfigs.find(type);
        // A type missing from the table gets an empty BoneData, so nothing from an earlier call
        // stays behind.
        BoneDataArray[static_cast<int>(type)] = bones == variables.BoneDataConfigs.end() ? BoneData{} : bones->second;
        if (bones == variables.BoneDataConfigs.end())
            Log::Error("VariableDatabase has no bones for body type {0}; its weapons will lie at its feet", type);
    }
}

} // namespace Dusktide
