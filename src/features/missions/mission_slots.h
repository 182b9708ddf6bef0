// The cells in the mission centre's lists.
#pragma once
#include "engine/ui/element.h"
#include "protocol/names.h"
#include "ui/framework/buttons/t_button_enabler.h"
#include "ui/framework/effects/state_marks.h"
#include "ui/framework/items/t_item_grid.h"
#include "ui/framework/items/t_item_view.h"

// A daily mission: its task and its rewards, and either a shortcut to where it is done, the button that collects the
// rewards, or a stamp. Its template is the MissionRow piece in assets/templates.
class MissionDailySlot final : public Component {
public:
    void Update() override;
    void UpdateSlot(Ref<Blueprint::DailyMissionLine> row, Action<> onCollect);
    void OnClickReward() { Call(collect); }
    void OnClickShortCut();

private:
    Child<TextureView> icon{"Icon"};
    Child<TextLabel> title{"Title"}, desc{"Desc"}, progress{"Progress"}, level{"Lock/Label"}, points{"Point/Count"};
    Child<TItemGrid> rewards{"Rewards"};
    Child<TButtonEnabler> collectButton{"Collect"};
    Child<SceneObject> shortCut{"ShortCut"}, checked{"Checked"}, lock{"Lock"}, point{"Point"};
    Ref<Blueprint::DailyMissionLine> missionRef;
    Action<> collect;
};

// The gift for an invitation through the social network. Its template is the InviteGift piece in assets/templates.
class MissionFBSlot final : public Component {
public:
    void UpdateSlot(Ref<Blueprint::FacebookInvitationReward> row, int index); // `index`: which invitation, from 0
    void OnClickSlot();

private:
    Child<TextLabel> title{"Title"};
    Child<TItemView> gift{"Gift"};
    Child<StateMarks> state{"State"};
    Ref<Blueprint::FacebookInvitationReward> invitationRef;
    bool isRewardable = false;
};

// An entry in the money guide: a way to earn something. Its template is the GuideRow piece in assets/templates.
class MissionMoneySlot final : public Component {
public:
    void UpdateSlot(Ref<Blueprint::ContentShortCut> row);
    void OnClickShortCut();

private:
    Child<TextureView> icon{"Icon"};
    Child<TextLabel> title{"Title"}, desc{"Desc"}, level{"Lock/Label"};
    Child<SceneObject> lock{"Lock"};
    Ref<Blueprint::ContentShortCut> contentRef;
};
