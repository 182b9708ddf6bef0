/*
 * Fills the menu from the slot's box and the offer, and places it next to the slot.
 */
#include "features/orders/box_menu.h"
#include "engine/object/component_type.h"
#include "engine/ui/element.h"
#include "protocol/factory.h"
#include "protocol/lookup.h"
#include <algorithm>

COMPONENT(BoxMenu, Component)

void BoxMenu::Open(Ptr<BoxSlot> slot, const Offer& offer) {
    constexpr float beside = 290, mostUp = 130;
    const TItem goods{TItemType::Stuff, slot->Box().itemRef, slot->Box().count};
    object->SetActive(true);
    object->SetWorldPosition(slot->object->WorldPosition());
    // The menu goes towards the middle: a slot at x = -200 puts it at 90, one at 200 at -90. A y
    // of 180 becomes 130.
    object->position.x += object->position.x < 0 ? beside : -beside;
    object->position.y = std::clamp(object->position.y, -mostUp, mostUp);
    name->text = goods.Name();
    description->text = L10N(Row<Blueprint::Stuff>(goods.itemRef))->Desc;
    need->Set(goods);
    pay->SetItems(offer.pay);
    help->object->SetActive(offer.isOwn);
    help->enableButton = offer.canAskHelp;
    shortCut->SetActive(offer.isOwn);
}
