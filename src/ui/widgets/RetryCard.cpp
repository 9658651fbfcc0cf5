/*
 * Puts the words for a key on the card, shows it and sets whether its button can be pressed.
 */
#include "ui/widgets/RetryCard.h"

#include "tables/Game.h"
#include "tables/Words.h"

namespace Dusktide {

void RetryCard::Say(const char* key, bool canRetry) {
    Owner().SetActive(true);
    Content->Content = Words(key);
    Retry->Interactable = canRetry;
}

} // namespace Dusktide
