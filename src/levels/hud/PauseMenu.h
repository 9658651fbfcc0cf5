#pragma once

namespace Dusktide {

class SettingDialog;

// What the settings offer in a level: to look at the field, to begin anew and to give up.
void ShowButtonsOfLevel(SettingDialog& settings);

} // namespace Dusktide
