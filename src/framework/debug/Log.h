#pragma once

#include "engine/core/Format.h"

namespace KorvaneFramework {

// What the developers read. Texts from outside are arguments, never the format: Log::Info("Hello {0}", name).
struct Log {
    // Coloured where the log is shown with markup.
    static void Debug(const Engine::FormatValue& message);
    static void Info(const Engine::FormatValue& message);
    static void Warning(const Engine::FormatValue& message);
    static void Error(const Engine::FormatValue& message);

#define KORVANE_LOG(Level)                                                                                             \
    template <class... Values>                                                                                         \
    requires(sizeof...(Values) > 0) static void Level(std::string_view format, const Values&... values) {              \
        Level(Engine::Format(format, values...));                                                                      \
    }
    KORVANE_LOG(Debug)
    KORVANE_LOG(Info)
    KORVANE_LOG(Warning)
    KORVANE_LOG(Error)
#undef KORVANE_LOG
};

} // namespace KorvaneFramework
