// Shows the head image of an avatar in its frame. The image is built into the game, or it was uploaded by the player
// and has to be downloaded. `onDownloaded` is only called for a downloaded image. For the local player, SetHead ignores
// `head`: it uses their current head, and instead of a built-in image they see their own avatar. A null `head` means
// that the player hasn't chosen one.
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
inline constexpr int32_t UploadedHead = -1; // the HeadId of an image that the player has uploaded
enum class HeadKind { BuiltIn, Downloaded };

// Shows a player's head image in the widget, and its frame in the first TextureView among the widget's children. If
// there is none, the frame replaces a sprite with "Frame" or "BG" in its name, or is added.
void SetHead(Ptr<TextureView> widget, int64_t avatarID, Ref<Orvo::AvatarHead> head, HeadHandler onDownloaded = nullptr);
void SetHead(Ptr<TextureView> widget, Ref<Orvo::AvatarBaseInfo> avatar, HeadHandler onDownloaded = nullptr);
void SetMyHead(Ptr<TextureView> widget, HeadHandler onDownloaded = nullptr); // does nothing before the login
// Shows the head on a model. The frame is shown on the model's child "Frame", if there is one.
void SetHead(Ptr<Renderer> renderer, int64_t avatarID, Ref<Orvo::AvatarHead> head, HeadHandler onDownloaded = nullptr);
void SetHeadUrl(Ptr<TextureView> widget, std::string url); // does nothing if `widget` is null

// Calls `deliver` with the player's head image, unless `owner` is destroyed or requests another one before it arrives,
// or the download fails.
void DownloadHead(
    Ptr<SceneObject> owner, int64_t avatarID, Ref<Orvo::AvatarHead> head, Action<HeadKind, Ref<gfx::Image>> deliver);
}
