#pragma once

#include "engine/core/Log.h"

#include <optional>
#include <string>
#include <vector>

namespace Engine {

// What is logged while it lives; of one kind only, if you like.
struct LogLines : std::vector<std::string> {
    explicit LogLines(std::optional<LogType> only = {}) {
        m_Id = EngineLog::AddListener([=, this](LogType type, const std::string& message, const std::string&) {
            if (!only || type == *only) push_back(message);
        });
    }
    ~LogLines() { EngineLog::RemoveListener(m_Id); }
    LogLines(const LogLines&) = delete;

private:
    int m_Id;
};

} // namespace Engine
