// What a frame costs. Build it with -DCMAKE_BUILD_TYPE=Release.
#include "engine/object/scene.h"
#include "engine/object/template.h"
#include "engine/render/canvas_painter.h"
#include "engine/render/device.h"
#include "engine/ui/ui_root.h"
#include "features/mail/mail_box_widget.h"
#include "state/sample_data.h"
#include "ui/widget_manager.h"
#include <chrono>
#include <cstdio>

namespace {
template<class F> void Measure(const char* what, int times, F f) {
    double best = 1e9;
    for (int round = 0; round < 5; ++round) {
        auto start = std::chrono::steady_clock::now();
        for (int i = 0; i < times; ++i) f();
        best = std::min(
            best, std::chrono::duration<double, std::micro>(std::chrono::steady_clock::now() - start).count() / times);
    }
    std::printf("%-58s %9.2f us\n", what, best);
}

struct Busy : Component {
    int n = 0;

    void Update() override { ++n; }

    Routine Tick() {
        for (;;) {
            ++n;
            YIELD();
        }
    }

    Routine Blink() {
        for (;;) {
            ++n;
            YIELD(WaitForSeconds(0.05f));
        }
    }
};

void Frame() { Scene::Frame(1 / 60.f); }

void MeasureScene() {
    auto root = SceneObject::Create("root");
    std::vector<Ptr<Busy>> all;
    for (int i = 0; i < 20000; ++i)
        all.push_back(SceneObject::Create("x", i % 10 ? all[size_t(i - i % 10)]->object : root)->Add<Busy>());
    Frame();
    Measure("frame, 20,000 components with Update", 20, Frame);
    for (size_t i = 0; i < 10000; ++i) all[i]->StartRoutine(i % 2 ? all[i]->Tick() : all[i]->Blink());
    Measure("frame, the same and 10,000 routines", 20, Frame);
    EndGame();
}

void MeasureScreen() {
    gfx::Device device(1280, 720, true);
    gfx::Target target(1280, 720);
    gfx::CanvasPainter painter;
    gfx::Canvas canvas;
    FillSampleData();
    WidgetManager::Instance().Start();
    Measure("frame, no screen open", 1000, Frame);
    auto screen = WidgetManager::Instance().Show<MailBoxWidget>();
    for (int i = 0; i < 60; ++i) Frame();
    Measure("frame, mail box open", 1000, Frame);
    Measure("its list filled anew", 1000, [&] { screen->OnClickTab(MailBoxWidget::TabSystem); });
    Measure("its template instantiated and destroyed", 200, [] {
        DestroyNow(Instantiate(LoadTemplate(MailBoxWidget::Id)));
        Frame();
    });
    Measure("its widgets drawn into a canvas", 500, [&] {
        canvas.Clear();
        UIRoot::DrawAll(canvas, 1280, 720);
    });
    Measure("the canvas painted, without a graphics card", 50, [&] {
        painter.Paint(canvas, target);
        glFinish();
    });
    EndGame();
}
}

int main() {
    MeasureScene();
    MeasureScreen();
}
