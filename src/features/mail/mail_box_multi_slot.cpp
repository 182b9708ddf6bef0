/*
 * Sends the reward of the item view on the same object flying out from this slot.
 */
#include "features/mail/mail_box_multi_slot.h"
#include "engine/object/component_type.h"
#include "features/mail/mail_rewards.h"
#include "ui/framework/items/t_item_view.h"

COMPONENT(MailBoxMultiSlot, Component)

void MailBoxMultiSlot::PlayRewardEffect(AssetArgs& effects) {
    MailRewards::PlayFlight(Get<TItemView>()->Item(), object, effects);
}
