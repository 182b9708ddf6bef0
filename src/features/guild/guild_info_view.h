#pragma once
#include "engine/ui/grid_layout.h"
#include "features/guild/guild_facts_view.h"
#include "features/guild/guild_panel.h"

// The player's own guild, with what his grade allows him to do. It stands in "Guild Widget" and in "MyGuildInfo Widget".
class GuildInfoView final : public GuildPanel {
public:
    void OnClickMemberManage();
    void OnClickEdit();
    void OnClickJoinCancel();
    void OnClickLeave(); // who is alone dissolves it
    void OnDisable() override;

protected:
    void Refresh() override;

private:
    void UpdatePermission();

    Child<GuildFactsView> facts{"Facts"};
    Child<GridLayout> buttons{"Buttons"};
    Child<SceneObject> memberButton{"Buttons/Requests"}, newRequest{"Buttons/Requests/New"}, editButton{"Buttons/Edit"},
        leaveButton{"Buttons/Leave"}, joinCancelButton{"Buttons/Cancel"};
};
