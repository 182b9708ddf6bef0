#pragma once
#include "engine/tween/tween_player.h"
#include "engine/ui/element.h"
#include "protocol/names.h"
#include "ui/framework/items/price_view.h"

class FactoryWidget;

// A slot in the queue of the factory screen: empty, with a product, or locked with a price. While the factory's
// reordering skill is active, a long press starts a mode in which the products wobble, and can be dragged and removed.
class FactoryProductSlot final : public Component {
public:
    void UpdateData(Ref<Orvo::FactoryProduct> product, bool isWorking); // removes the lock; null: empties the slot
    void SetLockData(int32_t needCost);
    void SetOrderChangeMode(bool active);
    void ShowPreview(int32_t stuffRef); // shows what a drop would put into this empty slot
    void HidePreview();
    void EffectProduct(); // makes the product's icon pulse

    void OnClickExpandSlot();
    void OnClickRemoveProduct();
    void OnPress(bool down);
    void OnDragOut(Ptr<SceneObject>) { isPressed = false; }
    void OnDrag(Vec2);
    void Update() override;

private:
    Ptr<FactoryWidget> Screen() const; // null for a dragged copy

    Child<TweenPlayer> wobble{"Child"};
    Child<TextureView> icon{"Child/Icon"};
    Child<SceneObject> workingMark{"Child/Working"};
    Child<SceneObject> removeButton{"Remove"};
    Child<SceneObject> lock{"Lock"};
    Child<PriceView> lockPrice{"Lock/Crystal"};
    Ref<Orvo::FactoryProduct> productInfo;
    bool dragMode = false;
    bool isPressed = false; // the current press may become a long press
    float timeDelta = 0;    // how long the press has lasted, in seconds
};
