/*
 * On start the component asks the promotion server for a list of games and fills a scroll view
 * with one clone of the prefab for each. The panel is hidden first and shown only when a list with
 * at least one game has arrived, so a missing domain, a failed request or another code leaves it
 * hidden. Icons are fetched one by one afterwards and appear when they are ready.
 */
#include "framework/net/RecommendComponent.h"

#include "engine/assets/Json.h"
#include "engine/draw/Picture.h"
#include "engine/net/Http.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "framework/build/BuildConfiguration.h"
#include "framework/debug/Log.h"
#include "framework/ui/Hyperlink.h"

namespace KorvaneFramework::Runtime {
namespace {

struct GameInfo {
    std::string Game, DownloadURL, GameIcon;
};
REFLECT(GameInfo, Game, DownloadURL, GameIcon)

struct RecommendData {
    int code = 0;
    std::vector<GameInfo> msg;
};
REFLECT(RecommendData, code, msg)

Engine::SpritePtr ToSprite(const Engine::Picture& picture) {
    const Engine::Float2 size{static_cast<float>(picture.Size.X), static_cast<float>(picture.Size.Y)};
    const auto texture = std::make_shared<Engine::Texture>(picture.Size, 1);
    texture->SetPixels(0, {0, 0, size.X, size.Y}, picture.Pixels);
    return std::make_shared<Engine::Sprite>(Engine::Sprite{.Texture = texture, .Uv = {1, 1, 0, 0}, .Size = size});
}

void LoadIcon(Engine::Image& image, const std::string& address) {
    constexpr int widest = 1024;
    // The image is also the owner of the callback, which holds a bare reference to it and must not
    // run once it is gone. An icon that fails to load or to decode leaves the image as it was.
    Engine::Http::Get(address).OnComplete(&image, [&image](const Engine::HttpReply& reply) {
        const auto picture = reply.Failed() ? std::nullopt : Engine::ReadPicture(reply.Body, widest);
        if (picture) image.Sprite = ToSprite(*picture);
    });
}

} // namespace

void RecommendComponent::OnStart() {
    Panel->SetActive(false);
    // Connected before the early return below, so the button works in a build without a domain
    // too.
    Close->Clicked.Add(this, [this] { Owner().SetActive(false); });
    const std::string& domain = BuildConfiguration::Instance().PromotionDomain;
    if (domain.empty()) return;
    Engine::HttpForm form;
    form.Add("game", "Dusktide").Add("platform", "wechat").Add("channel", "官网");
    Engine::Http::Post(domain + "/korvanegames", std::move(form))
        .OnComplete(this, [this](const Engine::HttpReply& reply) {
            reply.Failed() ? Log::Error(reply.Error) : ShowGames(reply.Body);
        });
}

void RecommendComponent::ShowGames(const std::string& reply) {
    constexpr int success = 200;
    const auto data = Engine::FromJson<RecommendData>(reply, Engine::JsonOrigin::Outside);
    if (data.code != success) return;
    for (const GameInfo& game : data.msg) {
        Engine::Object& item = RecommendItemPrefab->Clone(GameScrollRect->Content()->Owner());
        // The clone is switched on by itself, so the prefab may lie inactive in the scene.
        item.SetActive(true);
        auto& name = *item.Find<Engine::Text>("Text");
        // The name comes from the server, and any markup in it is shown as plain characters.
        name.RichText = false;
        name.Content = game.Game;
        LoadIcon(*item.Find<Engine::Image>("Icon"), game.GameIcon);
        item.Add<Hyperlink>().Url = game.DownloadURL;
    }
    Panel->SetActive(!data.msg.empty());
}

} // namespace KorvaneFramework::Runtime
