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
    Graphics::screen = [this] { return PaintPhoto(); };
}

Display::~Display() {
    Graphics::render = nullptr;
    Graphics::fetch = nullptr;
    Graphics::screen = nullptr;
}

static void Resize(std::optional<Target>& target, int width, int height) {
    if (!target || target->width != width || target->height != height) target.emplace(width, height);
}

// The scene's target is smaller at low qualities: without a graphics card, its pixels take most of the time.
void Display::PrepareTargets() {
    const float scale = Screen->quality == 0 ? 0.36f : Screen->quality == 1 ? 0.7f : 1;
    auto scaled = [scale](int size) { return std::max(int(float(size) * scale), 1); };
    Resize(world_, scaled(Screen->width), scaled(Screen->height));
    Resize(screen_, Screen->width, Screen->height);
}

// Draws a frame in the best quality, because flaws are more noticeable in a photo than in a moving scene.
Ref<Image> Display::PaintPhoto() {
    const int quality = std::exchange(Screen->quality, ScreenState::BestQuality);
    const int shaderDetail = std::exchange(Screen->shaderDetail, ScreenState::HighestDetail);
    Paint();
    Screen->quality = quality;
    Screen->shaderDetail = shaderDetail;
    return Read();
}

void Display::Paint() {
    PrepareTargets();
    scene_.Paint(*world_);
    SmoothScene(); // before the widgets, whose edges are already smooth
    AddGlow();
    glFlush(); // without a graphics card, other cores draw the scene while this one collects the widgets
    canvas_.Clear();
    UIRoot::DrawAll(canvas_);
    flat_.Paint(canvas_, *screen_);
}

void Display::SmoothScene() {
    if (world_->width == screen_->width) return smoother_.Copy(*world_, *screen_);
    Resize(smoothed_, world_->width, world_->height);
    smoother_.CopyQuickly(*world_, *smoothed_);
    smoothed_->ScaleTo(*screen_);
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
