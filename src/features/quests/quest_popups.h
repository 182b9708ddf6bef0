// The popups that show what a quest asks for, and its rewards. ui/states/screens/quest_screens.h opens both.
#pragma once
#include "engine/ui/element.h"
#include "state/quests/quest_data.h"
#include "ui/framework/items/t_item_grid.h"
#include "ui/framework/popups/popup_base_tooltip.h"
#include "ui/framework/popups/popup_base_type1.h"

Ref<gfx::Image> FaceOfNpc(int32_t npcRefID);          // null if there is no such row
TItem FinalRewardOf(const Blueprint::TermQuest& row); // the first reward for finishing the whole quest

// The rewards of a quest or an order.
struct QuestRewards {
    static QuestRewards Of(const QuestData& quest);
    static QuestRewards Of(Ref<Blueprint::TermQuest> row); // the rewards for finishing the whole quest
    static QuestRewards Of(Ref<Blueprint::TimeOrder> row);
    static QuestRewards Of(Ref<Blueprint::WillowOrder> row);
    TItems Items() const; // experience, money and fame first, then the items

    std::string Title = {}; // what the rewards are for; may be empty
    int32_t NpcID = 0;      // the NPC who gives the rewards
    int32_t Exp = 0, Coin = 0, Heart = 0, Crystal = 0, Fame = 0;
    QuestData::Rewards Equipment = {}, Furniture = {}, Stuff = {}, Artifact = {}, Ticket = {};
};

// Shows the steps and the rewards of a main, side or event quest. While it is open, only skipping a step updates it.
class QuestInfoWidget final : public PopupBaseTooltip {
public:
    static constexpr char Id[] = "Quest Info Widget";
    Ref<QuestData> data;

    void OnClickDone();
    void OnClickDrop(); // gives up the quest, after asking the player
    void OnClickSkip();

protected:
    void OnUpdateView() override;

private:
    int ShowSteps(); // returns the number of steps
    void FitFrameTo(int steps);

    Child<TextLabel> title{"Child/Title"}, story{"Child/Story"};
    Child<TextureView> face{"Child/Face"};
    Child<Element> shadow{"Child/BackFrame/Shadow"}, frame{"Child/BackFrame/Frame"}, page{"Child/BackFrame/Page"};
    Child<SceneObject> actions{"Child/Actions/Grid"}, foot{"Child/Reward"};
    Child<SceneObject> done{"Child/Reward/Complete"}, drop{"Child/Reward/Drop"};
    Child<TItemGrid> rewards{"Child/Reward/Grid"};
};

// Shows the rewards of a quest or an order. The player collects them by closing the popup.
class QuestRewardWidget : public PopupBaseType1 {
public:
    static constexpr char Id[] = "Quest Reward Widget";
    QuestRewards rewards;
    Action<> closeHandler; // called once the UI is back in its basic state

    void OnClickClose() override;

protected:
    void OnUpdateView() override;

private:
    Child<TextureView> face{"Child/Face"};
    Child<TextLabel> titleLine{"Child/Text1"};
    Child<TItemGrid> grid{"Child/Reward/Grid"};
};
