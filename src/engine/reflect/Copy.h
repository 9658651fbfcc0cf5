#pragma once

#include "engine/reflect/Type.h"

#include <functional>

namespace Engine {

class Tracked;

// What a copied reference points to, given what the original does. None: the same thing.
using Relink = std::function<Tracked*(Tracked* target)>;

// A copy by reflected fields. What the value owns or shares is copied too, and what two of its pointers
// share their copies share as well. Assets stay the same.
void CopyValue(const Type& type, void* to, const void* from, const Relink& relink = {});

template <class T> T DeepCopy(const T& value) {
    T copy;
    CopyValue(TypeOf<T>(), &copy, &value);
    return copy;
}

} // namespace Engine
