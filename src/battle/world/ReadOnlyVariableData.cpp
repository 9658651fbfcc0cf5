#include "battle/world/ReadOnlyVariableData.h"

#include "engine/core/Log.h"
#include "tables/VariableDatabase.h"

namespace Dusktide {

void ReadOnlyVariableData::Create(const VariableDatabase& variables) {
    IdleEmojis = variables.IdleEmojis;
    AfraidEmojis = variables.AfraidEmojis;
    for (const BoneType type : {BoneType::Normal, BoneType::Tall, BoneType::Fat}) {
        const auto bones = variables.BoneDataConfigs.find(type);
        BoneDataArray[static_cast<int>(type)] = bones == variables.BoneDataConfigs.end() ? BoneData{} : bones->second;
        if (bones == variables.BoneDataConfigs.end())
            Engine::EngineLog::Error("VariableDatabase has no bones for body type " +
                                     std::to_string(static_cast<int>(type)) + "; its weapons will lie at its feet");
    }
}

} // namespace Dusktide
