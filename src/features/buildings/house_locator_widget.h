#pragma once
#include "engine/ui/element.h"
#include "ui/framework/popups/popup_base_type0.h"

// A picture of the house, where that is seen or at the edge of the screen, with an arrow that points at it. New furniture
// flies there. A tap takes the camera to the house.
class HouseLocatorWidget final : public PopupBaseType0 {
public:
    static constexpr char Id[] = "House Locator Widget";

    void PointAt(Ptr<SceneObject> house, float seconds); // it hides itself afterwards
    void OnClick();

protected:
    void OnUpdateView() override;
    void OnUpdateState() override { UpdatePosition(); }

private:
    void UpdatePosition();

    Child<SceneObject> pointer{"Child/Pointer"};
    Child<TextureView> icon{"Child/Button/Icon"};
    Ptr<SceneObject> attachTr;
};
