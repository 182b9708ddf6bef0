#pragma once
#include "engine/tween/tween_player.h"
#include "engine/ui/element.h"
#include "protocol/names.h"
#include "ui/framework/items/price_view.h"

class FactoryWidget;

// A place in the queue of the factory screen: empty, with a product, or locked with the price of opening it. While the
// factory has the skill, a long press begins the mode in which products wobble, and can be dragged and removed.
class FactoryProductSlot final : public Component {
public:
    void UpdateData(Ref<Orvo::FactoryProduct> product, bool isWorking); // null: it is empty. Takes its lock away
    void SetLockData(int32_t needCost);
    void SetOrderChangeMode(bool active);
    void ShowPreview(int32_t stuffRef); // of an empty one: what a drop would put there
    void HidePreview();
    void EffectProduct(); // its icon pulses

    void OnClickExpandSlot();
    void OnClickRemoveProduct();
    void OnPress(bool down);
    void OnDragOut(Ptr<SceneObject>) { isPressed = false; }
    void OnDrag(Vec2);
    void Update() override;

private:
    Ptr<FactoryWidget> Screen() const; // none for a dragged copy

    Child<TweenPlayer> wobble{"Child"};
    Child<TextureView> icon{"Child/Icon"};
    Child<SceneObject> workingMark{"Child/Working"};
    Child<SceneObject> removeButton{"Remove"};
    Child<SceneObject> lock{"Lock"};
    Child<PriceView> lockPrice{"Lock/Crystal"};
    Ref<Orvo::FactoryProduct> productInfo;
    bool dragMode = false;
    bool isPressed = false; // by a press that may become a long one
    float timeDelta = 0;    // how long that has lasted
};
