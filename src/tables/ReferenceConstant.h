/*
 * Names fixed texts as views on literals, which need no allocation; they compare character by
 * character, so case and dashes count.
 */
#pragma once

#include <string_view>

namespace Dusktide::ReferenceConstant {

inline constexpr std::string_view Off80 = "80%Off"; // labels of the store's daily surprises
inline constexpr std::string_view Diamond5 = "5Diamond";
inline constexpr std::string_view ExpBottleProductGuid = "97a1f4c5-57f3-43c5-b433-0429d0538fae";
inline constexpr std::string_view Chapter11MainStory = "fb0b06f8-ba4d-4c81-9cfa-cf75dfa88de2";

} // namespace Dusktide::ReferenceConstant
