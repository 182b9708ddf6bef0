#pragma once
#include "engine/ui/element.h"
#include "protocol/names.h"
#include "ui/framework/pictures/portrait_view.h"

// A member in a guild's list. A tap on the portrait opens their profile. A tap elsewhere on the slot shows what the
// player can do with them.
class GuildMemberSlot final : public Component {
public:
    Ref<Orvo::GuildMember> member;
    void Show(Ref<Orvo::GuildMember> newMember);

    void OnClickInfo();
    void OnClickSlot();

private:
    bool IsLocalPlayer() const;

    Child<SceneObject> myBackground{"MeBG"}, background{"BG"};
    Child<PortraitView> portrait{"User"};
    Child<TextLabel> userName{"Name"}, userGrade{"Grade"}, lastLogin{"LastLogin"};
};
