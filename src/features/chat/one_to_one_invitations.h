// The two sides of an invitation to a private chat.
#pragma once
#include "engine/object/date_time.h"
#include "engine/ui/element.h"
#include "ui/framework/popups/popup_base_tooltip.h"

// Shown to the player who sent the invitation, until the other player responds or time runs out.
class OneToOneWaitWidget final : public PopupBaseTooltip {
public:
    static constexpr char Id[] = "OneToOneWait Widget";
    void SetProposeResult(bool isBlock, DateTime expireAt); // isBlock: the other player doesn't accept private chats
    void OnNavigateBack() override {}                       // does nothing: the player can't cancel an invitation

protected:
    void OnUpdateView() override;
    void OnUpdateState() override;

private:
    bool isBlocked = false;
    DateTime expireAt;
    Child<SceneObject> close{"Child/Close"}, timer{"Child/Timer"};
    Child<TextLabel> info{"Child/Info"}, time{"Child/Timer/Text"};
};

// Shown to the invited player, who can accept or decline during normal play until time runs out.
class OneToOneNotiWidget final : public PopupBaseTooltip {
public:
    static constexpr char Id[] = "OneToOneNoti Widget";
    void SetSenderInfo(std::string nickName, DateTime expireAt, int64_t senderId); // replaces an earlier invitation
    void OnClickAccept();
    void OnClickDeny();

protected:
    void OnUpdateView() override;
    void OnUpdateState() override;

private:
    std::string nickName;
    DateTime expireAt;
    int64_t senderId = 0;
    Child<TextLabel> info{"Child/Info"};
    Child<SceneObject> accept{"Child/Accept"}, deny{"Child/Deny"};
};
