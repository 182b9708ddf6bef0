// The lines that run across the top of the screen. The UIManager decides which shows. TODO their views and templates
#pragma once
#include "foundation/log/not_built.h"
#include "protocol/names.h"
#include "ui/framework/widget_base.h"

class LineNotiChatWidget final : public WidgetBase {
public:
    static constexpr char Id[] = "Line Noti Chat Widget";
    void SetChatInfo(std::string nickName, std::string message) { NotBuilt("megaphone " + nickName + ": " + message); }
};

class LineSpecialNotiChatWidget final : public WidgetBase {
public:
    static constexpr char Id[] = "Line Special Noti Chat Widget";
    void SetChatInfo(int64_t /*userID*/, std::string nickName, std::string message, Ref<Orvo::AvatarHead>) {
        NotBuilt("special megaphone " + nickName + ": " + message);
    }
};

class LineNotiPosyWidget final : public WidgetBase {
public:
    static constexpr char Id[] = "Line Noti Posy Widget";
    int32_t Count() const { return count; }
    void SetPosyInfo(std::string sender, std::string receiver, int32_t /*ticketRef*/, int32_t roses) {
        count = roses;
        NotBuilt("roses " + sender + " to " + receiver);
    }

private:
    int32_t count = 0;
};

class LineNotiGachaWidget final : public WidgetBase {
public:
    static constexpr char Id[] = "Line Noti Gacha Widget";
    void SetGachaInfo(std::string nickname, Blueprint::GachaItemType, int32_t /*itemRef*/, int16_t /*grade*/) {
        NotBuilt("lucky draw " + nickname);
    }
};

class LineNotiSpecialtyWidget final : public WidgetBase {
public:
    static constexpr char Id[] = "Line Noti Specialty Widget";
};

inline constexpr const char* AllLineNotices[] = {LineNotiChatWidget::Id, LineNotiGachaWidget::Id,
    LineSpecialNotiChatWidget::Id, LineNotiPosyWidget::Id, LineNotiSpecialtyWidget::Id};
