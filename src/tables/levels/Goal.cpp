/*
 * Does the small calculations behind a level's goals: testing a number against a condition,
 * working out a counter's new value, adding or removing a component, and writing a stage's time as
 * text.
 */
#include "tables/levels/Goal.h"

#include "engine/core/Format.h"

#include <stdexcept>

namespace Dusktide {

bool Condition::IsTrue(float x) const {
    using enum Dusktide::Expression;
    // The smallest positive float: only a difference of exactly 0 lies below it, so Equal allows
    // no tolerance.
    constexpr float smallest = std::numeric_limits<float>::denorm_min();
    switch (Expression) {
    case Greater:
        return x > Value;
    case Equal:
        return std::abs(x - Value) < smallest;
    case Less:
        return x < Value;
    case NotEqual:
        return std::abs(x - Value) > smallest;
    case GreaterOrEqual:
        return x >= Value;
    case LessOrEqual:
        return x <= Value;
    }
    throw std::out_of_range("Expression");
}

float ControlGoalValue::Calculate(float value) const {
    using enum Dusktide::Operator;
    switch (Operator) {
    case Equality:
        // Ignores the old value, and a fraction in NewValue doesn't reach the counter.
        return static_cast<float>(Truncate<int>(NewValue));
    case Addition:
        return value + NewValue;
    case Subtraction:
        return value - NewValue;
    case Multiply:
        return value * NewValue;
    case Division:
        return value / NewValue;
    }
    throw std::out_of_range("Operator");
}

void HandleComponent::Invoke(World& world, Entity entity) const {
    // A row without a component, or an entity that is gone, makes this do nothing.
    if (!ComponentData || !world.Exists(entity)) return;
    if (HandleType == Dusktide::HandleType::Add)
        ComponentData->Add(world, entity);
    else
        ComponentData->Remove(world, entity);
}

std::string MultiStageGoal::GetStageTimeStr() const {
    const int seconds = Truncate<int>(Time);
    // 125 seconds give 2 and 5, padded to "2:05". There is no hour part: 3725 becomes "62:05".
    return Format("{0}:{1:00}", seconds / 60, seconds % 60);
}

} // namespace Dusktide
