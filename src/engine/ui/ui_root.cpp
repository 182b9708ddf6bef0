/*
 * Converts between UI units, world positions and pixels, and draws the widgets. HeightInUnits is
 * the base: the width, the scale, both conversions, the camera and the anchors follow from it.
 * DrawAll collects the widgets in a walk and draws them layer by layer.
 */
#include "engine/ui/ui_root.h"
#include "engine/object/component_type.h"
#include "engine/render/camera.h"
#include "engine/render/material.h"
#include "engine/render/screen.h"
#include "engine/ui/element.h"

COMPONENT(UIRoot, Component, (width, height, order))
COMPONENT(ScreenAnchor, Component, (side))

int UIRoot::HeightInUnits() const {
    // Rounds up, so that the width always fits. With 1280 by 720 units, a screen of 1000 by 1000
    // pixels gives 1280, and one of 1920 by 1080 gives 720. The inner max avoids a division by 0.
    return std::max(height, (width * Screen->height + Screen->width - 1) / std::max(Screen->width, 1));
}

int UIRoot::WidthInUnits() const {
    return (HeightInUnits() * Screen->width + Screen->height - 1) / std::max(Screen->height, 1);
}

float UIRoot::PixelsPerUnit() const { return float(Screen->height) / float(HeightInUnits()); }

Vec2 UIRoot::ToScreen(Vec3 world) const {
    // At 1.5 pixels per unit on a screen 1920 wide, a point 100 units right of the root gives 960
    // + 150 = 1110. ToWorld reverses this but can't restore z.
    Vec3 at = (world - object->WorldPosition()) * PixelsPerUnit();
    return {float(Screen->width) / 2 + at.x, float(Screen->height) / 2 + at.y};
}

Vec3 UIRoot::ToWorld(Vec2 pixel) const {
    Vec3 at{pixel.x - float(Screen->width) / 2, pixel.y - float(Screen->height) / 2, 0};
    return object->WorldPosition() + at / PixelsPerUnit();
}

void UIRoot::FitCamera() {
    // Searches again on each call until a child with a camera turns up, then keeps it.
    for (size_t i = 0; !camera_ && i < object->Children().size(); ++i) camera_ = object->Children()[i]->Get<Camera>();
    if (camera_) camera_->orthographicSize = float(HeightInUnits()) / 2;
}

static gfx::Finish FinishOf(const Material& material) {
    gfx::Finish finish{material.GetFloat("_Distance"), material.GetTexture("_MaskTex").get()};
    for (size_t i = 0; const char* name : {"_ColorChR", "_ColorChG", "_ColorChB"}) {
        if (material.Has(name)) finish.channels[i] = material.GetColor(name);
        // Missing names are counted too, so each colour stays in its own channel.
        ++i;
    }
    return finish;
}

static void Draw(gfx::Canvas& canvas, const UIWalk& walk) {
    for (auto& layer : walk.layers) {
        if (layer.widgets.empty()) continue;
        canvas.BeginPanel(layer.options);
        for (auto& w : layer.widgets) {
            gfx::Rect box = w.element->Box(), seen = w.place.Box(box).Intersection(layer.options.clip);
            // Skips widgets outside the clip. One whose box has no width is drawn anyway, since
            // its intersection is always empty.
            if ((seen.w <= 0 || seen.h <= 0) && box.w > 0) continue;
            canvas.place = w.place;
            canvas.pixelsPerUnit = layer.pixelsPerUnit;
            canvas.bend = &w.element->bend;
            canvas.gray = w.element->gray;
            // Set even without a material; otherwise the finish of the previous widget would
            // remain on the canvas.
            canvas.finish = w.element->material ? FinishOf(*w.element->material) : gfx::Finish();
            Color tint = w.element->color;
            // Replaces the alpha of the widget's colour instead of multiplying it.
            tint.a = w.alpha;
            if (auto& material = w.element->material) {
                canvas.gray = std::max(canvas.gray, material->GetFloat("_Ratio"));
                tint = tint * material->GetColor(Material::MainColor);
                tint.a *= material->GetFloat(Material::Alpha, 1);
            }
            w.element->Draw(canvas, box, tint);
        }
    }
}

void UIRoot::DrawAll(gfx::Canvas& canvas) {
    UIWalk walk;
    int fillings = gfx::UIFonts->timesCleared;
    Draw(canvas, walk);
    if (fillings == gfx::UIFonts->timesCleared) return;
    // The glyph atlas was full and has been cleared while drawing, so the text drawn before that is wrong.
    canvas.Clear();
    Draw(canvas, walk);
}

void ScreenAnchor::Place() {
    auto root = object->GetInParents<UIRoot>();
    if (!root) return;
    Vec3 at = PivotOffset(side);
    float width = float(root->WidthInUnits()), height = float(root->HeightInUnits());
    // Rounds to whole units and keeps z. On 1280 by 720 units, an offset of (1, 1) gives (640,
    // 360).
    object->position = {std::round((at.x - 0.5f) * width), std::round((at.y - 0.5f) * height), object->position.z};
}
