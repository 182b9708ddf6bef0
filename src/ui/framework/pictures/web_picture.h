// Shows images from the web, such as those of events.
#pragma once
#include "engine/object/fn.h"
#include <string>

class TextureView;

namespace WebPicture {
// Shows the image from `url` in the view. Until it arrives, or if there is none, the view shows its own `picture`. A
// `url` without "://" is the name of an image that comes with the game. `onShown` is called in every case, unless the
// view has been destroyed or given another URL by then.
void Show(Ptr<TextureView> view, const std::string& url, Action<> onShown = nullptr);
}
