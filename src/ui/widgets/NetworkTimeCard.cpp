/*
 * Covers the wait for the server's time: each frame hides the card once the time is known, or else
 * tells whether a request is running. Retry starts a new one.
 */
#include "ui/widgets/NetworkTimeCard.h"

#include "framework/net/ServerComponent.h"
#include "tables/Game.h"

namespace Dusktide {

void NetworkTimeCard::OnCreate() {
    Card->Hide();
    Card->Retry->Clicked.Add(this, [] { Game::Server->SynchronizeWebTime(); });
}

void NetworkTimeCard::OnUpdate() {
    if (Game::Server->HasSynchronizeWebTime()) return Card->Hide();
    const bool isAsking = Game::Server->IsAskingForTime();
    Card->Say(isAsking ? "[NetworkTimeCard.Asking]" : "[NetworkTimeCard.Unknown]", !isAsking);
}

} // namespace Dusktide
