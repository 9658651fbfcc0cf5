/*
 * Records what the player does under string keys, in one map for each value type, and tells
 * listeners about it. The EventKey forms go through Write, which replaces flags and texts but adds
 * up numbers, and only while Enable is set. Reading and listening work without Enable.
 */
#include "playerdata/AnalyzeData.h"

namespace Dusktide {
namespace {

// A key's first value is told to nobody.
template <class T, class Join>
void Write(std::map<std::string, AnalyzeValue<T>>& values, const std::string& key, const T& value, const Join& join) {
    const auto [entry, isNew] = values.try_emplace(key);
    AnalyzeValue<T>& stored = entry->second;
    // With 3 stored, an int event of 2 makes 5, and listeners get that total and not the 2. They
    // are told even if the value stays the same.
    stored.Value = isNew ? value : join(stored.Value, value);
    if (!isNew) stored.OnValueChanged.Raise(stored.Value);
}

// A missing key reads as false, 0 or an empty text and is not created.
template <class T> T Read(const std::map<std::string, AnalyzeValue<T>>& values, const std::string& key) {
    const auto found = values.find(key);
    return found == values.end() ? T{} : found->second.Value;
}

const auto Replace = [](const auto&, const auto& value) { return value; };

} // namespace

void AnalyzeData::EventKey(const std::string& key, bool value) {
    if (Enable) Write(BoolValue, key, value, Replace);
}
void AnalyzeData::EventKey(const std::string& key, int value) {
    if (Enable) Write(IntValue, key, value, std::plus<int>());
}
void AnalyzeData::EventKey(const std::string& key, const std::string& value) {
    if (Enable) Write(StringValue, key, value, Replace);
}

bool AnalyzeData::GetBool(const std::string& key) const { return Read(BoolValue, key); }
int AnalyzeData::GetInt(const std::string& key) const { return Read(IntValue, key); }

void AnalyzeData::AddModifyEvent(const std::string& key, const Engine::Tracked* owner,
                                 std::function<void(bool)> listener) {
    // The index creates a missing entry, so once somebody listens, the next write no longer counts
    // as the key's first and is told.
    BoolValue[key].OnValueChanged.Add(owner, std::move(listener));
}
void AnalyzeData::AddModifyEvent(const std::string& key, const Engine::Tracked* owner,
                                 std::function<void(int)> listener) {
    IntValue[key].OnValueChanged.Add(owner, std::move(listener));
}
void AnalyzeData::AddModifyEvent(const std::string& key, const Engine::Tracked* owner,
                                 std::function<void(std::string)> listener) {
    StringValue[key].OnValueChanged.Add(owner, std::move(listener));
}

} // namespace Dusktide
