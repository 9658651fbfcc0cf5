#pragma once

namespace Dusktide {

void GoToUpdate(); // opens the page with the newest version

} // namespace Dusktide
