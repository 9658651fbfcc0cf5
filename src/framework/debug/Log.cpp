/*
 * Turns each message into text and writes it to the engine's log at one of three levels; Debug
 * shares the plain level with Info and differs by the colour markup around its text.
 */
#include "framework/debug/Log.h"

#include "engine/core/Log.h"

namespace KorvaneFramework {

using Engine::LogType;
using Engine::EngineLog::Write;

void Log::Debug(const Engine::FormatValue& message) {
    constexpr const char* s_DebugColor = "463728";
    Write(LogType::Log, Engine::Format("<color=#{0}>{1}</color>", s_DebugColor, message.ToString()));
}
void Log::Info(const Engine::FormatValue& message) { Write(LogType::Log, message.ToString()); }
void Log::Warning(const Engine::FormatValue& message) { Write(LogType::Warning, message.ToString()); }
void Log::Error(const Engine::FormatValue& message) { Write(LogType::Error, message.ToString()); }

} // namespace KorvaneFramework
