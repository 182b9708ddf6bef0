/*
 * Declares a mailbox row that shows one notice, system mail or friend's mail at a time. New data
 * comes in through UpdateData, Update runs the countdown, and the click handlers act on whatever
 * itemData holds at that moment. Since rows are reused, anything that depends on the mail must be
 * set again for new data.
 */
#pragma once
#include "engine/ui/element.h"
#include "features/mail/mail_slot_data.h"
#include "ui/framework/buttons/t_button_enabler.h"
#include "ui/framework/items/t_item_view.h"
#include "ui/framework/pictures/portrait_view.h"

class LockableBase;

// A row in the mailbox.
class MailBoxSlot : public UIReuseScrollViewCell {
public:
    void UpdateData(Ref<IReuseCellData> cellData) override;
    void Update() override;
    void OnClickGetItem();
    void OnClickNoticeMail();
    void OnClickFollower();

private:
    void UpdateMailView();
    void ShowNotice(const Orvo::NoticeMail& notice);
    void ShowMail(const Orvo::Mail& mail);
    void ShowSocialMail(const Orvo::SocialMail& mail);
    void ShowSender(int64_t sender, Ref<Orvo::AvatarHead> head); // 0: no sender
    void ShowRewards(bool hasIcon);
    void UpdateButtons(bool showsWholeText);
    void MailBoxTimeOut();
    void ReadMail();
    Ref<LockableBase> Box() const; // the mailbox that this mail is in; don't call this for notices

    // Null until the first UpdateData. MailBoxTimeOut clears the mail inside it, so check both.
    Ref<MailSlotData> itemData;
    MailRewards rewards;
    int64_t senderID = 0; // 0: no sender
    // The whole seconds that timeText shows; -1 makes the next Update write it again.
    int64_t secondsShown = -1;

    Child<SceneObject> noticeView{"NoticeView"}, isNew{"NoticeView/New"};
    Child<TextLabel> noticeTitle{"NoticeView/Title"}, noticeText{"NoticeView/Text"};
    Child<SceneObject> mailView{"MailView"};
    Child<TextLabel> title{"MailView/Text"}, timeText{"Time"};
    Child<SceneObject> noIcon{"MailView/IconE"};
    Child<PortraitView> portrait{"MailView/Follower"};
    Child<SpriteView> icon{"MailView/Icon"};
    Child<TItemView> item{"MailView/Item"};
    Child<SceneObject> view{"MailView/View"}, collect{"MailView/Collect"}, ok{"MailView/OK"};
    Child<TButtonEnabler> collectEnabler{"MailView/Collect"};
};
