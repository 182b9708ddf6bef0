/*
 * Keeps the player's two mailboxes current, either by replacing a whole box or by editing its list
 * of items. Whole boxes go through one template, which also sets the timer for the next fetch.
 * Change lists alter Items first, then set UpdatedAt and mark the HUD's icon for an update, so
 * that whoever is notified finds the finished list. AcquireMail builds on this and adds the effect
 * for new mails.
 */
#include "jobs/social/mail_jobs.h"
#include "core/events/timer_manager.h"
#include "engine/time/local_clock.h"
#include "features/main_hud/main_hud_widget.h"
#include "features/rewards/magnets/badge_magnets.h"
#include "net/net_message_context.h"
#include "protocol/change_list.h"
#include "protocol/list_search.h"
#include "protocol/mail.h"
#include "requests/social/mail_requests.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/social/mail_boxes.h"
#include "ui/framework/widget_manager.h"

namespace Jobs {
// The member pointer selects the box and fetch is the matching request, so the two must be passed
// as a pair.
template<class Box, class Content>
static void ApplyMailBox(Ref<Box> MyAvatarData::* which, Ref<Content> content, Ref<NetMessageContext> (*fetch)()) {
    if (!DataManager::Instance().IsInMyTown()) return;
    auto box = (*DataManager::Instance().MyAvatar).*which;
    if (content) box->Set(content);
    // The pending timer is cancelled before another is set. Otherwise, two calls before the expiry
    // would lead to two fetches. This happens for null content too, where the box keeps its old
    // expiry time.
    if (box->nextFetch) box->nextFetch->Dispose();
    // Only refetches a box that has an expiry time. Any other box would be fetched again and again.
    if (const DateTime due = box->WillExpireAt; due != DateTime())
        box->nextFetch = TimerManager::Instance().LazyRunAt(due, Action<>(fetch));
    MainHUDWidget::SetDirtyNewIcon();
}

Routine ApplyMail(Ref<Orvo::AvatarMail> avatarMail) {
    ApplyMailBox(&MyAvatarData::MailBox, avatarMail, NetworkHelper::SendMail);
    co_return;
}

Routine ApplySocialMail(Ref<Orvo::AvatarSocialMail> avatarSocialMail) {
    ApplyMailBox(&MyAvatarData::SocialMailBox, avatarSocialMail, NetworkHelper::SendSocialMail);
    co_return;
}

// Removes duplicates as well: with mails numbered 7, 9, 7 and 7 to be removed, the inner loop runs
// twice and leaves 9. A null list of numbers counts as empty.
template<class Mail> static void RemoveMails(List<Ref<Mail>> mails, int32_t Mail::* number, List<int32_t> removed) {
    for (int32_t no : OrEmpty(removed))
        while (FindBy(mails, number, no)) RemoveFirstBy(mails, number, no);
}

void ApplyMailChange(List<Ref<Orvo::MailChangeBase>> changes) {
    auto box = DataManager::Instance().MyAvatar->MailBox;
    for (auto& change : changes) {
        if (auto add = change->MailChangeAdd; add && add->NewMail)
            box->Items.push_back(add->NewMail);
        else if (auto remove = change->MailChangeRemove)
            RemoveMails(box->Items, &Orvo::Mail::MailNo, remove->RemovedMailNoList);
    }
    box->UpdatedAt.SetAndNotify(LocalClock::Now());
    MainHUDWidget::SetDirtyNewIcon();
}

void ApplySocialMailChange(List<Ref<Orvo::SocialMailChangeBase>> changes) {
    auto box = DataManager::Instance().MyAvatar->SocialMailBox;
    // Additions aren't handled here, unlike in ApplyMailChange.
    for (auto& remove : ChangesOfKind(changes, &Orvo::SocialMailChangeBase::SocialMailChangeRemove))
        RemoveMails(box->Items, &Orvo::SocialMail::SocialMailNo, remove->RemovedSocialMailNoList);
    box->UpdatedAt.SetAndNotify(LocalClock::Now());
    MainHUDWidget::SetDirtyNewIcon();
}

void AcquireMail(Vec2 fxStartAt, List<Ref<Orvo::MailChangeBase>> changes) {
    // The mailbox is updated before the check below, so the mails are kept even when there is no
    // screen for the effect.
    ApplyMailChange(changes);
    if (!WidgetManager::Instance().IsReady()) return; // between two scenes
    for (auto& add : ChangesOfKind(changes, &Orvo::MailChangeBase::MailChangeAdd))
        if (add->NewMail) Magnet::Spawn<MagnetMailBox>(fxStartAt);
}
}
