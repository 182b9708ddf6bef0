/*
 * Closes a tip when its backscreen is touched, and refits the frame whenever the dimensions of the
 * layout change.
 */
#include "features/main_hud/tips/hud_tip.h"
#include "engine/object/component_type.h"

COMPONENT(HudTip, PopupBaseTooltip)

void HudTip::OnSetupView() {
    UseBackscreen([SELF] { Hide(); }, /*dimBackground=*/false);
    layout->OnDimensionChangedAsObservable().Subscribe(this, [this](auto) { FitFrame(); });
}

void HudTip::FitFrame() {
    constexpr Vec2 Margins{40, 60};
    gfx::Rect rows = layout->Dimension();
    // The rows may lie off-centre, so the farther side counts: x = -100 and w = 240 give max(100,
    // 140) = 140, and a frame 2 * 140 + 40 = 320 wide.
    Vec2 half{std::max(-rows.x, rows.x + rows.w), std::max(-rows.y, rows.y + rows.h)};
    frame->size = {std::trunc(2 * half.x) + Margins.x, std::trunc(2 * half.y) + Margins.y, 0};
}
