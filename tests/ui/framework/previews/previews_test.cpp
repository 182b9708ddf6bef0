/*
 * Checks how items become pictures, either as models on a stage or as flat sprites. The
 * PropDisplay tests take a table from NewTable, give it a record and look at what then stands on
 * the stage around it. The ModelPreview tests go through the preview's own stage and camera
 * instead. The last test draws a sprite straight onto a canvas and reads back the vertices.
 */
#include "engine/render/camera.h"
#include "engine/render/renderer.h"
#include "protocol/artifact.h"
#include "protocol/interior.h"
#include "protocol/town.h"
#include "records.h"
#include "ui/block_test.h"
#include "ui/framework/pictures/ui_2d_sprite_tight.h"
#include "ui/framework/previews/model_preview.h"
#include "ui/framework/previews/prop_display.h"

namespace {
struct PreviewsTest : BlockTest {
    static Ptr<PropDisplay> NewTable() {
        return Instantiate(LoadTemplate(PropDisplay::StageTemplate))->GetInChildren<PropDisplay>();
    }
    // The area is pasted into the row as text, so it has to be a complete object in the same
    // quoting, such as {'X':2,'Y':1}.
    static Ref<Blueprint::Artifact> Bench(const std::string& area) {
        return AddRow<Blueprint::Artifact>(991, "'Exterior':'Park Bench','Type':'Deco','Area':" + area);
    }
};

TEST_F(PreviewsTest, ALargerThingStandsLowerAndIsSeenFromFartherAway) {
    for (auto [area, size, height] : {std::tuple("{'X':1,'Y':1}", 4.2f, -0.5f), {"{'X':4.5,'Y':4.5}", 5.957f, -1.419f},
             {"{'X':9,'Y':9}", 10.2f, -1.8f}}) {
        auto table = NewTable();
        EXPECT_NEAR(table->SetPropData(Bench(area)), size, 0.001f);
        EXPECT_NEAR(table->object->position.y, height, 0.001f);
    }
}

TEST_F(PreviewsTest, FurnitureIsShownOnAStandAndIsRemovedCompletely) {
    auto table = NewTable();
    auto stage = table->object->Parent();
    EXPECT_EQ(table->SetFurnitureData(MakeRecord<Blueprint::Furniture>("'Name':'FT_Sofa','Area':{'X':1,'Y':3}")), 3);
    EXPECT_EQ(stage->Children().back()->scale.x, 1.5f);
    table->AutoRotate(true);
    Run(2.5f);
    // 90 degrees after 2.5 seconds means about 36 degrees per second; the tolerance of 3 allows
    // for the length of a frame.
    EXPECT_NEAR(table->ShownObject()->Angles().y, 90, 3);
    table->DestoryProp();
    RunFrames(1);
    EXPECT_FALSE(stage->GetInChildren<Renderer>());
    table->SetFurnitureData(
        MakeRecord<Blueprint::Furniture>("'Name':'FT_Picture','Area':{'X':1,'Y':1},'DpTemplate':true"));
    EXPECT_TRUE(table->ShownObject()->Find("DRT/Wall")) << "otherwise it would hang in the air above the stand";
}

TEST_F(PreviewsTest, ALampFillsItsPictureRegardlessOfItsHalo) {
    auto preview = Place("Lamp +Preview")->Get<ModelPreview>();
    preview->ShowModel(Instantiate(LoadTemplate("Moon Lamp")));
    auto size = [&] { return preview->Stage()->GetInChildren<Camera>()->orthographicSize; };
    // The second model has the same mesh but nothing else of the lamp's template, so equal camera
    // sizes show that the extra parts don't count when the picture is framed.
    const float withHalo = size();
    preview->ShowModel(Instantiate(ParseTemplate("Lamp @MeshFilter mesh=\"Moon Lamp\" @MeshRenderer")));
    EXPECT_FLOAT_EQ(withHalo, size());
}

TEST_F(PreviewsTest, AWallpaperCoversBothWallsButNotTheFloor) {
    auto table = NewTable();
    EXPECT_EQ(table->SetFurnitureData(MakeRecord<Blueprint::Furniture>("'Name':'Water','Type':'Wallpaper'")), 5.5f);
    auto shaderOf = [&](const char* surface) {
        return table->ShownObject()->Find(surface)->Get<Renderer>()->OwnMaterial()->ShaderName();
    };
    EXPECT_EQ(shaderOf("Room_wallpaper_front"), shaderOf("Room_wallpaper_right"));
    EXPECT_NE(shaderOf("Room_wallpaper_front"), shaderOf("Room_linoleum"));
}

TEST_F(PreviewsTest, EachPreviewHasItsOwnStageWhichIsSwitchedOffAndDeletedWithIt) {
    TItem bench{TItemType::Artifact, Bench("{'X':2,'Y':1}")->ID};
    auto first = Place("First +Preview")->Get<ModelPreview>(), second = Place("Second +Preview")->Get<ModelPreview>();
    first->Show(bench);
    second->Show(bench);
    auto stage = first->Stage();
    // Both previews show the same bench at once, so their stages have to be far apart to keep one
    // bench out of the other's picture.
    EXPECT_GT(Length(stage->position - second->Stage()->position), 50);
    first->SetActive(false);
    EXPECT_EQ(Camera::All().size(), 1u);
    DestroyNow(first->object);
    EXPECT_FALSE(stage);
    // Coins are shown by their icon, so the stage left over from the bench has to go.
    second->Show(TItem::Coins(1));
    EXPECT_FALSE(second->Stage());
    EXPECT_EQ(second->object->GetInChildren<TextureView>()->texture, TItem::Coins(1).Icon());
}

TEST_F(PreviewsTest, ATightSpriteFillsItsBoxWithItsOwnTriangles) {
    auto view = Place("Tight @UI2DSpriteTight size=400,100 pivot=BottomLeft flip=Horizontally")->Get<UI2DSpriteTight>();
    view->sprite = New<TightSprite>();
    view->sprite->image = New<gfx::Image>(1, 1);
    view->sprite->rectSize = {100, 100};
    view->sprite->vertices = view->sprite->uvs = {{-0.5f, 0.5f}, {0, 0}, {0, 0.5f}};
    view->sprite->triangles = {0, 1, 2};
    // The first vertex is the sprite's upper left corner, which the flip moves to the right.
    // Stretched, it lands at the box's corner, 400,100. With the shape kept, the sprite is 100
    // wide and centred, from 150 to 250, so it lands at 250,100.
    for (auto [keepsShape, corner] : {std::pair(false, Vec2{400, 100}), {true, Vec2{250, 100}}}) {
        view->fixedAspect = keepsShape;
        gfx::Canvas canvas;
        view->Draw(canvas, view->Box(), {});
        EXPECT_EQ((Vec2{canvas.vertices.at(0).x, -canvas.vertices.at(0).y}), corner);
    }
}
}
