/*
 * Asks for a name, an avatar and a title, checks the name here and then on the server, and writes
 * the result into the save. Submit ends in Refuse or Accept, either directly or by way of Answer
 * when the request completes. Two tags in the save carry over what is still open: IsNameUnsent
 * until the server has taken the name, AwaitsGreeting until the greeting has been told. A server
 * that can't be reached doesn't hold the player up: the name is accepted and marked as unsent.
 */
#include "story/phone/RegisterAccountDialog.h"

#include "engine/app/Platform.h"
#include "engine/assets/Json.h"
#include "engine/core/Utf8.h"
#include "engine/draw/FontFamily.h"
#include "framework/build/BuildConfiguration.h"
#include "framework/core/MessageComponent.h"
#include "framework/debug/LogPoint.h"
#include "framework/device/Device.h"
#include "framework/net/Patiently.h"
#include "framework/net/ServerComponent.h"
#include "levels/LevelStory.h"
#include "playerdata/save/PlayerSave.h"
#include "story/events/StoryEvents.h"
#include "tables/Game.h"
#include "tables/Words.h"
#include "ui/TipDialog.h"

#include <algorithm>

namespace Dusktide {

using namespace KorvaneFramework::Runtime;
namespace {

constexpr const char* NameTooShortKey = "[RegisterAccountDialog.501ce109ad0fd0a1a3b8576b839e4b3d]";
constexpr const char* NameTooLongKey = "[RegisterAccountDialog.906da92c5d2108ac3d503cdf561fc07f]";
constexpr const char* NameRefusedKey = "[RegisterAccountDialog.55f284bbc8a1a7836c580ebb9d8a44bc]";

struct NameReply {
    std::string status;
};
REFLECT(NameReply, status)

constexpr const char *AwaitsGreeting = "AwaitsGreeting", *IsNameUnsent = "IsNameUnsent"; // tags

HttpRequest PostName(const std::string& name, const AvatarData& avatar, const UserTitle& title) {
    return Game::Server->Post("modifyName", {{"playerId", UserData::Instance().PlayerId},
                                             {"playerName", name},
                                             {"avatar", ToJson(avatar)},
                                             {"title", ToJson(title)}});
}

// Empty when it isn't the server that answers.
std::string StatusIn(const HttpReply& reply) {
    // Callers read empty as no answer and not as a refusal: Answer accepts the name as unsent,
    // SendName leaves its tag alone.
    std::string status;
    if (!reply.Failed())
        Guard("the answer to a name", [&] { status = FromJson<NameReply>(reply.Body, JsonOrigin::Outside).status; });
    return status;
}

constexpr const char* IsFree = "0";
const char* ReasonOf(const std::string& status) {
    return status == "1" ? "[RegisterAccountDialog.DuplicateName]" : NameRefusedKey;
}

} // namespace

// Characters above 0xFF weigh 2, the others 1: "José" has length 4, as é is 0xE9, and two Chinese
// characters have 4 as well. A single Chinese character therefore already reaches the lower bound
// of 2 in Submit.
int RegisterAccountDialog::GetNameLength(std::string_view name) {
    int length = 0;
    while (!name.empty()) length += TakeCharacter(name) > 0xFF ? 2 : 1;
    return length;
}

std::string RegisterAccountDialog::CleanName(std::string name) {
    // The byte has to be unsigned: as a signed char, the bytes of a UTF-8 sequence would be
    // negative, count as less than a blank and be erased.
    std::erase_if(name, [](unsigned char c) { return c < ' ' || c == 0x7f; }); // it also goes into lines of the log
    const size_t first = name.find_first_not_of(' ');
    // A name of nothing but blanks gives npos, with which substr would throw. For "  Ann Lee "
    // first is 2 and the last letter is at 8, so 8 + 1 - 2 = 7 characters remain.
    return first == name.npos ? "" : name.substr(first, name.find_last_not_of(' ') + 1 - first);
}

bool RegisterAccountDialog::IsReadable(std::string_view name) { return FontFamily::Get("normal").CanShow(name); }

void RegisterAccountDialog::Init(const std::any&) {
    const auto drawAvatar = [this] {
        m_Avatar.Random();
        AvatarUIObject->UpdateData(m_Avatar);
    };
    const auto drawTitle = [this] {
        m_Title.Random();
        Title->Content = m_Title.GetValue();
    };
    // Drawn once by hand, so that there is a face and a title to submit even if the random buttons
    // are never pressed.
    drawAvatar();
    drawTitle();
    RandomAvatar->Clicked.Add(this, drawAvatar);
    RandomTitle->Clicked.Add(this, drawTitle);
    OK->Clicked.Add(this, [this] { Submit(); });
    CloseBackground->Clicked.Add(this, [this] { Dispose(); });
}

void RegisterAccountDialog::Submit() {
    constexpr int shortest = 2, longest = 14;
    const std::string name = CleanName(NameInputField->Content);
    if (name.empty()) return Refuse("[RegisterAccountDialog.Empty]"); // the title below looks like one
    const int length = GetNameLength(name);
    if (length < shortest) return Refuse(NameTooShortKey);
    if (length > longest) return Refuse(NameTooLongKey);
    if (!IsReadable(name)) return Refuse("[RegisterAccountDialog.Undrawable]");
    // Without a server there is nobody to ask. The name counts as sent, or it would carry a tag
    // that no answer could ever clear.
    if (BuildConfiguration::Instance().LogicDomain.empty()) return Accept(name, true);

    // Keeps a second request from starting while the first is under way. Refuse switches the
    // button on again, Accept closes the dialog.
    OK->Interactable = false;
    // Whoever can't wait closes the dialog, and has to write his name again. One without an answer is sent again later.
    Http::SetLimits({.ConnectSeconds = 3, .SilentSeconds = 3});
    PostName(name, m_Avatar, m_Title).OnComplete(this, [this, name](const HttpReply& reply) { Answer(reply, name); });
    // The short limits are meant for this request alone, so they are reset before another one is
    // made.
    Http::SetLimits({});
}

void RegisterAccountDialog::Answer(const HttpReply& reply, const std::string& name) {
    const std::string status = StatusIn(reply);
    // Both a free name and a missing answer are accepted, but only the former counts as sent.
    if (status == IsFree || status.empty()) return Accept(name, !status.empty());
    Refuse(ReasonOf(status));
}

void RegisterAccountDialog::SendName(const Tracked* owner, std::function<void(const char*)> onRefused) {
    const UserData& player = UserData::Instance();
    if (!player.TagList.contains(IsNameUnsent)) return;
    const auto take = [onRefused = std::move(onRefused)](const HttpReply& reply) {
        const std::string status = StatusIn(reply);
        if (status.empty()) return; // another time
        // After a refusal the tag stays, so the next call posts again until a name gets through.
        if (status != IsFree) return onRefused(ReasonOf(status));
        UserData::Instance().TagList.erase(IsNameUnsent);
        PlayerSave::SaveGame();
    };
    const auto post = [&] { return PostName(player.PlayerName, player.AvatarData, player.UserTitle); };
    Patiently(post).OnComplete(owner, take);
}

void RegisterAccountDialog::Refuse(const char* why) {
    OK->Interactable = true;
    TipDialog::Show(TipType::Tip, Words(why),
                    Bind(this, [this] { EventSystem::Select(&NameInputField->Owner()); })); // to write another one
}

void RegisterAccountDialog::Accept(const std::string& name, bool isSent) {
    UserData& player = UserData::Instance();
    // Read before the name is overwritten; afterwards nobody would be new, and the greeting and
    // the register log would be left out.
    const bool isNew = player.PlayerName.empty();
    player.PlayerName = name;
    player.AvatarData = m_Avatar;
    player.UserTitle = m_Title;
    // The casts to void give both branches of the conditional the same type, as erase and insert
    // return different ones.
    isSent ? void(player.TagList.erase(IsNameUnsent)) : void(player.TagList.insert(IsNameUnsent));
    if (isNew) {
        player.TagList.insert(AwaitsGreeting);
        LogPoint::RecordRegisterLog({LogPoint::GetChannelId(), Device::GetIMEICode(),
                                     LogPoint::ShortId(player.PlayerId), name, Platform::DeviceModel(),
                                     Platform::OperatingSystem(), " "});
    }
    // Saved before the greeting begins, so that its tag is kept if the game ends in the middle of
    // it.
    PlayerSave::SaveGame();
    Game::Message->SendUIMessage("ClickHomeBtn");
    Greet();
    Dispose();
}

bool RegisterAccountDialog::HasBeenGreeted() {
    const UserData& player = UserData::Instance();
    // The tag alone isn't enough: a player who has no name yet doesn't have it either.
    return !player.PlayerName.empty() && !player.TagList.contains(AwaitsGreeting);
}

void RegisterAccountDialog::Greet() {
    if (!UserData::Instance().TagList.contains(AwaitsGreeting)) return;
    const auto greeting = std::make_shared<ShowFlowChat>();
    greeting->Flowchart = "Dialogue/Content/Chapter_1/PhoneFirstUse.talk";
    // The tag is removed in the callback and not here, so a greeting that doesn't get that far is
    // told again by the next Greet.
    LevelStory::Tell({greeting}, [] {
        UserData::Instance().TagList.erase(AwaitsGreeting);
        UserData::Instance().Evening.Had.insert(EventKind::Call); // that was one
        PlayerSave::SaveGame();
    });
}

} // namespace Dusktide
