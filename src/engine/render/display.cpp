#include "engine/render/display.h"
#include "engine/render/screen.h"
#include "engine/ui/ui_root.h"

namespace gfx {
Display::Display(bool headless)
    : device_(Screen->width, Screen->height, headless), screen_(Screen->width, Screen->height, Samples),
      scene_(device_), flat_(device_) {}

void Display::Draw() {
    scene_.Paint(screen_);
    canvas_.Clear();
    UIRoot::DrawAll(canvas_);
    flat_.Paint(canvas_, screen_);
    device_.Present(screen_);
}
}
