#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace Engine {

// The player's settings: small values by name, in one file of the data folder. Reads of what isn't there, or is of
// another kind, give the default. What was not saved is lost with the program. Main thread only.
namespace SettingsStore {

bool Has(std::string_view key);
void Delete(std::string_view key);
void DeleteAll();

int32_t GetInt(std::string_view key, int32_t otherwise = 0);
float GetFloat(std::string_view key, float otherwise = 0);
std::string GetString(std::string_view key, std::string_view otherwise = "");
void SetInt(std::string_view key, int32_t value);
void SetFloat(std::string_view key, float value);
void SetString(std::string_view key, std::string_view value);

bool Save(); // false when the disk refuses; nothing is lost then, a later one may succeed

} // namespace SettingsStore
} // namespace Engine
