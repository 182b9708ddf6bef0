/*
 * Replaces a mail box's contents with the mails of a protocol record. Both setters use Fill, which
 * starts a new list each time. A null record therefore leaves an empty box that expires in ten
 * minutes.
 */
#include "state/mail_boxes.h"
#include "net/network_manager.h"
#include "protocol/mail.h"

template<class Box, class Mails> static void Fill(Box& box, const Mails& mails, const DateTime* willUpdateAt) {
    box.Items = New<Mails>();
    if (mails)
        for (auto& mail : mails) box.Items.push_back(mail);
    box.WillExpireAt = willUpdateAt ? *willUpdateAt : NetworkManager::Instance().Now() + Minutes(10);
}

void MailBoxData::Set(Ref<Orvo::AvatarMail> m) {
    Fill(*this, m ? m->MailList : nullptr, m ? &m->WillUpdateAt : nullptr);
}

void SocialMailBoxData::Set(Ref<Orvo::AvatarSocialMail> m) {
    Fill(*this, m ? m->SocialMailList : nullptr, m ? &m->WillUpdateAt : nullptr);
}
