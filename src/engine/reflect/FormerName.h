#pragma once

// When a saved field gets a better name, a line behind the REFLECT line of its type tells the old one, so that what was
// written under it is still read:
//
//     struct Purse { int Coins = 0; };
//     REFLECT(Purse, Coins)
//     FORMER_NAME(Purse, Coins, "Money")

#include <string>
#include <typeinfo>

namespace Engine {

bool AddFormerName(const std::type_info& record, const char* field, std::string former);

} // namespace Engine

#define FORMER_NAME(T, field, former) ENGINE_FORMER_NAME(__COUNTER__, T, field, former)
#define ENGINE_FORMER_NAME(number, T, field, former) ENGINE_FORMER_NAME_2(number, T, field, former)
#define ENGINE_FORMER_NAME_2(number, T, field, former)                                                                 \
    [[maybe_unused]] static const bool engineFormerName##number =                                                      \
        ::Engine::AddFormerName((static_cast<void>(&T::field), typeid(T)), #field, former);
