#pragma once
#include "features/guild/guild_panel.h"
#include "features/guild/race/race_side_view.h"
#include "ui/framework/lists/scroll_grid.h"
#include "ui/framework/pictures/portrait_view.h"

// The orders of the guild, who works on which, and what the player himself has done. One of them is chosen: a box with an
// order that is free, or a task that somebody has made of one.
class RaceOrdersView final : public GuildPanel {
public:
    void SelectBox(int16_t no);
    void SelectTask(int32_t no);
    void SelectMine(); // the task that the player works on; without one, a chosen box stays so
    Ptr<SceneObject> FirstTask() const;

    void OnEnable() override;
    void Update() override;

protected:
    void Refresh() override;

private:
    void ShowBoxes();
    void ShowTasks();
    void ShowLog();
    void ClaimWhenFulfilled();
    Routine Claim(int32_t taskNo);

    int16_t boxNo = 0; // 0: none
    int32_t taskNo = 0;
    int32_t claimedTaskNo = 0; // asked for once: a refusal is not repeated for ever
    int64_t shownSecond = 0;
    Child<ScrollGrid> boxes{"Boxes"}, tasks{"Tasks"}, log{"Log"};
    Child<RaceSideView> side{"Side"};
};

// A place on the board: its order, or the pause until the next one comes.
class RaceBoxSlot final : public Component {
public:
    void Show(Ref<Orvo::GuildRaceOrderBox> shownBox, bool isSelected); // null: an empty place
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
