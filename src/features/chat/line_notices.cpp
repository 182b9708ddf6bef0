/*
 * Fills and places the one-line notices. Each setter turns its data into a text and passes it to
 * ShowLine, which also starts the time until the notice hides. While a notice is shown,
 * OnUpdateState keeps it clear of the open chat, and the one about roses also gives way to
 * megaphone lines.
 */
#include "features/chat/line_notices.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "features/chat/chat_widget.h"
#include "protocol/gacha.h"
#include "state/data_manager.h"
#include "ui/framework/gui_util.h"
#include "ui/framework/items/t_item.h"
#include "ui/framework/pictures/head_pictures.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/screens/avatar_info.h"

COMPONENT(LineNotice, PopupBaseTooltip)
COMPONENT(LineNotiChatWidget, LineNotice)
COMPONENT(LineSpecialNotiChatWidget, LineNotice, (), (OnClickInfo))
COMPONENT(LineNotiGachaWidget, LineNotice)
COMPONENT(LineNotiPosyWidget, LineNotice)
COMPONENT(LineNotiSpecialtyWidget, LineNotice)

void LineNotice::ShowLine(const std::string& speaker, const std::string& text, float seconds) {
    // The name label is optional in the layout, so it is tested first; the message label is
    // required.
    if (nickName) nickName->text = speaker;
    message->text = text;
    HideAfter(seconds);
}

void LineNotice::OnUpdateState() { // moves the notice left if the open chat would cover its end
    constexpr float gap = 10;
    auto chat = WidgetManager::Instance().Get<ChatWidget>();
    float room = chat && chat->IsExpanded() ? GUIUtil::GetBoundsOnScreen(chat->object).min.x - gap
                                            : GUIUtil::GetUIScreenHalfWidth();
    // `room` is the space to the right of the screen's centre. With a background 400 wide and room
    // for 300, the result is min(0, 100) = 0, and the notice stays centred. If the open chat
    // leaves only 100, it moves to -100.
    viewTransform->position.x = std::min(0.f, room - background->size.x / 2);
}

void LineSpecialNotiChatWidget::SetChatInfo(
    int64_t userID, std::string userName, std::string msg, Ref<Orvo::AvatarHead> head) {
    speakerID = userID;
    EngineUtil::SetHead(picture, userID, head);
    ShowLine(userName + " :", msg);
}

void LineSpecialNotiChatWidget::OnClickInfo() {
    auto& ui = UIManager::Instance();
    // An ID of 0 means that no speaker has been set.
    if (ui.GetCurrentState() == UIState::Normal && speakerID != 0 && !IsMe(speakerID))
        Screens::ShowAvatarInfo(speakerID);
}

// Compares names instead of numbers, so the two enums may number their values differently. A type
// without a match gives None, and SetGachaInfo then leaves the item's name empty.
static TItemType KindOf(Blueprint::GachaItemType type) { // returns the value with the same name
    for (TItemType kind : {TItemType::Coin, TItemType::Crystal, TItemType::Heart, TItemType::Stuff,
             TItemType::Equipment, TItemType::Furniture, TItemType::Ticket, TItemType::Artifact})
        if (Name(kind) == Name(type)) return kind;
    return TItemType::None;
}

void LineNotiGachaWidget::SetGachaInfo(
    std::string userName, Blueprint::GachaItemType itemType, int32_t itemRef, int16_t /*grade*/) {
    TItemType kind = KindOf(itemType);
    std::string item = kind == TItemType::None ? "" : TItem{kind, itemRef, 1}.Name();
    ShowLine("", StringUtil::GetUIString("Line_Noti_Item_Msg", userName, item));
}

// A gift of 100 roses or more stays for 15 seconds, one of 99 for 5.
void LineNotiPosyWidget::SetPosyInfo(
    std::string senderNickName, std::string receiverNickName, int32_t itemRef, int32_t roses) {
    constexpr int32_t bigGift = 100;
    count = roses;
    std::string flowers = TItem{TItemType::Ticket, itemRef, roses}.Name();
    ShowLine("",
        StringUtil::GetUIString("Line_Noti_Posy_Msg", senderNickName, receiverNickName, flowers, std::to_string(roses)),
        roses >= bigGift ? 15 : 5);
}

void LineNotiPosyWidget::OnUpdateState() {
    LineNotice::OnUpdateState();
    auto& widgets = WidgetManager::Instance();
    bool isCovered = widgets.IsActive(LineNotiChatWidget::Id) || widgets.IsActive(LineSpecialNotiChatWidget::Id);
    // Changes only the alpha, so the notice stays active and this method can show it again once
    // the megaphone's line is gone.
    panel->alpha = isCovered ? 0 : 1;
}
