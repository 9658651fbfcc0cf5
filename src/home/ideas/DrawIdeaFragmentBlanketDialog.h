#pragma once

#include "tables/player/SoulFragmentDatabase.h"
#include "ui/Dialog.h"

namespace Dusktide {

// Who can be asked to sit in the idea machine. Its data is a std::function<void(bool)>, the Action of the game.
class DrawIdeaFragmentBlanketDialog final : public Dialog {
public:
    Ref<Object> Cards; // the first one is the pattern

protected:
    void Init(const std::any& userData) override;
    void OnOpen() override;

private:
    void ShowCard(Object& card, DrawIdeaPerson person, const SoulFragmentConfig& config, int fragments);

    std::function<void(bool)> m_GameAction;
};
REFLECT_DERIVED(DrawIdeaFragmentBlanketDialog, Dialog, Cards)

} // namespace Dusktide
