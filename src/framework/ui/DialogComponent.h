#pragma once

#include "framework/core/KorvaneFrameworkComponent.h"

#include <functional>
#include <string>
#include <vector>

namespace KorvaneFramework::Runtime {

enum class DialogResult { None = 1, OK = 4, Cancel = 8, Yes = 16, No = 32 };
constexpr DialogResult operator|(DialogResult a, DialogResult b) {
    return static_cast<DialogResult>(static_cast<int>(a) | static_cast<int>(b));
}

// A plain message box above the whole game, for what needs neither tables nor screens of its own.
//
//     Dialog->Show("Delete?", "It can't be taken back.", OK | Cancel, [](DialogResult answer) { … }, {"Yes", "No"});
class DialogComponent final : public KorvaneFrameworkComponent {
public:
    // A button for each of these results, in the order above, as long as there are labels. Any of them closes it.
    void Show(const std::string& title, const std::string& content, DialogResult dialogButton,
              std::function<void(DialogResult)> callBack, const std::vector<std::string>& btnLabels);
};
REFLECT_DERIVED(DialogComponent, KorvaneFrameworkComponent)

} // namespace KorvaneFramework::Runtime
