#include "bench.h"
#include "engine/object/scene.h"
#include "engine/object/template.h"
#include "engine/render/canvas.h"
#include "engine/ui/element.h"
#include "engine/ui/ui_root.h"
#include "engine/ui/ui_touches.h"
#include "ui/framework/components/ui_reuse_grid.h"

namespace {
const char* const row = " @SpriteView spriteName=RowBg size=500,74\n"
                        "        Icon -200,0 @SpriteView spriteName=IcWheat size=52,52\n"
                        "        Name @TextLabel text=\"Golden wheat\" size=200,30\n"
                        "        Go 180,0 @SpriteView spriteName=BtGreen size=84,48 @PushButton\n";

// A frame of a screen with a list: all hooks, and the canvas filled.
double FrameWith(int rows) {
    std::string outline = "Root @UIRoot\n  List @LayerPanel size=520,600 @ScrollView movement=Vertical\n"
                          "    Grid 0,260 @GridLayout cell=520,80 perLine=1\n";
    for (int i = 0; i < rows; ++i) outline += "      Row" + std::to_string(i) + row;
    auto screen = Instantiate(ParseTemplate(outline));
    Scene::Frame(1 / 60.f);
    gfx::Canvas canvas;
    double micros = bench::Micros(200, [&] {
        Scene::Frame(1 / 60.f);
        canvas.Clear();
        UIRoot::DrawAll(canvas);
    });
    DestroyNow(screen);
    Scene::Frame(0);
    return micros;
}

// A list of 10,000 rows that scrolls a third of a row a frame.
struct RowCell : UIReuseScrollViewCell {
    void UpdateData(Ref<IReuseCellData> data) override { Get<SpriteView>()->size.x = float(data->Index % 400); }
};

static void ScrollALongList() {
    auto view =
        Instantiate(ParseTemplate("List @LayerPanel size=520,600 @UIReuseScrollView movement=Vertical\n"
                                  "  Grid 0,300 @UIReuseGrid m_cellWidth=520 m_cellHeight=80 m_InitCreateData=0"));
    auto grid = view->Find("Grid")->Get<UIReuseGrid>();
    grid->InitData([] {
        auto row = SceneObject::Create("row");
        row->Add<SpriteView>();
        row->Add<RowCell>();
        return row;
    });
    for (int i = 0; i < 10000; ++i) grid->AddItem(New<IReuseCellData>());
    grid->UpdateAll();
    Scene::Frame(1 / 60.f);
    auto scroll = view->Get<UIReuseScrollView>();
    int frames = 0;
    auto step = [&] {
        scroll->ScrollTo({0, 27 * float(++frames), 0});
        Scene::Frame(1 / 60.f);
    };
    step();
    size_t before = bench::Allocations();
    bench::Info("a frame in which a list of 10,000 rows scrolls", bench::Micros(2000, step), "us");
    bench::AtMost("allocations in such a frame", double(bench::Allocations() - before) / frames, 0.01, "");
    bench::Info("the row that it has come to", grid->ViewCells()[0]->CellDataIndex, "");
    DestroyNow(view);
    Scene::Frame(0);
}
}

BENCHMARK_OF(ui) {
    ScrollALongList();
    double few = FrameWith(20), many = FrameWith(1000);
    bench::Info("a frame with a list of 20 rows", few, "us");
    bench::AtMost("the same with 1,000 rows", many, 1.5 * few, "us");
    Instantiate(LoadTemplate("Gallery"), Instantiate(LoadTemplate("UI Root")));
    Scene::Frame(1 / 60.f);
    gfx::Canvas canvas;
    bench::AtMost("the gallery drawn into a canvas",
        bench::Micros(200,
            [&] {
                canvas.Clear();
                UIRoot::DrawAll(canvas);
            }),
        1000, "us");
    bench::AtMost("what a finger touches", bench::Micros(200, [] { UITouches->At({640, 360}); }), 200, "us");
    gfx::TextStyle style;
    bench::Info("a text of 200 characters broken into lines",
        bench::Micros(200,
            [&] {
                gfx::Layout(std::string(200, 'n') + " ", style, {300, 0}, false);
            }),
        "us");
}
