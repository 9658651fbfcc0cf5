/*
 * Collects the groups in a map while static objects are initialised; main then runs the matching
 * ones in order of name and returns 1 if there were none.
 */
#include "bench/Bench.h"

#include <cstdio>
#include <map>
#include <string>

namespace Bench {
namespace {

// A static inside the function exists as soon as the first List needs it, whichever file is
// initialised first.
std::map<std::string, void (*)()>& Groups() {
    static std::map<std::string, void (*)()> groups;
    return groups;
}

} // namespace

// A name that is already taken keeps its first function, and the result is false.
bool List(std::string_view group, void (*run)()) { return Groups().emplace(group, run).second; }

void Figure(std::string_view name, double value, std::string_view unit) {
    std::printf("%.*s %.4g %.*s\n", static_cast<int>(name.size()), name.data(), value, static_cast<int>(unit.size()),
                unit.data());
    std::fflush(stdout);
}

} // namespace Bench

// bench [NAME]: the groups whose name contains NAME, or all.
int main(int count, char** arguments) {
    const std::string wanted = count > 1 ? arguments[1] : "";
    bool found = false;
    for (const auto& [group, run] : Bench::Groups()) {
        if (group.find(wanted) == std::string::npos) continue;
        found = true;
        run();
    }
    if (!found) std::fprintf(stderr, "no figures named \"%s\"\n", wanted.c_str());
    return found ? 0 : 1;
}
