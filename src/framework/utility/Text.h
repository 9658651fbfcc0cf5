#pragma once

#include "engine/core/Format.h"

#include <string>
#include <string_view>
#include <vector>

namespace KorvaneFramework::Runtime::Utility::Text {

using Engine::Format; // "{0} of {1:F1}"

// "Dusktide.Smoke.Pool": a type's full name and, unless it's empty, the name behind it.
std::string GetFullName(const std::type_info& type, std::string_view name = "");
template <class T> std::string GetFullName(std::string_view name = "") { return GetFullName(typeid(T), name); }

// Lines end with "\n", "\r" or "\r\n"; a last break starts no further line.
std::vector<std::string_view> SplitToLines(std::string_view text);
std::optional<std::string_view> ReadLine(std::string_view text, std::size_t& position);

std::string FieldNameForDisplay(std::string_view fieldName); // "m_MaxHPValue": "Max HP Value"
std::string FormatNumber(std::optional<int64_t> value);      // "1,234,567"; nothing as nothing

} // namespace KorvaneFramework::Runtime::Utility::Text
