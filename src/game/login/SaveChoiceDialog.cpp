/*
 * Shows the save of this device and the uploaded one as cards and raises a signal for what the
 * player picks. It loads and changes no save itself; that is left to the opener. The user data
 * must be a pointer to a const Found, which is read during Init only.
 */
#include "game/login/SaveChoiceDialog.h"

#include "engine/app/Application.h"
#include "engine/core/Format.h"
#include "story/online/CloudSavePanel.h"
#include "tables/Game.h"
#include "tables/Words.h"

namespace Dusktide {
void SaveChoiceDialog::Init(const std::any& userData) {
    const auto& found = *std::any_cast<const PlayerLogin::Found*>(userData);
    // True if there is a save here, or if the uploaded one is neither foreign nor from a newer
    // game. It hides the button for beginning anew. With no save here and a foreign upload it is
    // false, and the button shows.
    const bool isLastLost = found.Saved || !(found.Uploaded.IsForeign || found.Uploaded.IsFromNewerGame);
    Content->Content = Words(found.Saved.IsFromNewerGame ? "[SaveChoiceDialog.NewerHere]"
                             : isLastLost                ? "[SaveChoiceDialog.Damaged]"
                                                         : "[SaveChoiceDialog.Doubtful]");
    ShowCard(*Saved, found.Saved, false);
    ShowCard(*Uploaded, found.Uploaded, true);
    Leave->Clicked.Add(this, [] { Application::Quit(); });
    BeginAnew->Owner().SetActive(!isLastLost);
    BeginAnew->Clicked.Add(this, [this] {
        OnBeginAnew.Raise();
        Dispose();
    });
}

void SaveChoiceDialog::ShowCard(Object& card, const SavedPlayer& player, bool isUploaded) {
    // A missing save hides its card, and nothing of it is read.
    card.SetActive(static_cast<bool>(player));
    if (!player) return;
    card.Find<Text>("Time")->Content = player->CloudSaveTimes.ToString("yyyy/MM/dd H:mm");
    card.Find<Text>("Progress")->Content = Format(Words("[SaveChoiceDialog.Progress]"),
                                                  CloudSavePanel::ChapterOf(*player.Object), player->CalcLevelScore());
    // A save that is both foreign and newer gets the warning for foreign ones.
    const char* warning = player.IsForeign         ? "[SaveChoiceDialog.Foreign]"
                          : player.IsFromNewerGame ? "[SaveChoiceDialog.Newer]"
                                                   : nullptr;
    auto* note = card.Find<Text>("Note");
    note->Color = warning ? Color{0.78f, 0.2f, 0.24f, 1} : Color{0.43f, 0.4f, 0.35f, 1};
    note->Content = warning ? Format(Words(warning), player->PlayerName) : player->PlayerName;
    card.Find<Button>("GoOn")->Clicked.Add(this, [this, isUploaded] {
        OnChosen.Raise(isUploaded);
        Dispose();
    });
}

} // namespace Dusktide
