#pragma once

#include "engine/scene/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "framework/audio/SoundAgentHelper.h"
#include "story/events/ShowNews.h"
#include "ui/Dialog.h"

namespace Dusktide {

// Channel Six. What is read is typed out; a tap shows the rest.
class NewsDialog final : public Dialog {
public:
    static constexpr bool WaitsItsTurn = true;

    Ref<Object> Announcer2, Announcer3; // who reads, before and after a certain evening
    Ref<Text> Title, Ticker, Caption, Content;
    Ref<Button> Tap, Confirm;

protected:
    void Init(const std::any& userData) override;
    void OnOpen() override;
    void OnDestroy() override;

private:
    void Finish();
    void StopKeys();

    NewsConfig m_NewsConfig;
    Tween m_Typing;
    Ref<KorvaneFramework::Runtime::SoundAgentHelper> m_Keys; // heard while it is typed
};
REFLECT_DERIVED(NewsDialog, Dialog, Announcer2, Announcer3, Title, Ticker, Caption, Content, Tap, Confirm)

} // namespace Dusktide
