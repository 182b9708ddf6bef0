// MainHUDRSideMenu, the right side of the HUD.
#pragma once
#include "engine/object/component.h"
#include "engine/object/date_time.h"

// The HUD's chat button. Its badge names one channel with unread messages: the town's, otherwise the guild's, otherwise
// the global one.
class MainHUDRSideMenu final : public Component {
public:
    enum class Channel { None, Town, Guild, Global };

    void Show();
    void Hide() { chat->SetActive(false); }
    void UpdateLastChatTime(); // marks all messages as read
    void UpdateNewChatIcon();
    void HideNewChatIcon() { Mark(Channel::None); }
    Channel MarkedChannel() const { return marked; }
    Ptr<SceneObject> GetChattingTarget() const { return chat; }

    void Awake() override;

private:
    Channel FirstUnreadChannel() const;
    void Mark(Channel channel);

    Child<SceneObject> chat{"RSafe/H/Chat"}, dot{"RSafe/H/Chat/Dot"};
    Child<SceneObject> newTown{"RSafe/H/Chat/NewT"}, newGuild{"RSafe/H/Chat/NewF"}, newGlobal{"RSafe/H/Chat/NewG"};
    DateTime lastChatAt;
    Channel marked = Channel::None;
};
