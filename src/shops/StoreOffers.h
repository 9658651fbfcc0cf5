#pragma once

#include "shops/Offer.h"

namespace Dusktide {

// For diamonds or whatever else the product costs, a few times a day.
Offer StoreOffer(const ProductBaseConfig& product);

// What the store offers today only: one special, and supplies for less. Drawn once a day; some may be missing.
std::vector<std::optional<Offer>> DailySurprises();

} // namespace Dusktide
