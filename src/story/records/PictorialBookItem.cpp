/*
 * Draws one entry of the collection book and opens its details at a tap. What the player hasn't
 * found yet is shown darkened and with a masked name, and its details give a hint instead of the
 * description.
 */
#include "story/records/PictorialBookItem.h"

#include "engine/core/Format.h"
#include "engine/core/Utf8.h"
#include "story/records/RecordDialog.h"
#include "tables/EnumLabel.h"
#include "tables/Game.h"
#include "tables/Words.h"

namespace Dusktide {

namespace {

std::string Masked(std::string_view name) {
    std::string mask;
    while (!name.empty()) mask += TakeCharacter(name) == ' ' ? ' ' : '?';
    return mask;
}

// A view has no outline; it lies in the dark.
Color ShadeOf(const PictorialBookBasicItem& entry) {
    if (entry.IsComplete()) return White;
    return entry.GetType() == PictorialBookType::Level ? Color{0.3f, 0.3f, 0.36f, 1} : Unknown;
}

} // namespace

void PictorialBookItem::Init(const std::shared_ptr<PictorialBookBasicItem>& entry, const std::any& userData) {
    UIObject::Init(entry, userData);
    const bool isKnown = Value->IsComplete();
    Icon->Sprite = SpriteAtlas::Find(Value->GetIcon());
    Icon->Color = ShadeOf(*Value);
    Label->Content = isKnown ? Value->GetName() : Masked(Value->GetName());
    Known->SetActive(isKnown);
    // Reads the flag and clears it in one step, so the mark shows the first time the entry is
    // drawn and no longer after the list is rebuilt.
    IsNew->SetActive(std::exchange(Value->IsNew, false));
    Get<Button>()->Clicked.Add(this, [this] {
        IsNew->SetActive(false);
        ShowDetail();
    });
}

void PictorialBookItem::ShowDetail() const {
    const bool isKnown = Value->IsComplete();
    const bool isPlace = Value->GetType() == PictorialBookType::Level;
    const char* hint = isPlace ? "[PictorialBookItem.WinAtGold]" : "[PictorialBookItem.SeenAt]";
    RecordDialog::Show({Value->GetIcon(), isKnown ? Value->GetName() : "???",
                        EnumLabel::GetPictorialBookTypeLabel(Value->GetType()),
                        isKnown ? Value->GetDesc() : Format(Words(hint), Value->GetPlace()), ShadeOf(*Value)});
}

} // namespace Dusktide
