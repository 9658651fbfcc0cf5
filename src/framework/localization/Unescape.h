#pragma once

#include <string>
#include <string_view>

namespace KorvaneFramework::Runtime {

// "\n" becomes a line break, "\x41" and "\u0041" an A, "\\" one backslash. Throws at an escape that means nothing.
std::string Unescape(std::string_view text);

} // namespace KorvaneFramework::Runtime
