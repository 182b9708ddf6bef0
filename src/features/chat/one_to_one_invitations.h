// The two sides of an invitation to a private chat.
#pragma once
#include "engine/object/date_time.h"
#include "engine/ui/element.h"
#include "ui/framework/popups/popup_base_tooltip.h"

// Who has invited waits until the other answers, or the time is over.
class OneToOneWaitWidget final : public PopupBaseTooltip {
public:
    static constexpr char Id[] = "OneToOneWait Widget";
    void SetProposeResult(bool isBlock, DateTime expireAt); // block: the other takes no private chats
    void OnNavigateBack() override {}                       // the invitation stands

protected:
    void OnUpdateView() override;
    void OnUpdateState() override;

private:
    bool isBlocked = false;
    DateTime expireAt;
    Child<SceneObject> close{"Child/Close"}, timer{"Child/Timer"};
    Child<TextLabel> info{"Child/Info"}, time{"Child/Timer/Text"};
};

// Who is invited accepts or denies beside normal play, until the time is over.
class OneToOneNotiWidget final : public PopupBaseTooltip {
public:
    static constexpr char Id[] = "OneToOneNoti Widget";
    void SetSenderInfo(std::string nickName, DateTime expireAt, int64_t senderId); // in place of an earlier one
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
