/*
 * Shows a post of the social network and lets the player like it. Its text and picture come from
 * the BlogDatabase, while the writer, the counts and the like come from the player's SocialNetwork
 * data under the same id. SwitchLike changes that data and then calls Refresh, which reads it
 * anew, so the item keeps no figures of its own.
 */
#include "story/phone/BlogItem.h"

#include "engine/scene/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "framework/audio/AudioComponent.h"
#include "framework/utility/Math.h"
#include "story/phone/ApplicationPanel.h"
#include "tables/ConfigComponent.h"
#include "tables/Game.h"
#include "tables/player/BlogDatabase.h"

namespace Dusktide {

using KorvaneFramework::Runtime::AudioEnum;
void BlogItem::Init(const int& id, const std::any& userData) {
    UIObject::Init(id, userData);
    // The id must have an entry both in the database and in BlogDic, where at throws if there is
    // none.
    const BlogConfig& config = *ConfigComponent::Get<BlogDatabase>()->FindBlogConfig(id);
    const auto writer = ApplicationPanel<SocialNetwork>::Data().BlogDic.at(id).SocialNetworkUser.GetUserInfo();
    Owner().Find<Image>("Avatar/Background")->Sprite = SpriteAtlas::Find(writer.Background);
    Owner().Find<Image>("Avatar/Image")->Sprite = SpriteAtlas::Find(writer.Avatar);
    Owner().Find<Text>("Info/Name")->Content = writer.Name;
    Owner().Find<Text>("Info/ID")->Content = writer.Handle;
    Owner().Find<Text>("Content/Text")->Content = config.Content;
    auto* picture = Owner().Find<Image>("Content/Image");
    picture->Sprite = SpriteAtlas::Find(config.Image);
    // A post without a picture hides the image, so that no empty frame is left.
    picture->Owner().SetActive(!config.Image.empty());
    Owner().Find<Button>("Interactive/Like")->Clicked.Add(this, [this] { SwitchLike(); });
    Refresh();
}

// What is liked moves into the home feed, and leaves it again.
void BlogItem::SwitchLike() {
    SocialNetwork& network = ApplicationPanel<SocialNetwork>::Data();
    // A reference, so that the changes stay in BlogDic; with a copy, Refresh would go on showing
    // the old state.
    Blog& post = network.BlogDic.at(Value);
    post.IsLike = !post.IsLike;
    // The like is already switched here, so the count follows it: 41 becomes 42, and 41 again when
    // the like is taken back.
    post.LikeCount += post.IsLike ? 1 : -1;
    if (post.IsLike) {
        network.AddBlog(Value);
        // Taking a like back leaves this count alone, so liking the same post again calls it once
        // more.
        UserData::Instance().CountDeed("Like");
        PunchScale(*Owner().Find("Interactive/Like/Icon"), {0.5f, 0.5f, 0}, 0.4f, 6);
    } else {
        network.RemoveBlog(Value);
    }
    Game::Audio->PlayUISound(post.IsLike ? AudioEnum::UISound_BlogInteractiveActive
                                         : AudioEnum::UISound_BlogInteractiveInActive);
    Refresh();
}

void BlogItem::Refresh() {
    const Blog& post = ApplicationPanel<SocialNetwork>::Data().BlogDic.at(Value);
    const auto show = [this](const char* path, int64_t count) {
        Owner().Find<Text>(path)->Content =
            KorvaneFramework::Runtime::Utility::Math::GetDoubleString(static_cast<double>(count));
    };
    show("Interactive/Comment/Text", post.CommentCount);
    show("Interactive/Repost/Text", post.RepostCount);
    show("Interactive/Like/Text", post.LikeCount);
    Owner().Find<Image>("Interactive/Like/Icon")->Sprite =
        SpriteAtlas::Find(post.IsLike ? "icon_twitter_like_Active" : "icon_twitter_like_Normal");
}

} // namespace Dusktide
