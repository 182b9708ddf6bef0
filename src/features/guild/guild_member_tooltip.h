#pragma once
#include "engine/ui/grid_layout.h"
#include "protocol/names.h"
#include "ui/framework/buttons/t_button_enabler.h"

class SpriteView;

// What the player can do with a guild member: visit them and, if their own grade is high enough, kick them out or
// change their grade.
class GuildMemberTooltip final : public Component {
public:
    void Show(Ref<Orvo::GuildMember> shownMember, bool isManaged);
    void Hide() { SetActive(false); }

    void OnClickVisit();
    void OnClickKick();
    void OnClickGrade();

private:
    Ref<Orvo::GuildMember> member;
    Child<TButtonEnabler> visit{"Buttons/Visit"};
    Child<SceneObject> leave{"Buttons/Leave"}, grade{"Buttons/Grade"};
    Child<GridLayout> buttons{"Buttons"};
    Child<SpriteView> background{"BG"};
};
