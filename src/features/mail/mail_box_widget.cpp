#include "features/mail/mail_box_widget.h"
#include "engine/object/component_type.h"
#include "features/main_hud/main_hud_widget.h"
#include "features/rewards/asset_changeset_manager.h"
#include "net/net_message_context.h"
#include "net/network_manager.h"
#include "protocol/chat.h"
#include "protocol/mail.h"
#include "requests/social/mail_requests.h"
#include "state/avatar/my_avatar_data.h"
#include "state/avatar/storage_data.h"
#include "state/changes/asset_args.h"
#include "state/data_manager.h"
#include "state/session/player_local_data.h"
#include "state/social/mail_boxes.h"
#include "state/tables/blueprint_storage.h"
#include "ui/framework/widget_manager.h"
#include <optional>

COMPONENT(MailBoxWidget, PopupBaseType1, (), (OnClickTab, OnClickFriendGiftAll))

void MailBoxWidget::OnStart() {
    stuffStorage = DataManager::Instance().MyAvatar->Stuff;
    seedStorage = DataManager::Instance().MyAvatar->Seed;
}

void MailBoxWidget::OnSetupView() {
    tabIndex = GetDefaultTabIndex();
    if (tabIndex == TabNotice) UpdateView(false);
    auto& me = *DataManager::Instance().MyAvatar;
    me.NoticeMailBox->UpdatedAt.Changes().Subscribe(this, [this](auto) { OnBoxChanged(TabNotice, true); });
    me.MailBox->WillExpireAt.Subscribe(this, [this](auto) { OnBoxChanged(TabSystem, false); });
    me.MailBox->UpdatedAt.Changes().Subscribe(this, [this](auto) { OnBoxChanged(TabSystem, true); });
    me.SocialMailBox->WillExpireAt.Subscribe(this, [this](auto) { OnBoxChanged(TabFriend, false); });
    me.SocialMailBox->UpdatedAt.Changes().Subscribe(this, [this](auto) { OnBoxChanged(TabFriend, true); });
}

void MailBoxWidget::OnBoxChanged(int tab, bool isRemain) {
    if (tabIndex == tab) UpdateView(isRemain);
}

void MailBoxWidget::OnBeginShrink() {
    WidgetManager::Instance().TryWith<MainHUDWidget>([](auto hud) {
        hud->SetDirtyView();
        hud->SetDirtyNewIcon();
    });
    WidgetManager::Instance().Hide("MailBox Gift Widget");
}

static std::map<int64_t, DateTime> OpenedNotices() { // with their end
    return DataManager::Instance().Local->GetDictionary<int64_t, DateTime>(PlayerLocalData::Key::Notice_Mail_Data);
}

int MailBoxWidget::GetDefaultTabIndex() {
    auto& me = *DataManager::Instance().MyAvatar;
    if (!me.NoticeMailBox->Items.empty() && Unread(TabNotice) > 0) return TabNotice;
    if (!me.MailBox->Items.empty()) return TabSystem;
    if (!me.SocialMailBox->Items.empty()) return TabFriend;
    return TabNotice;
}

int MailBoxWidget::Unread(int tab) {
    auto& me = *DataManager::Instance().MyAvatar;
    switch (tab) {
    case TabNotice: return int(me.NoticeMailBox->Items.size()) - int(OpenedNotices().size());
    case TabSystem: return int(me.MailBox->Items.size());
    case TabFriend: return int(me.SocialMailBox->Items.size());
    default: return 0;
    }
}

void MailBoxWidget::UpdateView(bool isRemain) {
    auto& me = *DataManager::Instance().MyAvatar;
    tabs->Select(tabIndex);
    for (int tab : {TabNotice, TabSystem, TabFriend}) tabs->SetBadge(tab, Unread(tab));
    empty->SetActive(tabIndex == TabNotice ? me.NoticeMailBox->Items.empty() : Unread(tabIndex) == 0);
    UpdateSlots(isRemain);
}

void MailBoxWidget::UpdateSlots(bool isRemain) {
    auto& me = *DataManager::Instance().MyAvatar;
    slotGrid->ResetPosition();
    slotGrid->ClearItem();
    collectAll->SetActive(tabIndex == TabFriend);
    switch (tabIndex) {
    case TabNotice: AddNotices(); break;
    case TabSystem: AddMails(me.MailBox->Items); break;
    case TabFriend:
        AddMails(me.SocialMailBox->Items);
        UpdateCollectAll();
        break;
    }
    if (isRemain) listView->ScrollTo({0, -remainScrollY, 0});
    listView->DisableSpring();
    slotGrid->UpdateAll();
}

