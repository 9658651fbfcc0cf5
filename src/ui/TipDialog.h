#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/Dialog.h"

namespace Dusktide {

enum class TipType { Warning, Tip };
ENUM_NAMES(TipType, Warning, Tip)

struct BtnItem {
    std::string Label;
    std::function<void()> OnClick;
    bool NeedDispose = true; // closes the dialog
};

// What its buttons say in more than one question.
constexpr const char* TryAgainKey = "[CenterControlComponent.132c5cdcceb0f1f17c8c088a42959aa4]";
constexpr const char* CancelKey = "[SettingDialog.625fb26b4b3340f7872b411f401e754c]";

struct TipParaData {
    Dusktide::TipType TipType;
    std::string Content;
    std::vector<BtnItem> BtnItems;

    TipParaData(Dusktide::TipType tipType, std::string content, std::vector<BtnItem> btnItems)
        : TipType(tipType), Content(std::move(content)), BtnItems(std::move(btnItems)) {}
    // With one button to confirm it.
    TipParaData(Dusktide::TipType tipType, std::string content, std::function<void()> onClick = {});
};

// The game's message box.
class TipDialog final : public Dialog {
public:
    Ref<Image> Icon;
    Ref<Text> Content;
    Ref<Object> BtnPrefab, BtnGroup;

    static void Show(TipParaData data) { OpenDialog<TipDialog>(std::move(data)); }
    static void Show(TipType tipType, std::string content, std::function<void()> onClick = {}) {
        Show(TipParaData(tipType, std::move(content), std::move(onClick)));
    }
    // About something in another dialog, and gone with it: a second finger may close that at the same time.
    static void Ask(Dialog& other, TipParaData data) { OpenDialog<TipDialog>(other.Owner(), std::move(data)); }

protected:
    void Init(const std::any& userData) override;
    void OnOpen() override;

private:
    void AddButton(const BtnItem& item, bool isQuiet);
};
REFLECT_DERIVED(TipDialog, Dialog, Icon, Content, BtnPrefab, BtnGroup)

} // namespace Dusktide
