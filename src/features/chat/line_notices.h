// One-line notices at the top of the screen. news_lines.cpp decides which one is visible. There is only one notice of
// each kind: a new one replaces the old one and stays for the full time.
#pragma once
#include "engine/ui/element.h"
#include "engine/ui/layer_panel.h"
#include "protocol/names.h"
#include "ui/framework/popups/popup_base_tooltip.h"

class LineNotice : public PopupBaseTooltip {
protected:
    void ShowLine(const std::string& speaker, const std::string& text, float seconds = 5);
    void OnUpdateState() override;

private:
    Child<SpriteView> background{"Child/BG"};
    Child<TextLabel> nickName{"Child/NickName", optional}, message{"Child/Msg"};
};

class LineNotiChatWidget final : public LineNotice {
public:
    static constexpr char Id[] = "Line Noti Chat Widget";
    void SetChatInfo(std::string userName, std::string msg) { ShowLine(userName + " :", msg); }
};

class LineSpecialNotiChatWidget final : public LineNotice {
public:
    static constexpr char Id[] = "Line Special Noti Chat Widget";
    void SetChatInfo(int64_t userID, std::string userName, std::string msg, Ref<Orvo::AvatarHead> head);
    void OnClickInfo();

private:
    int64_t speakerID = 0;
    Child<TextureView> picture{"Child/AvatarPic"};
};

class LineNotiGachaWidget final : public LineNotice {
public:
    static constexpr char Id[] = "Line Noti Gacha Widget";
    void SetGachaInfo(std::string userName, Blueprint::GachaItemType itemType, int32_t itemRef, int16_t grade);
};

// Announces that one player has given roses to another. Invisible while a megaphone's line is shown.
class LineNotiPosyWidget final : public LineNotice {
public:
    static constexpr char Id[] = "Line Noti Posy Widget";
    int32_t Count() const { return count; }
    void SetPosyInfo(std::string senderNickName, std::string receiverNickName, int32_t itemRef, int32_t roses);

protected:
    void OnUpdateState() override;

private:
    int32_t count = 0;
    Child<LayerPanel> panel{"Child"};
};

class LineNotiSpecialtyWidget final : public LineNotice {
public:
    static constexpr char Id[] = "Line Noti Specialty Widget";
};

inline constexpr const char* AllLineNotices[] = {LineNotiChatWidget::Id, LineNotiGachaWidget::Id,
    LineSpecialNotiChatWidget::Id, LineNotiPosyWidget::Id, LineNotiSpecialtyWidget::Id};
