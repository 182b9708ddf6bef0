/*
 * Shows one finished product as an icon with a count, and plays its arrival on request.
 */
#include "features/factory/factory_complete_slot.h"
#include "core/resources/resource_helper.h"
#include "engine/object/component_type.h"
#include "engine/tween/tween.h"
#include "engine/ui/sparkle_view.h"
#include "protocol/factory.h"
#include "protocol/table.h"

COMPONENT(FactoryCompleteSlot, Component)

void FactoryCompleteSlot::UpdateView(Ref<Orvo::FactoryProduct> finished) {
    product = finished;
    // The quantity comes from the recipe's row, found by the product's ItemRef. A quantity of 1
    // shows no number.
    count = Row<Blueprint::FactoryRecipe>(product->ItemRef)->Quantity;
    itemSprite->texture = ResourceHelper::GetStuffIconTextureById(product->ItemRef);
    countLabel->text = count > 1 ? std::to_string(count) : "";
}

void FactoryCompleteSlot::PlayAddFx() {
    constexpr float positionTime = 0.3f, positionVal = 20;
    if (!object->Active()) return;
    sparkles->Play();
    // A second call within 0.3 seconds would otherwise leave two tweens moving the same icon.
    Tween::Cancel(tweenID);
    itemSprite->object->position.y = positionVal;
    tweenID = Tween::MoveY(itemSprite->object, 0, positionTime, TweenType::easeInOutQuad);
}
