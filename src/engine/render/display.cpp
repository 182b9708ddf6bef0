#include "engine/render/display.h"
#include "engine/render/camera.h"
#include "engine/render/graphics.h"
#include "engine/render/post_effect.h"
#include "engine/render/screen.h"
#include "engine/ui/ui_root.h"
#include <tuple>

namespace gfx {
Display::Display(bool headless, const std::string& title)
    : device_(Screen->width, Screen->height, headless, title), scene_(device_), flat_(device_) {
    if (!headless) std::tie(Screen->width, Screen->height) = device_.WindowSize();
    Graphics::render = [this](Camera& camera) {
        if (camera.targetTexture) scene_.PaintTexture(camera);
    };
    Graphics::fetch = [this](RenderTexture& t) { t.pixels = device_.targets.Of(t).ReadPixels(); };
    Graphics::screen = [this] {
        Paint();
        return Read();
    };
}

Display::~Display() {
    Graphics::render = nullptr;
    Graphics::fetch = nullptr;
    Graphics::screen = nullptr;
}

void Display::Paint() {
    if (!screen_ || screen_->width != Screen->width || screen_->height != Screen->height) {
        world_.emplace(Screen->width, Screen->height);
        screen_.emplace(Screen->width, Screen->height);
    }
    scene_.Paint(*world_);
    smoother_.Copy(*world_, *screen_); // before the widgets, whose edges are already smooth
    AddGlow();
    glFlush(); // without a graphics card, other cores draw the scene while this one collects the widgets
    canvas_.Clear();
    UIRoot::DrawAll(canvas_);
    flat_.Paint(canvas_, *screen_);
}

void Display::AddGlow() {
    auto effect = Camera::Main() ? Camera::Main()->Get<PostEffect>() : nullptr;
    if (!effect || !effect->On() || !effect->useGlowEffect) return;
    if (!glow_) glow_.emplace();
    glow_->AddTo(*screen_, effect->glowTint, effect->glowIntensity);
}

void Display::Draw() {
    Paint();
    device_.Present(*screen_);
}
}
