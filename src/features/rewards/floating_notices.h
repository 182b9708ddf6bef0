// Short notices about other players. Each kind has a single widget, which starts again with every new notice.
#pragma once
#include "engine/ui/element.h"
#include "ui/framework/widget_base.h"

class FloatingNotice : public WidgetBase {
protected:
    void Play(const std::string& stringID, const std::string& userName);

private:
    Child<TextLabel> messageLabel{"Child/Message"};
    Child<SpriteView> background{"Child/BG"};
};

class FloatingFollower final : public FloatingNotice {
public:
    static constexpr char Id[] = "Floating Follower";
    void PlayWithMsg(std::string userName) { Play("Alert_Follower_Added", userName); }
};

class FloatingVisitor final : public FloatingNotice {
public:
    static constexpr char Id[] = "Floating Visitor";
    void PlayWithMsg(std::string userName, int64_t avatarId, bool isLeave);
};
