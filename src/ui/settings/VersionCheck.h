#pragma once

namespace Dusktide {

void CheckVersionCode(); // who is too old for the server is asked to update, and can't go on; without an answer
                         // everybody plays
void GoToUpdate();       // opens the page with the newest version

} // namespace Dusktide
