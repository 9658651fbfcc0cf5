/*
 * Rewrites two texts at each update, one with the battery's charge and one with the server's time.
 */
#include "ui/widgets/StatusTexts.h"

#include "engine/app/Platform.h"
#include "engine/core/Format.h"
#include "framework/net/ServerComponent.h"
#include "tables/Game.h"

namespace Dusktide {

void BatteryText::OnUpdate() {
    // An unknown level counts as 0 and leaves the text empty.
    const float level = Platform::BatteryLevel().value_or(0);
    Content = level > 0 ? Format("{0:P0}", level) : "";
}

void TimeText::OnUpdate() {
    // Without a server the last text stays.
    if (const auto* server = Game::Server) Content = Format("{0:hh:mm}", server->NetworkTime());
}

} // namespace Dusktide
