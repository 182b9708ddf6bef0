#include "ui/framework/pictures/head_pictures.h"
#include "core/game/game_manager.h"
#include "core/resources/engine_util.h"
#include "core/resources/resource_helper.h"
#include "engine/render/renderer.h"
#include "engine/ui/element.h"
#include "platform/in_game_tools.h"
#include "protocol/avatar.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "ui/framework/previews/look_views.h"

namespace {
// Marks an object that waits for a download. It is removed if the download is no longer wanted, for example when a list
// cell is reused for another player.
struct AwaitedHead final : Component {};
}

namespace EngineUtil {
static void Download(Ptr<SceneObject> owner, int64_t key, std::string url, HeadHandler deliver) {
    ClearComponent<AwaitedHead>(owner);
    auto onArrived = GOAction<Ref<gfx::Image>>::New(owner);
    onArrived->OnLive([awaited = owner->Add<AwaitedHead>(), deliver](Ref<gfx::Image> picture) {
        if (awaited && picture) deliver(picture);
    });
    GameManager->Tools->DownloadHead(key, std::move(url), onArrived);
}

static Ref<gfx::Image> BuiltInHead(int32_t number) { return ResourceHelper::GetHeadTexture(Format("Head{0}", number)); }

// The image for a player who hasn't uploaded one. The local player sees their avatar as it looks now.
static Ref<gfx::Image> PlainFace(int64_t avatarID, int32_t number) {
    auto& data = DataManager::Instance();
    bool isMine = data.MyAvatar && avatarID == data.MyAvatarID;
    return isMine ? LookViews::Instance().MyAvatarPicture() : BuiltInHead(number);
}

void DownloadHead(
    Ptr<SceneObject> owner, int64_t avatarID, Ref<Orvo::AvatarHead> head, Action<HeadKind, Ref<gfx::Image>> deliver) {
    if (head && head->HeadId() == UploadedHead)
        return Download(
            owner, avatarID, head->RemoteUrl, [deliver](auto picture) { deliver(HeadKind::Downloaded, picture); });
    ClearComponent<AwaitedHead>(owner);
    deliver(HeadKind::BuiltIn, PlainFace(avatarID, head ? head->HeadId() : 0));
}

// Shows a player's head image and returns the image of its frame. Until a download arrives, shows a built-in image,
// otherwise a reused widget would keep showing the previous player.
static Ref<gfx::Image> ShowHead(
    Ptr<SceneObject> owner, int64_t avatarID, Ref<Orvo::AvatarHead> head, HeadHandler show, HeadHandler onDownloaded) {
    auto& data = DataManager::Instance();
    if (data.MyAvatar && avatarID == data.MyAvatarID) head = data.MyAvatar->Head;
    if (head && head->HeadId() == UploadedHead) show(PlainFace(avatarID, 0));
    DownloadHead(owner, avatarID, head, [show, onDownloaded](HeadKind kind, Ref<gfx::Image> picture) {
        show(picture);
        if (kind == HeadKind::Downloaded) Call(onDownloaded, picture);
    });
    return ResourceHelper::GetHeadImageFrameTexture(head ? head->HeadImageFrameId : 0);
}

// Finds or adds the frame. A new one has the size of the sprite that it replaces, or is large enough to hide the
// corners of the image.
static Ptr<TextureView> FrameOf(Ptr<TextureView> widget) {
    constexpr float FrameScale = 1.25f;
    for (auto& picture : widget->object->GetAllInChildren<TextureView>())
        if (picture != widget) return picture;
    for (auto& sprite : widget->object->GetAllInChildren<SpriteView>()) {
        auto& name = sprite->object->name;
        if (name.find("Frame") == name.npos && name.find("BG") == name.npos) continue;
        DestroyComponent(sprite);
        return sprite->object->Add<TextureView>([&](auto& frame) { frame.size = sprite->size; });
    }
    auto holder = SceneObject::Create("Frame");
    AddChild(widget, holder);
    return holder->Add<TextureView>([&](auto& frame) { frame.size = widget->size * FrameScale; });
}

void SetHead(Ptr<TextureView> widget, int64_t avatarID, Ref<Orvo::AvatarHead> head, HeadHandler onDownloaded) {
    auto frame = FrameOf(widget);
    if (frame->depth < widget->depth) frame->depth = widget->depth + 1;
    HeadHandler show = [widget](auto picture) { widget->texture = picture; };
    frame->texture = ShowHead(widget->object, avatarID, head, show, std::move(onDownloaded));
}

void SetHead(Ptr<TextureView> widget, Ref<Orvo::AvatarBaseInfo> avatar, HeadHandler onDownloaded) {
    SetHead(widget, avatar->AvatarID, avatar->Head, std::move(onDownloaded));
}

void SetMyHead(Ptr<TextureView> widget, HeadHandler onDownloaded) {
    auto& data = DataManager::Instance();
    if (data.MyAvatar) SetHead(widget, data.MyAvatarID, data.MyAvatar->Head, std::move(onDownloaded));
}

void SetHead(Ptr<Renderer> renderer, int64_t avatarID, Ref<Orvo::AvatarHead> head, HeadHandler onDownloaded) {
    HeadHandler show = [renderer](auto picture) { renderer->OwnMaterial()->SetTexture("_SecondaryTex", picture); };
    auto framePicture = ShowHead(renderer->object, avatarID, head, show, std::move(onDownloaded));
    if (auto frame = FindChild<Renderer>(renderer, "Frame")) frame->OwnMaterial()->SetTexture("_MainTex", framePicture);
}

void SetHeadUrl(Ptr<TextureView> widget, std::string url) {
    constexpr int64_t NoAvatar = -1;
    if (widget)
        Download(widget->object, NoAvatar, std::move(url), [widget](auto picture) { widget->texture = picture; });
}
}
