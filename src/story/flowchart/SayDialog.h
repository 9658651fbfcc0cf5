#pragma once

#include "engine/scene/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "framework/core/KorvaneMonoBehavior.h"

namespace Dusktide {

using namespace Engine;

// Where people speak. It comes with the first word of a conversation and goes with its end.
class SayDialog final : public KorvaneFramework::Runtime::KorvaneMonoBehavior {
public:
    static inline Ref<Image> Caller; // while somebody calls: his face is on the phone, not behind the box

    Ref<RectTransform> Box; // moves up when there is something to choose below it
    Ref<Image> Portrait;
    Ref<Text> Speaker, Content;
    Ref<Object> SpeakerTag, Next, Choices, ChoicePrefab;
    Ref<Text> SubTitle;
    Ref<Button> Tap, Skip;

    void ShowBox(bool isShown); // without it, subtitles have room
    void Say(const std::string& who, const std::string& face, const std::string& text);
    bool IsRead() const { return m_IsRead; } // the player wants to go on
    Tween ShowSubTitle(const std::string& text, float fadeIn, float seconds, float fadeOut);
    void Ask(const std::vector<std::string>& choices);
    int Chosen() const { return m_Chosen; } // -1: not yet

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    void ShowSpeaker(const std::string& who, const std::string& face);
    void MoveBox(float bottom);
    bool IsTappingOn();

    std::string m_Who;
    Tween m_Typing;
    bool m_IsRead = false;
    int m_Chosen = -1;
    struct {
        Float2 Place;
        double Time = -1; // none yet
    } m_LastTap;
};
REFLECT_DERIVED(SayDialog, KorvaneFramework::Runtime::KorvaneMonoBehavior, Box, Portrait, Speaker, Content, SpeakerTag,
                Next, Choices, ChoicePrefab, SubTitle, Tap, Skip)

} // namespace Dusktide
