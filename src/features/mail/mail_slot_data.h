#pragma once
#include "features/mail/mail_rewards.h"
#include "protocol/names.h"
#include "ui/framework/lists/ui_reuse_grid.h"

// One row in the mailbox. Exactly one of the three records is set and becomes null when it expires.
class MailSlotData : public IReuseCellData {
public:
    MailSlotData(Ref<Orvo::NoticeMail> mail, bool isOpend) : NoticeMail(std::move(mail)), IsOpend(isOpend) {}
    explicit MailSlotData(Ref<Orvo::Mail> mail)
        : Mail(std::move(mail)), MultiItemCount(MailRewards::Of(*Mail).Count()) {}
    explicit MailSlotData(Ref<Orvo::SocialMail> mail)
        : SocialMail(std::move(mail)), MultiItemCount(MailRewards::Of(*SocialMail).Count()) {}

    Ref<Orvo::Mail> Mail;
    Ref<Orvo::SocialMail> SocialMail;
    Ref<Orvo::NoticeMail> NoticeMail;
    bool IsOpend = false;   // the notice was opened on this device
    int MultiItemCount = 0; // the number of rewards
};
