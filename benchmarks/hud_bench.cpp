/*
 * Measures what the HUD adds to a frame, by subtracting a frame timed before it is shown, and then
 * the drawing alone.
 */
#include "app/sample_game.h"
#include "bench.h"
#include "engine/object/scene.h"
#include "engine/render/flat/canvas.h"
#include "engine/ui/ui_root.h"
#include "features/main_hud/main_hud_widget.h"
#include "ui/framework/samples/sample.h"

static double MicrosOfAFrame() {
    auto frame = [] { Scene::RunFrame(1 / 60.f); };
    // These are three seconds of game time.
    for (int i = 0; i < 180; ++i) frame(); // until nothing moves any more
    return bench::Micros(2000, frame);
}

BENCHMARK_OF(hud) {
    StartSampleGame();
    double bare = MicrosOfAFrame();
    Sample::Find("Main HUD Widget: the menu is open")->Show();
    bench::ReportAtMost("an idle HUD at home, a frame without drawing", MicrosOfAFrame() - bare, 20, "us");
    Sample::Find("Main HUD Widget: on a visit")->Show();
    MainHUDWidget::SetDirtyView();
    bench::ReportAtMost("an idle HUD on a visit, a frame without drawing", MicrosOfAFrame() - bare, 20, "us");

    gfx::Canvas canvas;
    auto draw = [&] {
        // Each of the 2,500 draws, five rounds of 500, starts with an empty canvas and so does the
        // same work.
        canvas.Clear();
        UIRoot::DrawAll(canvas);
    };
    bench::Info("the HUD drawn into a canvas", bench::Micros(500, draw), "us");
}
