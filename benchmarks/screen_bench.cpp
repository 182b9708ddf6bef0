/*
 * Times the life of a screen: opening and destroying it, its idle frames, filling its list, and
 * drawing and painting its widgets. First openings are only reported, while repeated ones have a
 * limit. The later measurements share one open mailbox and go through the stages of a frame one by
 * one. Widgets are drawn into a canvas, and that same canvas is then painted, so the order of the
 * last two matters.
 */
#include "app/sample_game.h"
#include "bench.h"
#include "engine/object/scene.h"
#include "engine/object/template.h"
#include "engine/render/flat/canvas_painter.h"
#include "engine/render/gl/device.h"
#include "engine/ui/ui_root.h"
#include "features/mail/mail_box_widget.h"
#include "ui/framework/popups/question_widget.h"
#include "ui/framework/samples/sample.h"
#include "ui/framework/widget_manager.h"

static void Frame() { Scene::RunFrame(1 / 60.f); }

// Shows a screen until its view is filled, and destroys it.
template<class W> static void Open() {
    auto screen = WidgetManager::Instance().Show<W>();
    Frame();
    DestroyNow(screen->object);
}

BENCHMARK_OF(screen) {
    gfx::Device device(1280, 720, true);
    gfx::Target target(1280, 720);
    gfx::CanvasPainter painter(device);
    gfx::Canvas canvas;
    StartSampleGame();
    // This has to come before the repeated run, or it would no longer be the first opening.
    bench::Info("a question opens for the first time", bench::MicrosOnce(Open<QuestionWidget>), "us");
    bench::ReportAtMost(
        "a question opens again, and is destroyed", bench::Micros(200, Open<QuestionWidget>), 2000, "us");
    auto fillAndOpen = [] {
        // The sample is shown before the mailbox opens, and its cost is part of this first
        // measurement only.
        Sample::Find(MailBoxWidget::Id)->Show();
        Open<MailBoxWidget>();
    };
    bench::Info("the mailbox opens for the first time", bench::MicrosOnce(fillAndOpen), "us");
    bench::ReportAtMost(
        "the mailbox opens again, and is destroyed", bench::Micros(200, Open<MailBoxWidget>), 2000, "us");
    auto screen = WidgetManager::Instance().Show<MailBoxWidget>();
    // One second of game time passes before the idle frames are timed.
    for (int i = 0; i < 60; ++i) Frame();
    bench::Info("a frame with the mailbox open, without drawing", bench::Micros(1000, Frame), "us");
    bench::Info("its list filled again", bench::Micros(1000, [&] { screen->OnClickTab(); }), "us");
    bench::Info("its template instantiated and destroyed",
        bench::Micros(200,
            [] {
                DestroyNow(Instantiate(LoadTemplate(MailBoxWidget::Id)));
                Frame();
            }),
        "us");
    bench::Info("its widgets drawn into a canvas",
        bench::Micros(500,
            [&] {
                // Without this, the widgets of all 500 runs would pile up in the canvas, and the
                // painting below would get them all.
                canvas.Clear();
                UIRoot::DrawAll(canvas);
            }),
        "us");
    bench::Info("the canvas painted, without a graphics card",
        bench::Micros(50,
            [&] {
                painter.Paint(canvas, target);
                glFinish();
            }) /
            1000,
        "ms");
}
