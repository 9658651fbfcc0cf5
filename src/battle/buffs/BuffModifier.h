#pragma once

#include "battle/buffs/BuffSystem.h"

namespace Dusktide {

// What a buff has changed a value by. It outlives the buff by a frame, so that exactly this is taken back.
template <class Buff> struct BuffModifier {
    using Rare = void;
    Dusktide::FixValue FixValue;
};

// Adds to a modifier of everybody who has the buff, once, and takes it off when the buff is gone.
template <class Buff, class Data, FixValue Data::*Modified> class BuffModifierSystem : public BuffSystem<Buff> {
protected:
    virtual FixValue Effect(const Buff& buff) const { return buff.FixValue; }

    void UpdateBuff(float) override {
        this->ForEach(Without<BuffModifier<Buff>, BuffCreator>, [this](Entity entity, Data& data, const Buff& buff) {
            const FixValue effect = Effect(buff);
            data.*Modified = data.*Modified + effect;
            Commands().Add(entity, BuffModifier<Buff>{effect});
        });
        this->ForEach(Without<Buff>, [](Entity entity, Data& data, const BuffModifier<Buff>& applied) {
            data.*Modified = data.*Modified - applied.FixValue;
            Commands().template Remove<BuffModifier<Buff>>(entity);
        });
    }
};

} // namespace Dusktide
