#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "ui/Dialog.h"

namespace Dusktide {

// Something worth remembering, large. A tap anywhere closes it.
class RecordDialog final : public Dialog {
public:
    struct Record {
        std::string Icon, Title, Kind, Desc;
        Color Shade = White; // black: only its outline is seen
    };

    Ref<Button> CloseBackground;
    Ref<Object> Glow;
    Ref<Image> Icon;
    Ref<Text> Title, Kind, Desc;

    static void Show(const Record& record); // on the phone

protected:
    void Init(const std::any& record) override;
    void OnOpen() override;
    void OnDispose() override;
};
REFLECT_DERIVED(RecordDialog, Dialog, CloseBackground, Glow, Icon, Title, Kind, Desc)

// Of what the player doesn't know yet he sees only the shadow.
constexpr Color Unknown{0, 0, 0, 0.6f};

} // namespace Dusktide
