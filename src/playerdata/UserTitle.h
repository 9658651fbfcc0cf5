#pragma once

#include "engine/reflect/Reflect.h"

namespace Dusktide {

// A name made of three words of the user table.
struct UserTitle {
    int FirstNameIndex = 0, SecondNameIndex = 0, ThirdNameIndex = 0;

    void Random();
    std::string GetValue() const;
};
REFLECT(UserTitle, FirstNameIndex, SecondNameIndex, ThirdNameIndex)

} // namespace Dusktide
