#pragma once

#include "ui/OfferDialog.h"

namespace Dusktide {

// Battles at twice the speed for a quarter of an hour: the first time for nothing, later for a film.
class SpeedDoubleAdDialog final : public OfferDialog {
public:
    Ref<Button> Free; // the first time

    static bool CanBeOffered();

protected:
    void Init(const std::any&) override;
};
REFLECT_DERIVED(SpeedDoubleAdDialog, OfferDialog, Free)

} // namespace Dusktide
