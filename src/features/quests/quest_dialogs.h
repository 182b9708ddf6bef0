// The pages of the dialog window on which an NPC speaks of a quest.
#pragma once
#include "engine/ui/element.h"
#include "state/quests/quest_data.h"
#include "ui/framework/items/t_item_grid.h"
#include "ui/framework/items/t_item_view.h"

class DialogWidget;
struct Identity;

// What the pages share. They stand beside the DialogWidget, switched off except the one that was last given a quest.
//   QuestPage::TalkTo(npc)->Get<QuestDialog>()->SetQuestData(quest);
class QuestPage : public Component {
public:
    static Ptr<DialogWidget> TalkTo(Ptr<Identity> npc);
    // The player gets up and takes the call; `fill` is given the window then. Nothing happens when he can't get up now.
    static void AnswerPhone(int32_t npcRefID, Action<Ptr<DialogWidget>> fill);
    static Ptr<QuestPage> Current(Ptr<SceneObject> window); // null: it shows none

    virtual void OnClickQuest() = 0; // the button below the last words, or the one that hands goods over
    virtual void OnTouchForOneButton();

protected:
    void Open(Ptr<SceneObject> offerView); // it follows the last words in place of the button; null: none does
    void Say(QuestTalkState talkState, std::string words, TItem wantedGoods);
    void EndWith(std::string lastWords); // at once when there are none
    int32_t TalkerRef() const;

private:
    void UpdateQuestButton(QuestTalkState talkState, TItem wantedGoods);

    Child<SceneObject> questButtons{"Child/QuestButtons"};
    Child<SceneObject> questButton{"Child/QuestButtons/0_Quest"}, supplyButton{"Child/QuestButtons/0_Supply"};
    Child<TextLabel> questText{"Child/QuestButtons/0_Quest/Label"}, supplyCount{"Child/QuestButtons/0_Supply/Count"};
    Child<TextureView> supplyIcon{"Child/QuestButtons/0_Supply/Icon"};
};

// Of a main, side or event quest. The offer of one that begins with goods to bring ends with those and its rewards.
class QuestDialog final : public QuestPage {
public:
    void SetQuestData(Ref<QuestData> data);
    bool HasCustomView() const;
    void OnClickQuest() override;
    void OnTouchForOneButton() override;

private:
    Ref<QuestData> questData; // null once the goods have been handed over

    Child<SceneObject> questView{"Child/Views/Quest"};
    Child<TItemView> goodsIcon{"Child/Views/Quest/Content/Icon"};
    Child<TextLabel> goodsLabel{"Child/Views/Quest/Content/Label"};
    Child<TItemGrid> rewards{"Child/Views/Quest/Reward/Grid"};
};

// Of the term quest. Its offer ends with its final reward and the time that it allows.
class TermQuestDialog final : public QuestPage {
public:
    void SetTermQuest(Ref<TermQuestData> order);
    bool HasCustomView() const;
    void OnClickQuest() override;
    void OnClickAccept();

private:
    void SetTermQuestView();
    bool TellWhenExpired() const; // while the player was reading; the talk ends then

    Ref<TermQuestData> termQuestData; // null once the goods have been handed over

    Child<SceneObject> termQuestView{"Child/Views/TermQuest"};
    Child<TItemView> reward{"Child/Views/TermQuest/Reward"};
    Child<TextLabel> playTime{"Child/Views/TermQuest/Content/Time"};
};
