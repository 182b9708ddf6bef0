#include "engine/render/display.h"
#include "engine/render/screen.h"
#include "engine/ui/ui_root.h"

namespace gfx {
Display::Display(bool headless)
    : device_(Screen->width, Screen->height, headless), world_(Screen->width, Screen->height),
      screen_(Screen->width, Screen->height), scene_(device_), flat_(device_) {}

void Display::Draw() {
    scene_.Paint(world_);
    smoother_.Copy(world_, screen_); // not the widgets: their edges are smooth
    canvas_.Clear();
    UIRoot::DrawAll(canvas_);
    flat_.Paint(canvas_, screen_);
    device_.Present(screen_);
}
}
