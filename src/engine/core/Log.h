#pragma once

#include <functional>
#include <string>
#include <string_view>

namespace Engine {

enum class LogType { Error, Assert, Warning, Log, Exception };

// The engine's log. Every line goes to standard error and to the listeners; safe to call from any thread.
namespace EngineLog {
using Listener = std::function<void(LogType type, const std::string& message, const std::string& stackTrace)>;

void Write(LogType type, std::string_view message);
inline void Error(std::string_view message) { Write(LogType::Error, message); }
inline void Warning(std::string_view message) { Write(LogType::Warning, message); }
inline void Info(std::string_view message) { Write(LogType::Log, message); }

void SetEnabled(bool enabled);
void SetFilter(std::function<std::string(std::string)> filter); // of every line, before anybody gets it
int AddListener(Listener listener);                             // called on the thread that logs
void RemoveListener(int id);
} // namespace EngineLog

// Runs a callback whose failure must end that callback only: an exception is logged with the name of what ran.
bool Guard(std::string_view what, const std::function<void()>& callback);

} // namespace Engine
