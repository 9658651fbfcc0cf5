#include "workshop/Bake.h"
#include "workshop/Sheet.h"

#include <iostream>
#include <string_view>

// workshop CONTENT OUTPUT                bakes what has changed
// workshop --sheet NAME PNG [CONTENT]    draws a puppet, an atlas or "puppets" to look at
int main(int count, char** arguments) {
    try {
        if (count >= 4 && std::string_view(arguments[1]) == "--sheet") {
            Workshop::MakeSheet(count > 4 ? arguments[4] : "content", arguments[2], arguments[3]);
            return 0;
        }
        if (count == 3) return Workshop::Bake(Workshop::AllSteps(arguments[1]), arguments[2]) ? 0 : 1;
        std::cerr << "usage: workshop CONTENT OUTPUT\n       workshop --sheet NAME PNG [CONTENT]\n";
    } catch (const std::exception& error) {
        std::cerr << "error: " << error.what() << "\n";
    }
    return 1;
}
