/*
 * Image and text each set the mask on their own material, once the base class has created them.
 */
#include "ui/widgets/Cutout.h"

namespace Dusktide {

void CutoutMaskImage::OnCreate() {
    Image::OnCreate();
    OwnMaterial().Mask = Material::Stencil::Outside;
}

void CutoutMaskText::OnCreate() {
    Text::OnCreate();
    OwnMaterial().Mask = Material::Stencil::Outside;
}

} // namespace Dusktide
