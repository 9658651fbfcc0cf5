#pragma once

#include "engine/ui/Image.h"
#include "ui/Dialog.h"

namespace Dusktide {

// A gift for those who asked for the game before it was there. Once for each player.
class ReservationRewardDialog final : public Dialog {
public:
    std::vector<Ref<Image>> Images; // of what is in it

    static DialogHandle Offer(); // where such a list was kept, to a player who has a home

protected:
    void Init(const std::any& userData) override;
    void OnOpen() override;

private:
    void Claim();
};
REFLECT_DERIVED(ReservationRewardDialog, Dialog, Images)

} // namespace Dusktide
