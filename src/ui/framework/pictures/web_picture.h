// Pictures behind a web address, as those of events.
#pragma once
#include "engine/object/fn.h"
#include <string>

class TextureView;

namespace WebPicture {
// Until it has come, and when there is none, the view shows its own picture. An address without "://" is the name of one
// that the game brings along. `onShown` follows in every case, while the view exists.
void Show(Ptr<TextureView> view, const std::string& url, Action<> onShown = nullptr);
}
