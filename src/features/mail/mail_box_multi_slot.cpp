#include "features/mail/mail_box_multi_slot.h"
#include "engine/object/component_type.h"
#include "features/rewards/asset_changeset_manager.h"
#include "protocol/mail.h"
#include "state/changes/asset_args.h"
#include "ui/framework/items/t_item_view.h"

COMPONENT(MailBoxMultiSlot, Component)

void MailBoxMultiSlot::PlayRewardEffect(AssetArgs& effects) {
    auto& flights = AssetChangesetManager::Instance();
    TItem item = Get<TItemView>()->Item();
    auto reward = New<Orvo::RewardItem>();
    reward->ItemRef = item.itemRef;
    reward->Count = int16_t(item.count);
    switch (item.type) {
    case TItemType::Coin: effects.CoinFxID = flights.PlayRewardEffectCoin(object, item.count); break;
    case TItemType::Crystal: effects.CrystalFxID = flights.PlayRewardEffectCrystal(object, item.count); break;
    case TItemType::Heart: effects.HeartFxID = flights.PlayRewardEffectHeart(object, item.count); break;
    case TItemType::Stuff: flights.PlayRewardEffectStuff(object, reward); break;
    case TItemType::Furniture: flights.PlayRewardEffectFurniture(object, reward); break;
    case TItemType::Equipment: flights.PlayRewardEffectEquip(object, reward); break;
    case TItemType::Artifact: flights.PlayRewardEffectArtifact(object, reward); break;
    case TItemType::Specialty: flights.PlayRewardEffectSpecialty(object, reward); break;
    case TItemType::Ticket: flights.PlayRewardEffectTicket(object, reward); break;
    default: break;
    }
}
