/*
 * Turns the reward fields of either kind of mail into one form, checks them against the player's
 * storage and starts their flights. Of gathers the fields, All lists them for showing and
 * collecting, and FitsSilo and FitsBarn add up the goods that GoesToSilo assigns to each storage.
 * CheckStorageSpace belongs right before collecting, as it also alerts the player. PlayFlight
 * handles one reward at a time.
 */
#include "features/mail/mail_rewards.h"
#include "features/rewards/asset_changeset_manager.h"
#include "net/net_message_context.h"
#include "protocol/avatar.h"
#include "protocol/chat.h"
#include "protocol/factory.h"
#include "protocol/lookup.h"
#include "protocol/mail.h"
#include "protocol/town.h"
#include "requests/social/mail_requests.h"
#include "state/avatar/my_avatar_data.h"
#include "state/avatar/storage_data.h"
#include "state/changes/asset_args.h"
#include "state/data_manager.h"
#include "state/session/player_local_data.h"
#include "state/social/mail_boxes.h"
#include "state/tables/blueprint_storage.h"
#include "ui/framework/widget_manager.h"

MailRewards MailRewards::Of(const Orvo::Mail& m) {
    // The values are matched to the fields of MailRewards by position, so keep the two orders the
    // same. The lists share one type, so swapping Specialty and Artifact would still compile.
    return {m.Coin, m.Crystal, m.Heart, m.Stuff, m.Equipment, m.Furniture, m.Specialty, m.Artifact, m.Ticket,
        m.HeadImageFrame};
}

MailRewards MailRewards::Of(const Orvo::SocialMail& m) {
    // Friends' mail brings only money, goods and tickets, so the other lists stay empty.
    return {m.Coin, m.Crystal, m.Heart, m.Stuff, {}, {}, {}, {}, m.Ticket, {}};
}

TItems MailRewards::All() const {
    return TItems()
        .Add(TItem::Coins(coin))
        .Add(TItem::Crystals(crystal))
        .Add(TItem::Hearts(heart))
        .Add(TItemType::Stuff, stuffs)
        .Add(TItemType::Equipment, equipments)
        .Add(TItemType::Furniture, furnitures)
        .Add(TItemType::Artifact, artifacts)
        .Add(TItemType::Specialty, specialties)
        .Add(TItemType::Ticket, tickets)
        .Add(TItemType::HeadImageFrame, headImageFrames);
}

bool MailRewards::GoesToSilo(int stuffRef) {
    auto row = Row<Blueprint::Stuff>(stuffRef);
    // Goods without a table row count for the barn.
    return row && row->Type == Blueprint::StuffType::Silo;
}

static int Sum(const MailRewards::Items& goods, bool silo) {
    int sum = 0;
    for (auto& g : OrEmpty(goods))
        if (MailRewards::GoesToSilo(g->ItemRef) == silo) sum += g->Count;
    return sum;
}

bool MailRewards::FitsSilo() const {
    return DataManager::Instance().MyAvatar->Seed->CanInsertToStorage(Sum(stuffs, /*silo=*/true));
}

bool MailRewards::FitsBarn() const {
    return DataManager::Instance().MyAvatar->Stuff->CanInsertToStorage(Sum(stuffs, /*silo=*/false));
}

bool MailRewards::CheckStorageSpace() const {
    auto refuse = [](const char* text) {
        WidgetManager::Instance().Alert(AlertMessageType::Prohibition, text);
        return false;
    };
    // The first problem found ends the check, so the player gets just one alert.
    if (!FitsSilo() || !FitsBarn()) return refuse("Alert_StorageFull");
    std::map<Blueprint::Socket, int> totals;
    for (auto& reward : OrEmpty(equipments)) {
        using enum Blueprint::Socket;
        auto row = Row<Blueprint::Equipment>(reward->ItemRef);
        bool hasBag = row && (row->Socket == Body || row->Socket == HeadAcc || row->Socket == BodyAcc);
        // The bag is asked about the running total for each socket. Two Body rewards with counts 1
        // and 2 ask for 1 and then 3, so they can't pass one by one when there is no room for
        // both.
        if (hasBag && !DataManager::Instance().MyAvatar->IsEnableAddClothBag(
                          reward->ItemRef, totals[row->Socket] += reward->Count))
            return refuse("Alert_NotEnoughClothBag");
    }
    return true;
}

void MailRewards::PlayFlight(TItem reward, Ptr<SceneObject> from, AssetArgs& effects) {
    auto& flights = AssetChangesetManager::Instance();
    auto record = New<Orvo::RewardItem>();
    record->ItemRef = reward.itemRef;
    record->Count = int16_t(reward.count);
    switch (reward.type) {
    // Each currency has one ID in effects, so a second call for the same one replaces the first.
    // Add up equal currencies beforehand, as MailBoxWidget does.
    case TItemType::Coin: effects.CoinFxID = flights.PlayRewardEffectCoin(from, reward.count); break;
    case TItemType::Crystal: effects.CrystalFxID = flights.PlayRewardEffectCrystal(from, reward.count); break;
    case TItemType::Heart: effects.HeartFxID = flights.PlayRewardEffectHeart(from, reward.count); break;
    case TItemType::Stuff: flights.PlayRewardEffectStuff(from, record); break;
    case TItemType::Furniture: flights.PlayRewardEffectFurniture(from, record); break;
    case TItemType::Equipment: flights.PlayRewardEffectEquip(from, record); break;
    case TItemType::Artifact: flights.PlayRewardEffectArtifact(from, record); break;
    case TItemType::Specialty: flights.PlayRewardEffectSpecialty(from, record); break;
    case TItemType::Ticket: flights.PlayRewardEffectTicket(from, record); break;
    // Portrait frames have no flight.
    default: break;
    }
}
