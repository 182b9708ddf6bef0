#include "ui/framework/pictures/web_picture.h"
#include "core/game/game_manager.h"
#include "engine/ui/element.h"
#include "platform/in_game_tools.h"

void WebPicture::Show(Ptr<TextureView> view, const std::string& url, Action<> onShown) {
    view->texture = nullptr;
    bool isNearby = url.find("://") == url.npos;
    if (isNearby && !url.empty()) view->picture = url;
    auto tools = GameManager->Tools;
    if (isNearby || !tools) return Call(onShown);
    tools->imageDownloader->Cancel(view->object); // of what it showed before
    auto show = [view, onShown](Ref<gfx::Image> picture) {
        if (view) view->texture = picture;
        Call(onShown);
    };
    tools->imageDownloader->Download(
        url, ImageDownloader::PictureAction::New(view->object)->OnLive(show), /*ignoreMemoryCache=*/false);
}
