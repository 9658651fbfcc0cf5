#pragma once

#include "engine/core/Log.h"

#include <string>
#include <vector>

namespace Engine {

// What is logged while it lives.
struct LogLines : std::vector<std::string> {
    LogLines() {
        m_Id = EngineLog::AddListener(
            [this](LogType, const std::string& message, const std::string&) { push_back(message); });
    }
    ~LogLines() { EngineLog::RemoveListener(m_Id); }
    LogLines(const LogLines&) = delete;

private:
    int m_Id;
};

} // namespace Engine
