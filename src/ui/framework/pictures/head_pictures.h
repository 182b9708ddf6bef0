// The picture of an avatar in its frame: one of the game's own, or one that the player has uploaded, which comes later.
// `onDownloaded` hears only of the latter. For the player's own avatar the present head counts, whichever is given,
// and in place of the game's own he sees his face. A head that is null is that of those who have chosen none.
#pragma once
#include "engine/object/scene_object.h"
#include "protocol/names.h"

class Renderer;
class TextureView;
namespace gfx {
class Image;
}

namespace EngineUtil {
using HeadHandler = Action<Ref<gfx::Image>>;
inline constexpr int32_t UploadedHead = -1; // the HeadId of a picture of the player's own
enum class HeadKind { BuiltIn, Downloaded };

// The frame is the next picture below the widget. Without one a sprite named ...Frame... or ...BG... gives way to it, or
// it is added.
void SetHead(Ptr<TextureView> widget, int64_t avatarID, Ref<Orvo::AvatarHead> head, HeadHandler onDownloaded = nullptr);
void SetHead(Ptr<TextureView> widget, Ref<Orvo::AvatarBaseInfo> avatar, HeadHandler onDownloaded = nullptr);
void SetMyHead(Ptr<TextureView> widget, HeadHandler onDownloaded = nullptr); // nothing happens before the login
// On a model; the frame is its child "Frame", if it has one.
void SetHead(Ptr<Renderer> renderer, int64_t avatarID, Ref<Orvo::AvatarHead> head, HeadHandler onDownloaded = nullptr);
void SetHeadUrl(Ptr<TextureView> widget, std::string url); // nothing happens without a widget

// A download is delivered only while `owner` exists and has not asked for another picture, and only when it succeeds.
void DownloadHead(
    Ptr<SceneObject> owner, int64_t avatarID, Ref<Orvo::AvatarHead> head, Action<HeadKind, Ref<gfx::Image>> deliver);
}
