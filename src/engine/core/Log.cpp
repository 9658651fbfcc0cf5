/*
 * Sends each line through the optional filter to standard error and then to the listeners. All
 * calls share one LogState, and Write holds its lock until the last listener returns, so threads
 * take turns and a slow listener delays them all. Guard runs a callback and turns its exceptions
 * into log lines.
 */
#include "engine/core/Log.h"

#include <cstdio>
#include <exception>
#include <mutex>
#include <vector>

namespace Engine {
namespace {

struct LogState {
    std::recursive_mutex Lock; // a listener may log itself
    bool Enabled = true;
    std::function<std::string(std::string)> Filter;
    int NextId = 1;
    std::vector<std::pair<int, EngineLog::Listener>> Listeners;
};

LogState& State() {
    static LogState& state = *new LogState; // outlives every static object that may still log
    return state;
}

} // namespace

void EngineLog::Write(LogType type, std::string_view message) {
    // Indexed by the value of LogType, so both must keep the same order.
    static constexpr const char* names[] = {"error", "assert", "warning", "info", "exception"};
    LogState& state = State();
    std::scoped_lock lock(state.Lock);
    if (!state.Enabled) return;
    std::string line(message);
    if (state.Filter) line = state.Filter(std::move(line));
    std::fprintf(stderr, "%s: %s\n", names[static_cast<int>(type)], line.c_str());
    // A copy, because a listener may add or remove listeners, which would upset a loop over the
    // vector itself. One removed meanwhile still gets this line.
    const auto listeners = state.Listeners;
    for (const auto& [id, listener] : listeners) listener(type, line, {});
}

void EngineLog::SetEnabled(bool enabled) {
    std::scoped_lock lock(State().Lock);
    State().Enabled = enabled;
}

void EngineLog::SetFilter(std::function<std::string(std::string)> filter) {
    std::scoped_lock lock(State().Lock);
    State().Filter = std::move(filter);
}

int EngineLog::AddListener(Listener listener) {
    std::scoped_lock lock(State().Lock);
    State().Listeners.emplace_back(State().NextId, std::move(listener));
    return State().NextId++;
}

void EngineLog::RemoveListener(int id) {
    std::scoped_lock lock(State().Lock);
    std::erase_if(State().Listeners, [id](const auto& entry) { return entry.first == id; });
}

bool Guard(std::string_view what, const std::function<void()>& callback) {
    try {
        callback();
        return true;
    } catch (const std::exception& failure) {
        EngineLog::Write(LogType::Exception, std::string(what) + ": " + failure.what());
    } catch (...) {
        EngineLog::Write(LogType::Exception, std::string(what) + ": unknown failure");
    }
    return false;
}

} // namespace Engine
