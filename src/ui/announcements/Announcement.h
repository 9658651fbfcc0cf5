#pragma once

#include "engine/draw/Atlas.h"
#include "ui/Dialog.h"

namespace Dusktide {

// A card that shows something new. A stamp falls onto it, and then it can be closed. A class that derives from it needs
// a template that includes UI/Announcement.prefab, with a title.
class Announcement : public Dialog {
public:
    static constexpr bool WaitsItsTurn = true;

protected:
    void Announce(const SpritePtr& icon, const std::string& name, const std::string& desc);
    void OnOpen() override;
};
REFLECT_DERIVED(Announcement, Dialog)

} // namespace Dusktide
