#pragma once

#include <functional>
#include <istream>
#include <string>

namespace Engine {

// Plays the game by written commands, one a line, as fast as the machine can. A frame is 1/30 s of game time; clocks
// and dates follow the frames, and what runs on other threads is waited for, so a script always plays the same.
class Script {
public:
    static const char* const Help;

    Script(std::istream& commands, std::string name) : m_Commands(commands), m_Name(std::move(name)) {}
    bool Run(); // false when a command fails, with a line that says where and why

    // "2036-12-31", "2036-12-31 23:59" or "2036-12-31 23:59:50"; "unknown" is the time that no server tells. False for
    // anything else.
    static bool SetTime(const std::string& when);

private:
    class Arguments;
    std::function<void()> Read(const std::string& command, Arguments& arguments);

    std::istream& m_Commands;
    std::string m_Name;
    bool m_Quits = false;
};

} // namespace Engine
