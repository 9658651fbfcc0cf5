/*
 * Builds a message box from prefabs on the layer of ToastComponent, whose OnCreate must therefore
 * have run. Each button destroys the box before it reports its result. An open dialog leaves no
 * state here, so several may be open at once.
 */
#include "framework/ui/DialogComponent.h"

#include "engine/assets/Assets.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "framework/core/Game.h"
#include "framework/ui/ToastComponent.h"

namespace KorvaneFramework::Runtime {

void DialogComponent::Show(const std::string& title, const std::string& content, DialogResult dialogButton,
                           std::function<void(DialogResult)> callBack, const std::vector<std::string>& btnLabels) {
    using enum DialogResult;
    Engine::Object& layer = Game::GetFrameworkComponent<ToastComponent>()->Layer();
    Engine::Object& dialog = *Engine::Assets::ResourceInstance("UIPrefab/Dialog", layer);
    dialog.Find<Engine::Text>("Panel/Title")->Content = title;
    dialog.Find<Engine::Text>("Panel/Content")->Content = content;
    auto label = btnLabels.begin();
    for (const DialogResult result : {None, OK, Cancel, Yes, No}) {
        // A result is wanted when adding its bit changes nothing: OK | Cancel is 12, and 12 | 4
        // stays 12, but 12 | 16 is 28. Skipped results use up no label.
        if (label == btnLabels.end() || (dialogButton | result) != dialogButton) continue;
        Engine::Object& button = *Engine::Assets::ResourceInstance("UIPrefab/Btn", *dialog.Find("Panel/DialogBtn"));
        button.Find<Engine::Text>("Text")->Content = *label++;
        button.Get<Engine::Button>()->Clicked.Add(&dialog, [&dialog, callBack, result] {
            dialog.Destroy();
            if (callBack) callBack(result);
        });
    }
}

} // namespace KorvaneFramework::Runtime
