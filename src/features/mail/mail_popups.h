// The popups that open from the mailbox: for mail with text, for mail with several rewards, and for notices.
#pragma once
#include "engine/ui/element.h"
#include "features/mail/mail_rewards.h"
#include "protocol/names.h"
#include "ui/framework/items/t_item_grid.h"
#include "ui/framework/popups/popup_base_type1.h"

// Base of the popups that show and collect the rewards of the opened mail.
class MailRewardPopup : public PopupBaseType1 {
public:
    void OnClickCollect();

protected:
    void OnSetupView() override { UseBackscreen(); }
    void OnUpdateView() override;
    Ref<Orvo::Mail> mailData; // either this or `socialMailData` is set
    Ref<Orvo::SocialMail> socialMailData;
    MailRewards rewards;

private:
    Child<TItemGrid> itemGrid{"Child/Grid"};
};

// Shows mail with text.
class MailBoxMessageWidget : public MailRewardPopup {
public:
    static constexpr char Id[] = "MailBox Message Widget";
    void SetMailData(Ref<Orvo::Mail> mail);

protected:
    void OnUpdateView() override;

private:
    Child<TextLabel> message{"Child/Msg/Panel/Label"};
};

// Shows the rewards of mail that has more than one.
class MailBoxMultiWidget : public MailRewardPopup {
public:
    static constexpr char Id[] = "MailBox Multi Widget";
    void SetMailData(Ref<Orvo::Mail> mail);
    void SetSocialMailData(Ref<Orvo::SocialMail> mail);
};

class MailBoxNoticeWidget : public PopupBaseType1 {
public:
    static constexpr char Id[] = "MailBox Notice Widget";
    Ref<Orvo::NoticeMail> noticeMailData;
    void SetMailData(Ref<Orvo::NoticeMail> notice) { noticeMailData = notice; }

protected:
    void OnSetupView() override { UseBackscreen(); }
    void OnUpdateView() override;

private:
    Child<TextLabel> title{"Child/Msg/Title"}, message{"Child/Msg/Panel/Label"};
};
