#pragma once
#include "engine/input/input.h"
#include "engine/ui/ui_root.h"
#include "engine/ui/ui_touches.h"
#include "screen_test.h"
#include "ui/framework/samples/sample_things.h"

// Shows parts of the UI from an outline, which can use all pieces, in the middle of the screen, and touches them with a
// finger. Positions are UI points.
class BlockTest : public ScreenTest {
protected:
    WidgetManager& widgets = WidgetManager::Instance();

    Ptr<SceneObject> Place(const std::string& outline) {
        auto middle = widgets.GetAnchor(/*layer=*/0, PanelType::Front, WidgetAnchor::Center);
        auto placed = Instantiate(As<Template>(Template::Kind.read(outline, "test")), middle);
        RunFrames(2, 0.02f);
        return placed;
    }
    Vec2 PointOf(Ptr<SceneObject> widget) {
        Vec3 point = widgets.GetUIRoot()->object->ToLocal(widget->WorldPosition());
        return {point.x, point.y};
    }

    void Press(Vec2 point) {
        Input->Press(Pixel(point), /*id=*/0);
        RunFrames(1, 0.02f);
    }
    void Move(Vec2 point) {
        Input->Move(Pixel(point), /*id=*/0);
        RunFrames(1, 0.02f);
    }
    void Release() {
        Input->Release(/*id=*/0);
        RunFrames(1, 0.02f);
    }
    void Tap(Vec2 point) {
        Press(point);
        Release();
    }
    void Tap(Ptr<SceneObject> widget) { Tap(PointOf(widget)); }

    // Returns the text of each visible label, in tree order.
    static Texts TextsOn(Ptr<SceneObject> widget) {
        Texts texts;
        for (auto& label : widget->GetAllInChildren<TextLabel>(/*activeOnly=*/true))
            if (!label->text.empty()) texts.push_back(label->text);
        return texts;
    }

private:
    Vec2 Pixel(Vec2 point) {
        auto root = widgets.GetUIRoot();
        return root->ToScreen(root->object->ToWorld({point.x, point.y, 0}));
    }
};
