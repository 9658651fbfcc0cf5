#include "ui/widgets/RetryCard.h"

#include "framework/localization/LocalizationComponent.h"
#include "tables/Game.h"

namespace Dusktide {

void RetryCard::Say(const char* key, bool canRetry) {
    Owner().SetActive(true);
    Content->Content = KorvaneGame::Game::Localization->GetScriptString(key);
    Retry->Interactable = canRetry;
}

} // namespace Dusktide
