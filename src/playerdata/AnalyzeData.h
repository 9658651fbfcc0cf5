#pragma once

#include "engine/core/Signal.h"
#include "engine/reflect/Reflect.h"

#include <map>

namespace Dusktide {

template <class T> struct AnalyzeValue {
    T Value{};
    Engine::Signal<T> OnValueChanged; // not saved
};
using AnalyzeBoolValue = AnalyzeValue<bool>;
using AnalyzeIntValue = AnalyzeValue<int>;
using AnalyzeStringValue = AnalyzeValue<std::string>;
REFLECT(AnalyzeBoolValue, Value)
REFLECT(AnalyzeIntValue, Value)
REFLECT(AnalyzeStringValue, Value)

// What the player has done, by name: achievements and story conditions build on it. It records nothing before the
// prologue is won.
struct AnalyzeData {
    bool Enable = false;
    std::map<std::string, AnalyzeBoolValue> BoolValue;
    std::map<std::string, AnalyzeIntValue> IntValue;
    std::map<std::string, AnalyzeStringValue> StringValue;

    void EventKey(const std::string& key, bool value);
    void EventKey(const std::string& key, int value); // adds to what is there
    void EventKey(const std::string& key, const std::string& value);
    void EventKey(const std::string& key, const char* value) { EventKey(key, std::string(value)); }

    bool GetBool(const std::string& key) const;
    int GetInt(const std::string& key) const;

    void AddModifyEvent(const std::string& key, const Engine::Tracked* owner, std::function<void(bool)> listener);
    void AddModifyEvent(const std::string& key, const Engine::Tracked* owner, std::function<void(int)> listener);
    void AddModifyEvent(const std::string& key, const Engine::Tracked* owner,
                        std::function<void(std::string)> listener);
};
REFLECT(AnalyzeData, Enable, BoolValue, IntValue, StringValue)

} // namespace Dusktide
