#pragma once
#include "engine/ui/grid_layout.h"
#include "features/guild/guild_facts_view.h"
#include "features/guild/guild_panel.h"

// Shows the player's own guild, with the actions that their grade allows. "Guild Widget" and "MyGuildInfo Widget"
// contain it.
class GuildInfoView final : public GuildPanel {
public:
    void OnClickMemberManage();
    void OnClickEdit();
    void OnClickJoinCancel();
    void OnClickLeave(); // dissolves the guild if the player is its only member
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
