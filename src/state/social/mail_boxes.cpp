/*
 * Fills the mailboxes from a server response and sets the time of the next fetch. Without a
 * response, the mailbox becomes empty.
 */
#include "state/social/mail_boxes.h"
#include "core/game/server_clock.h"
#include "protocol/mail.h"

// Replaces the mails, but keeps the list object.
template<class Mails> static void ReplaceAll(Mails& items, Mails mails) {
    items.clear();
    if (mails)
        for (auto& mail : mails) items.push_back(mail);
}

// Stands in for WillUpdateAt when there is no response to take it from.
static DateTime InTenMinutes() { return ServerClock->Now() + Minutes(10); }

void MailBoxData::Set(Ref<Orvo::AvatarMail> mail) {
    ReplaceAll(Items, mail ? mail->MailList : nullptr);
    WillExpireAt = mail ? mail->WillUpdateAt : InTenMinutes();
}

void SocialMailBoxData::Set(Ref<Orvo::AvatarSocialMail> mail) {
    ReplaceAll(Items, mail ? mail->SocialMailList : nullptr);
    WillExpireAt = mail ? mail->WillUpdateAt : InTenMinutes();
}
