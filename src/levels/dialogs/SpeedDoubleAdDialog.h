#pragma once

#include "engine/ui/Button.h"
#include "ui/Dialog.h"

namespace Dusktide {

// Battles at twice the speed for a quarter of an hour: the first time for nothing, later for a film.
class SpeedDoubleAdDialog final : public Dialog {
public:
    Ref<Button> Refuse, Play, Free;
    std::function<void()> OnCallBack; // when the player has the time

protected:
    void Init(const std::any& userData) override;
    void OnOpen() override;

private:
    void PlayVideo();
};
REFLECT_DERIVED(SpeedDoubleAdDialog, Dialog, Refuse, Play, Free)

} // namespace Dusktide
