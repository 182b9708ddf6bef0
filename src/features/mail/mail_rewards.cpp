#include "features/mail/mail_rewards.h"
#include "features/rewards/asset_changeset_manager.h"
#include "net/net_message_context.h"
#include "protocol/avatar.h"
#include "protocol/chat.h"
#include "protocol/factory.h"
#include "protocol/mail.h"
#include "protocol/town.h"
#include "requests/social/mail_requests.h"
#include "state/avatar/my_avatar_data.h"
#include "state/avatar/storage_data.h"
#include "state/data_manager.h"
#include "state/session/player_local_data.h"
#include "state/social/mail_boxes.h"
#include "state/tables/blueprint_storage.h"
#include "ui/framework/widget_manager.h"

MailRewards MailRewards::Of(const Orvo::Mail& m) {
    return {m.Coin, m.Crystal, m.Heart, m.Stuff, m.Equipment, m.Furniture, m.Specialty, m.Artifact, m.Ticket,
        m.HeadImageFrame};
}

MailRewards MailRewards::Of(const Orvo::SocialMail& m) {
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
    return row && row->Type == Blueprint::StuffType::Silo;
}

static int Sum(const MailRewards::Items& goods, bool silo) {
    int sum = 0;
    if (goods)
        for (auto& g : goods)
            if (MailRewards::GoesToSilo(g->ItemRef) == silo) sum += g->Count;
    return sum;
}

bool MailRewards::FitSilo() const {
    return DataManager::Instance().MyAvatar->Seed->CanInsertToStorage(Sum(stuffs, true));
}

bool MailRewards::FitBarn() const {
    return DataManager::Instance().MyAvatar->Stuff->CanInsertToStorage(Sum(stuffs, false));
}

bool MailRewards::CheckStorageSpace() const {
    auto refuse = [](const char* text) {
        WidgetManager::Instance().Alert(AlertMessageType::Prohibition, text);
        return false;
    };
    if (!FitSilo() || !FitBarn()) return refuse("Alert_StorageFull");
    std::map<Blueprint::Socket, int> totals;
    if (equipments)
        for (auto& reward : equipments) {
            auto row = Row<Blueprint::Equipment>(reward->ItemRef);
            if (!row || (row->Socket != Blueprint::Socket::Body && row->Socket != Blueprint::Socket::HeadAcc &&
                            row->Socket != Blueprint::Socket::BodyAcc))
                continue;
            if (!DataManager::Instance().MyAvatar->IsEnableAddClothBag(
                    reward->ItemRef, totals[row->Socket] += reward->Count))
                return refuse("Alert_NotEnoughClothBag");
        }
    return true;
}
