#include "engine/assets/Template.h"

#include "engine/ui/RectTransform.h"

namespace Engine {

Object& Template::Instantiate(Object& parent) const {
    std::unique_ptr<Object> copy = Copy();
    if (parent.Rectangle) copy->GetOrAdd<RectTransform>(); // what a plain <Object> at the top can't know
    return parent.Adopt(std::move(copy));
}

} // namespace Engine
