#pragma once

#include "engine/net/Http.h"
#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "playerdata/UserTitle.h"
#include "ui/Avatar.h"
#include "ui/Dialog.h"

namespace Dusktide {

// Who the player wants to be: a name, a face and a title. Who doesn't want to say is asked again the next time.
class RegisterAccountDialog final : public Dialog {
public:
    Ref<Avatar> AvatarUIObject;
    Ref<Button> RandomAvatar, RandomTitle, OK, CloseBackground;
    Ref<InputField> NameInputField;
    Ref<Text> Title;

    static int GetNameLength(std::string_view name); // letters of other scripts than Latin count twice
    static std::string CleanName(std::string name);  // without what can't be seen, and no more than blanks within
    static bool IsReadable(std::string_view name);   // whether the game has signs for all of it
    static void Greet();                             // whoever has got a name and hasn't been greeted to the end
    static bool HasBeenGreeted();
    // Tells the server a name that was chosen without it. When it says no, the player needs another and reads why.
    static void SendName(const Tracked* owner, std::function<void(const char* why)> onRefused);

protected:
    void Init(const std::any& userData) override;
    void OnOpen() override { FadeIn(); }

private:
    void Submit();
    void Answer(const HttpReply& reply, const std::string& name);
    void Refuse(const char* why);
    void Accept(const std::string& name, bool isSent);

    AvatarData m_Avatar;
    UserTitle m_Title;
};
REFLECT_DERIVED(RegisterAccountDialog, Dialog, AvatarUIObject, RandomAvatar, RandomTitle, OK, NameInputField, Title,
                CloseBackground)

} // namespace Dusktide
