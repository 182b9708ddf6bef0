/*
 * Measures the work of the UI on the processor: frames of short and long lists, a scrolling list
 * that reuses its rows, the gallery, finding touched elements and text layout. Screens are built
 * from template text, and drawing ends in a canvas, so no graphics device is used. The scrolling
 * list also counts memory allocations, separately for scrolling and drawing. Each list is
 * destroyed, and a frame of zero length run, before the next measurement.
 */
#include "bench.h"
#include "engine/object/scene.h"
#include "engine/object/template.h"
#include "engine/render/flat/canvas.h"
#include "engine/ui/element.h"
#include "engine/ui/ui_root.h"
#include "engine/ui/ui_touches.h"
#include "ui/framework/lists/ui_reuse_grid.h"
#include <stdexcept>

namespace {
// The outline of a row without its name, which the caller puts in front, as in "Row7". The three
// children are indented by eight spaces to lie below a row at six.
const char* const row = " @SpriteView spriteName=RowBg size=500,74\n"
                        "        Icon -200,0 @SpriteView spriteName=IcWheat size=52,52\n"
                        "        Name @TextLabel text=\"Golden wheat\" size=200,30\n"
                        "        Go 180,0 @SpriteView spriteName=BtGreen size=84,48 @PushButton\n";

size_t AllocationsOf(auto work) {
    size_t before = bench::AllocationCount();
    work();
    return bench::AllocationCount() - before;
}

void DrawInto(gfx::Canvas& canvas) {
    canvas.Clear();
    UIRoot::DrawAll(canvas);
}

// Returns the microseconds of a frame and its drawing for an idle list. The first frame, in which
// the new screen appears, isn't timed.
double FrameWith(int rows) {
    std::string outline = "Root @UIRoot\n  List @LayerPanel size=520,600 @ScrollView movement=Vertical\n"
                          "    Grid 0,260 @GridLayout cell=520,80 perLine=1\n";
    for (int i = 0; i < rows; ++i) outline += "      Row" + std::to_string(i) + row;
    auto screen = Instantiate(ParseTemplate(outline));
    Scene::RunFrame(1 / 60.f);
    gfx::Canvas canvas;
    double micros = bench::Micros(200, [&] {
        Scene::RunFrame(1 / 60.f);
        DrawInto(canvas);
    });
    DestroyNow(screen);
    Scene::RunFrame(0);
    return micros;
}

struct RowCell : UIReuseScrollViewCell {
    // Gives each row its own width without touching a text: index 1234 gets 434.
    void UpdateData(Ref<IReuseCellData> data) override { Get<SpriteView>()->size.x = float(400 + data->Index % 100); }
};

// Measures a list of 10,000 rows that scrolls by a third of a row per frame.
void ScrollALongList() {
    auto screen =
        Instantiate(ParseTemplate("Root @UIRoot\n  List @LayerPanel size=520,600 @UIReuseScrollView movement=Vertical\n"
                                  "    Grid 0,300 @UIReuseGrid m_cellWidth=520 m_cellHeight=80 m_InitCreateData=0"));
    auto grid = screen->Find("List/Grid")->Get<UIReuseGrid>();
    grid->InitData([] { return Instantiate(ParseTemplate(std::string("Row") + row))->Add<RowCell>()->object; });
    for (int i = 0; i < 10000; ++i) grid->AddItem(New<IReuseCellData>());
    grid->UpdateAll();
    auto scroll = screen->Find("List")->Get<UIReuseScrollView>();
    gfx::Canvas canvas;
    int frames = 0;
    size_t ofScrolling = 0, ofDrawing = 0;
    auto step = [&] {
        ofScrolling += AllocationsOf([&] {
            // A row is 80 high, so 27 is about a third of it. After 2,000 steps the list has moved
            // by 54,000, or 675 rows, and is still far from its end.
            scroll->ScrollTo({0, 27 * float(++frames), 0});
            Scene::RunFrame(1 / 60.f);
        });
        ofDrawing += AllocationsOf([&] { DrawInto(canvas); });
    };
    double micros = bench::Micros(2000, step);
    // Guards against measuring a list that stands still. After 2,000 frames the first cell should
    // show about row 675, and anything below 500 is an error.
    if (canvas.vertices.empty() || grid->ViewCells()[0]->CellDataIndex < frames / 4)
        throw std::runtime_error("the list doesn't scroll");
    bench::Info("a frame of a scrolling list of 10,000 rows, drawn into a canvas", micros, "us");
    // The limit allows one allocation in 100 frames, so reusing a row must not allocate.
    bench::ReportAtMost(
        "  allocations for scrolling, while the rows keep their texts", double(ofScrolling) / frames, 0.01, "");
    bench::Info("  allocations for drawing, as on any screen", double(ofDrawing) / frames, "");
    DestroyNow(screen);
    Scene::RunFrame(0);
}
}

BENCHMARK_OF(ui) {
    ScrollALongList();
    // The panel is 600 high and shows about eight rows in both cases. If 20 rows take 100 us,
    // 1,000 may take 150.
    double few = FrameWith(20), many = FrameWith(1000);
    bench::Info("a frame of an idle list of 20 rows, drawn into a canvas", few, "us");
    bench::ReportAtMost("the same with 1,000 rows, against 1.5 times that", many, 1.5 * few, "us");
    Instantiate(LoadTemplate("Gallery"), Instantiate(LoadTemplate("UI Root")));
    Scene::RunFrame(1 / 60.f);
    gfx::Canvas canvas;
    bench::ReportAtMost("the gallery drawn into a canvas", bench::Micros(200, [&] { DrawInto(canvas); }), 1000, "us");
    bench::ReportAtMost(
        "finding what a finger touches in it", bench::Micros(200, [] { UITouches->At({640, 360}); }), 200, "us");
    gfx::TextStyle style;
    bench::Info("a text of 200 characters broken into lines",
        bench::Micros(200, [&] { gfx::Layout(std::string(200, 'n') + " ", style, {300, 0}, false); }), "us");
}
