#pragma once
#include "engine/ui/element.h"
#include "features/mail/mail_slot_data.h"

struct AssetArgs;

// A row of the mail box.
class MailBoxSlot : public UIReuseScrollViewCell {
public:
    void UpdateData(Ref<IReuseCellData> cellData) override;
    void Update() override;
    void OnClickGetItem();
    void OnClickNoticeMail();
    void OnClickFollower();

private:
    void UpdateMailView();
    void ShowSender(Ref<Orvo::AvatarHead> head);
    void ShowRewards();
    void ShowReward(const std::string& picture, const std::string& count);
    void ShowFirst(const MailRewards::Items& items, const std::string& picture, const char* kind);
    void MailBoxTimeOut();
    void ReadMail();
    Ref<AssetArgs> PlayRewardEffect();

    Ref<MailSlotData> itemData;
    MailRewards rewards;
    int64_t senderID = 0; // 0: none
    int64_t secondsShown = -1;

    Child<SceneObject> noticeView{"NoticeView"}, isNew{"NoticeView/New"};
    Child<TextLabel> noticeTitle{"NoticeView/Title"}, noticeText{"NoticeView/Text"};
    Child<SceneObject> mailView{"MailView"};
    Child<TextLabel> title{"MailView/Text"}, timeText{"Time"};
    Child<SceneObject> follower{"MailView/Follower"}, noIcon{"MailView/IconE"};
    Child<TextureView> portrait{"MailView/Follower/Texture"}, kind{"MailView/Texture"}, item{"MailView/Item"};
    Child<SpriteView> icon{"MailView/Icon"}, grade{"MailView/Item/Grade"};
    Child<TextLabel> itemCount{"MailView/Item/Count"};
    Child<SceneObject> view{"MailView/View"}, collect{"MailView/Collect"}, ok{"MailView/OK"};
};
