#include "ui/widgets/NetworkTimeCard.h"

#include "framework/localization/LocalizationComponent.h"
#include "framework/net/ServerComponent.h"
#include "tables/Game.h"

namespace Dusktide {

using KorvaneGame::Game;

void NetworkTimeCard::OnCreate() {
    Card->SetActive(false);
    Retry->Clicked.Add(this, [] { Game::Server->SynchronizeWebTime(); });
}

void NetworkTimeCard::OnUpdate() {
    Card->SetActive(!Game::Server->HasSynchronizeWebTime());
    if (!Card->IsActive()) return;
    const bool isAsking = Game::Server->IsAskingForTime();
    Retry->Interactable = !isAsking;
    Content->Content =
        Game::Localization->GetScriptString(isAsking ? "[NetworkTimeCard.Asking]" : "[NetworkTimeCard.Unknown]");
}

} // namespace Dusktide
