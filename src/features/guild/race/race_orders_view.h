#pragma once
#include "features/guild/guild_panel.h"
#include "features/guild/race/race_side_view.h"
#include "ui/framework/lists/scroll_grid.h"
#include "ui/framework/pictures/portrait_view.h"

// The orders of the guild, the members who work on them, and what the player has done so far. The player can select a
// box or a task. A box has an available order, or waits for the next one. A task is an order that a member has taken.
class RaceOrdersView final : public GuildPanel {
public:
    void SelectBox(int16_t no);
    void SelectTask(int32_t no);
    void SelectOwnTask(); // selects the player's current task; if there is none, a selected box stays selected
    Ptr<SceneObject> FirstTask() const;

    void OnEnable() override;
    void Update() override;

protected:
    void Refresh() override;

private:
    void ShowBoxes();
    void ShowTasks();
    void ShowOwnTasks();
    void CollectRewardIfFulfilled();
    Routine CollectTaskReward(int32_t taskNo);

    int16_t boxNo = 0; // 0: none
    int32_t taskNo = 0;
    // The last task whose reward was requested. If the server refuses, the request isn't repeated.
    int32_t collectedTaskNo = 0;
    int64_t shownSecond = 0;
    Child<ScrollGrid> boxes{"Boxes"}, tasks{"Tasks"}, log{"Log"};
    Child<RaceSideView> side{"Side"};
};

// A slot on the board: its order, or the pause until the next one.
class RaceBoxSlot final : public Component {
public:
    void Show(Ref<Orvo::GuildRaceOrderBox> shownBox, bool isSelected); // null: an empty slot
    void OnClickOrder();

private:
    Ref<Orvo::GuildRaceOrderBox> box;
    Child<SceneObject> selected{"Selected"}, ready{"Ready"}, waiting{"Waiting"};
    Child<TextureView> icon{"Ready/Icon"};
    Child<TextLabel> point{"Ready/Point/Label"}, level{"Ready/Level"};
};

class RaceTaskSlot final : public Component {
public:
    void Show(Ref<Orvo::GuildRaceOrderTask> shownTask, bool isSelected);
    void OnClickTask();

private:
    int32_t taskNo = 0;
    Child<SceneObject> selected{"Selected"};
    Child<TextureView> icon{"Icon"};
    Child<PortraitView> portrait{"User"};
    Child<TextLabel> userName{"Name"}, point{"Point/Label"};
};
