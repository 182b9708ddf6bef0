#include "features/mail/mail_box_multi_slot.h"
#include "core/locale/number_extensions.h"
#include "engine/object/component_type.h"
#include "features/rewards/asset_changeset_manager.h"
#include "net/net_message_context.h"
#include "protocol/avatar.h"
#include "protocol/chat.h"
#include "protocol/factory.h"
#include "protocol/mail.h"
#include "requests/social/mail_requests.h"
#include "state/avatar/my_avatar_data.h"
#include "state/changes/asset_args.h"
#include "state/data_manager.h"
#include "state/session/player_local_data.h"
#include "state/social/mail_boxes.h"
#include "state/tables/blueprint_storage.h"
#include "ui/framework/tooltips/tooltips.h"
#include "ui/framework/widget_manager.h"

COMPONENT(MailBoxMultiSlot, Component, (), (OnPressSlot, OnReleaseSlot))

void MailBoxMultiSlot::Show(MultiSlotType type, const std::string& amount) {
    static const char* pictures[] = {
        "Coin", "Crystal", "Heart", "Stuff", "Furniture", "Equipment", "FieldDeco", "Specialty", "Ticket", "Frame"};
    slotType = type;
    iconTexture->picture = pictures[int(type)];
    count->text = amount;
    grade->SetActive(type == EQUIPMENT);
    storageLock->SetActive(false);
}

void MailBoxMultiSlot::UpdateViewMoney(MultiSlotType type, int amount) {
    rewardValue = amount;
    Show(type, ToNumberString(amount));
}

void MailBoxMultiSlot::UpdateView(MultiSlotType type, Ref<Orvo::RewardItem> item, bool isEnough) {
    reward = item;
    Show(type, type == HEADIMAGEFRAME ? "" : type == STUFF ? ToNumberString(item->Count) : std::to_string(item->Count));
    storageLock->SetActive(!isEnough);
    if (type != EQUIPMENT) return;
    auto row = Row<Blueprint::Equipment>(item->ItemRef);
    grade->spriteName = "Grade" + std::to_string(row ? int(row->Grade) : 0);
}

void MailBoxMultiSlot::PlayRewardEffect(AssetArgs& effects) {
    auto& flights = AssetChangesetManager::Instance();
    switch (slotType) {
    case COIN: effects.CoinFxID = flights.PlayRewardEffectCoin(object, rewardValue); break;
    case CRYSTAL: effects.CrystalFxID = flights.PlayRewardEffectCrystal(object, rewardValue); break;
    case HEART: effects.HeartFxID = flights.PlayRewardEffectHeart(object, rewardValue); break;
    case STUFF: flights.PlayRewardEffectStuff(object, reward); break;
    case FURNITURE: flights.PlayRewardEffectFurniture(object, reward); break;
    case EQUIPMENT: flights.PlayRewardEffectEquip(object, reward); break;
    case ARTIFACT: flights.PlayRewardEffectArtifact(object, reward); break;
    case SPECIALTY: flights.PlayRewardEffectSpecialty(object, reward); break;
    case TICKET: flights.PlayRewardEffectTicket(object, reward); break;
    case HEADIMAGEFRAME: break;
    }
}

void MailBoxMultiSlot::OnPressSlot() {
    WidgetManager::Instance().Hide(TooltipStorageItem::Id);
    auto storage = [&](int type) {
        WidgetManager::Instance().Show<TooltipStorageItem>(
            [&](auto tip) { tip->UpdateView(reward->ItemRef, object, type, true); });
    };
    auto prop = [&](int type) {
        WidgetManager::Instance().Show<TooltipPropAction>(
            [&](auto tip) { tip->UpdateView(reward->ItemRef, object, type, false); });
    };
    switch (slotType) {
    case STUFF: return storage(1);
    case EQUIPMENT: return storage(2);
    case FURNITURE: return storage(3);
    case TICKET: return storage(4);
    case ARTIFACT: return prop(20);
    case SPECIALTY: return prop(61);
    default: break;
    }
}

void MailBoxMultiSlot::OnReleaseSlot() { WidgetManager::Instance().Hide(TooltipPropAction::Id); }
