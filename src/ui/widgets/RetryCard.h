#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Text.h"

namespace Dusktide {

using namespace Engine;

// Says what can't be had without a connection, and lets the player ask again.
class RetryCard final : public Component {
public:
    Ref<Text> Content;
    Ref<Button> Retry;

    void Say(const char* key, bool canRetry = true);
    void Hide() { Owner().SetActive(false); }
};
REFLECT_DERIVED(RetryCard, Component, Content, Retry)

} // namespace Dusktide
