/*
 * Checks where layout puts widgets on screens of different shapes, how large a tree of them is,
 * and which of them reach the canvas. The tests build a tree with Show() and compare numbers that
 * can be worked out from its sizes. The last two count vertices on a Canvas, so they need no
 * painted picture.
 */
#include "engine/render/camera.h"
#include "engine/render/flat/canvas.h"
#include "engine/render/screen.h"
#include "engine/ui/layer_panel.h"
#include "engine/ui/stretch.h"
#include "engine/ui/ui_fixture.h"
#include "engine/ui/ui_root.h"

namespace {
struct LayoutTest : UITest {
    // Lists the children in their own order, inactive ones included, which may differ from the
    // order of the cells.
    std::string Places(const char* path) {
        std::string all;
        for (auto& o : At(path)->Children())
            all += (all.empty() ? "" : " ") + std::to_string(int(o->position.x)) + "," +
                   std::to_string(int(o->position.y));
        return all;
    }
};

TEST_F(LayoutTest, GridsAndTablesArrangeTheirCells) {
    Show(R"(
  Rows      @GridLayout cell=10,20 perLine=2
    2
    1
    Off off
    0
  Columns   @GridLayout cell=10,20 perLine=2 lines=Columns pivot=Center
    2
    1
    0
  Table     @TableLayout columns=2 padding=1,0
    0       @Element size=10,10
    1       @Element size=30,40
    2       @Element size=20,20 pivot=TopLeft)");
    // Off takes no cell and keeps 0,0, so the last child is the third cell and begins the second
    // row. Sorted by name, that child gets the first cell.
    EXPECT_EQ(Places("Rows"), "0,0 10,0 0,0 0,-20");
    At("Rows")->Get<GridLayout>()->sortsByName = true;
    At("Rows")->Get<GridLayout>()->RepositionSoon();
    RunFrames(1);
    EXPECT_EQ(Places("Rows"), "0,-20 10,0 0,0 0,0");
    EXPECT_EQ(Places("Columns"), "-5,10 -5,-10 5,10");
    // Column 0 is as wide as its widest cell plus the padding on both sides, 20 + 2 = 22, so cell
    // 1 is at 22 + 1 + 15 = 38. Cell 2 is placed by its top left corner, below a row 40 high.
    EXPECT_EQ(Places("Table"), "6,-5 38,-20 1,-40");
}

TEST_F(LayoutTest, BoundsContainAllWidgetsInTheTree) {
    Show(R"(
  Box         100,0 scale=2
    A         @Element size=10,10
    B         10,0 @Element size=10,10 pivot=Left
    Hidden    0,50 off @Element size=10,10
    Turned    angles=0,0,90 @Element size=4,40
    Cut       -20,0 @LayerPanel size=10,10 clips
      Long    @Element size=900,900)");
    // Measured in the space of Box, so its own place and scale don't count: Cut reaches -20 - 5 =
    // -25 and hides the rest of Long. Seen from the root, the right end is 100 + 2 * 20 = 140.
    Bounds b = WidgetBounds(At("Box"));
    EXPECT_NEAR(b.min.x, -25, 0.01);
    EXPECT_NEAR(b.max.x, 20, 0.01);
    EXPECT_NEAR(b.Size().y, 10, 0.01);
    EXPECT_NEAR(WidgetBounds(At("Box"), true).max.y, 55, 0.01);
    EXPECT_NEAR(WidgetBounds(root, At("Box")).max.x, 140, 0.01);
}

TEST_F(LayoutTest, WidgetsFitOnScreensOfAnyShape) {
    Show(R"(
  Camera  0,0,-500 @Camera disabled orthographic
  Corner  @ScreenAnchor side=TopRight
  Back    @Element @Stretch
  Frame   @Element @Stretch target=Text left=10 right=10 top=5 bottom=5
  Text    50,0 @TextLabel fit=Free text=Hello)");
    // The wide screen keeps the height in units, so its width is 2400 * 720 / 1080 = 1600. The
    // squarer one keeps the width, so its height is 768 * 1280 / 1024 = 960.
    const struct {
        int width, height, unitsWide, unitsHigh;
    } screens[] = {{1280, 720, 1280, 720}, {2400, 1080, 1600, 720}, {1024, 768, 1280, 960}};
    auto ui = root->Get<UIRoot>();
    for (auto& s : screens) {
        Screen->width = s.width;
        Screen->height = s.height;
        RunFrames(1);
        EXPECT_EQ(ui->WidthInUnits(), s.unitsWide);
        EXPECT_EQ(ui->HeightInUnits(), s.unitsHigh);
        Vec2 corner = ui->ToScreen(At("Corner")->WorldPosition());
        EXPECT_NEAR(corner.x, s.width, 1);
        EXPECT_NEAR(corner.y, s.height, 1);
        Vec3 seen = At("Camera")->Get<Camera>()->WorldToScreen(At("Corner")->WorldPosition());
        EXPECT_NEAR(seen.x, corner.x, 0.1);
        EXPECT_NEAR(seen.y, corner.y, 0.1);
        EXPECT_EQ(At("Back")->Get<Element>()->size, Vec3(float(s.unitsWide), float(s.unitsHigh), 0));
    }
    EXPECT_NEAR(At("Frame")->Get<Element>()->size.x, At("Text")->Get<TextLabel>()->TextSize().x + 20, 0.01);
}

TEST_F(LayoutTest, ALongGridDrawsOnlyWhatIsInView) {
    std::string rows;
    for (int i = 0; i < 1000; ++i) rows += "\n      Row @SpriteView spriteName=RowBg kind=Simple size=100,18";
    Show(R"(
  List       @LayerPanel size=100,100 clips
    Icons    0,55 @GridLayout cell=20,0
      Icon   @SpriteView spriteName=RowBg kind=Simple size=18,18
    Grid     0,50 @GridLayout cell=100,20 perLine=1)" +
         rows);
    gfx::Canvas canvas;
    UIRoot::DrawAll(canvas);
    // A simple sprite takes six vertices. The view spans -50 to 50, and the rows, 18 high, sit at
    // 50, 30 and so on. The sixth, at -50, is partly in view; the next, at -70, ends at -61. The
    // icon at 55 begins at 46.
    EXPECT_EQ(canvas.vertices.size() / 6, 6u + 1) << "six rows, and the icon at the edge";
}

TEST_F(LayoutTest, ARowFarDownAListIsDrawnWhenItIsScrolledIntoView) {
    // The two offsets cancel out, so the row must be judged by where it ends up, not by its own
    // position.
    Show("  Content 0,800000\n    Row 0,-800000 @SpriteView spriteName=RowBg kind=Simple size=100,18");
    gfx::Canvas canvas;
    UIRoot::DrawAll(canvas);
    EXPECT_EQ(canvas.vertices.size() / 6, 1u);
}
}