void MailBoxWidget::AddNotices() {
    auto openedNotices = OpenedNotices();
    for (bool opened : {false, true})
        for (auto& notice : DataManager::Instance().MyAvatar->NoticeMailBox->Items)
            if (openedNotices.contains(notice->NoticeMailId) == opened)
                slotGrid->AddItem(New<MailSlotData>(notice, opened));
}

template<class M> void MailBoxWidget::AddMails(const List<Ref<M>>& mails) {
    for (auto& mail : mails)
        if (mail->ExpireAt > NetworkManager::Instance().Now()) slotGrid->AddItem(New<MailSlotData>(mail));
}

// Enabled when the smallest goods of one kind still fit.
void MailBoxWidget::UpdateCollectAll() {
    std::optional<int> smallest[2]; // for the barn, for the silo
    slotGrid->ForEachItem<MailSlotData>([&](auto row) {
        if (auto goods = row->SocialMail->Stuff)
            for (auto& g : goods) {
                auto& least = smallest[MailRewards::GoesToSilo(g->ItemRef)];
                least = std::min<int>(least.value_or(g->Count), g->Count);
            }
    });
    bool fits = stuffStorage->CanInsertToStorage(smallest[0].value_or(0)) ||
                seedStorage->CanInsertToStorage(smallest[1].value_or(0));
    collectAllEnabler->enableButton = fits && !slotGrid->Items().empty();
}

void MailBoxWidget::OnClickFriendGiftAll() {
    auto& flights = AssetChangesetManager::Instance();
    auto box = DataManager::Instance().MyAvatar->SocialMailBox;
    if (tabIndex != TabFriend || box->IsLocked()) return;
    int free[2] = {
        stuffStorage->Capacity() - stuffStorage->TotalCount(), seedStorage->Capacity() - seedStorage->TotalCount()};
    int coin = 0, crystal = 0, heart = 0;
    bool full = false;
    auto numbers = New<List<int32_t>>();
    for (auto& item : slotGrid->Items()) {
        auto row = As<MailSlotData>(item);
        auto mail = row->SocialMail;
        if (!mail) continue;
        bool taken = false;
        if (row->MultiItemCount == 1) { // mails with more are opened one by one
            coin += mail->Coin;
            crystal += mail->Crystal;
            heart += mail->Heart;
            taken = mail->Coin > 0 || mail->Crystal > 0 || mail->Heart > 0 || mail->Ticket;
            if (mail->Ticket)
                for (auto& ticket : mail->Ticket) flights.PlayRewardEffectTicket(collectAll, ticket);
            if (mail->Stuff)
                for (auto& goods : mail->Stuff) {
                    int& space = free[MailRewards::GoesToSilo(goods->ItemRef)];
                    if (goods->Count > space) {
                        full = true;
                        continue;
                    }
                    flights.PlayRewardEffectStuff(collectAll, goods);
                    space -= goods->Count;
                    taken = true;
                }
        }
        auto kind = Row<Blueprint::SocialMail>(mail->SocialMailRef);
        if (taken || (kind && kind->Type == Blueprint::SocialMailType::NewFollower))
            numbers.push_back(mail->SocialMailNo);
    }
    auto effects = New<AssetArgs>();
    if (coin > 0) effects->CoinFxID = flights.PlayRewardEffectCoin(collectAll, coin);
    if (heart > 0) effects->HeartFxID = flights.PlayRewardEffectHeart(collectAll, heart);
    if (crystal > 0) effects->CrystalFxID = flights.PlayRewardEffectCrystal(collectAll, crystal);
    if (!numbers.empty() && box->TryLock()) NetworkHelper::SendSocialMailReadAll(numbers, effects)->Unlock(box);
    if (full) WidgetManager::Instance().Alert(AlertMessageType::Info, "Alert_StorageFull");
}

void MailBoxWidget::SaveYPosition() { remainScrollY = listView->Panel()->ClipShift().y; }

void MailBoxWidget::OnClickTab() {
    tabIndex = tabs->Current();
    UpdateView(false);
}
