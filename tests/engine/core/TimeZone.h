#pragma once

#include <cstdlib>
#include <optional>
#include <string>

namespace Engine {

// Takes the device to another zone, named as in "EAST-9" for UTC+9, until the test is over.
class TimeZone {
public:
    explicit TimeZone(const char* zone) {
        if (const char* home = std::getenv("TZ")) m_Home = home;
        Fly(zone);
    }
    ~TimeZone() { m_Home ? Fly(m_Home->c_str()) : (void)unsetenv("TZ"); }
    TimeZone(const TimeZone&) = delete;

    static void Fly(const char* zone) { setenv("TZ", zone, 1); }

private:
    std::optional<std::string> m_Home;
};

} // namespace Engine
