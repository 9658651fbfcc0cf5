#pragma once

#include "ui/widgets/RetryCard.h"

namespace Dusktide {

// What hangs on the real day can't go on while nobody knows it. This says so as long as it is so.
class NetworkTimeCard final : public Component {
public:
    Ref<RetryCard> Card;

protected:
    void OnCreate() override;
    void OnUpdate() override;
};
REFLECT_DERIVED(NetworkTimeCard, Component, Card)

} // namespace Dusktide
