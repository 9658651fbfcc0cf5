#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "playerdata/save/PlayerLogin.h"
#include "ui/Dialog.h"

namespace Dusktide {

// Asks what the player wants to go on from, when that isn't plain. Until he has chosen nothing is replaced.
class SaveChoiceDialog final : public Dialog {
public:
    Ref<Text> Content;
    Ref<Object> Saved, Uploaded; // cards
    Ref<Button> Leave, BeginAnew;

    Signal<bool> OnChosen; // true: the uploaded one
    Signal<> OnBeginAnew;  // offered when there is only a save that may not be his

protected:
    void Init(const std::any& found) override; // const PlayerLogin::Found*, which outlives the dialog
    void OnOpen() override { FadeIn(); }

private:
    void ShowCard(Object& card, const SavedPlayer& player, bool isUploaded);
};
REFLECT_DERIVED(SaveChoiceDialog, Dialog, Content, Saved, Uploaded, Leave, BeginAnew)

} // namespace Dusktide
