/*
 * Gives the view a local texture or none at once, then starts a download if the URL is a web
 * address. Downloads are tied to the view's object, which is how a new call finds and cancels the
 * previous one.
 */
#include "ui/framework/pictures/web_picture.h"
#include "core/game/game_manager.h"
#include "core/resources/resource_helper.h"
#include "engine/ui/element.h"
#include "platform/in_game_tools.h"

void WebPicture::Show(Ptr<TextureView> view, const std::string& url, Action<> onShown) {
    bool isNearby = url.find("://") == url.npos;
    view->texture = isNearby && !url.empty() ? ResourceHelper::GetMiscTexture(url) : nullptr;
    auto tools = GameManager->Tools;
    if (tools) tools->imageDownloader->Cancel(view->object); // the download of the previous image
    // This comes after Cancel, because a late download would otherwise replace a local image too.
    // Here `onShown` runs before Show returns.
    if (isNearby || !tools) return Call(onShown);
    auto show = [view, onShown](Ref<gfx::Image> picture) {
        if (view) view->texture = picture;
        Call(onShown);
    };
    tools->imageDownloader->Download(
        url, ImageDownloader::PictureAction::New(view->object)->OnLive(show), /*ignoreMemoryCache=*/false);
}
