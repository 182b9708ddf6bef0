// The pages of the dialog window on which an NPC speaks about a quest.
#pragma once
#include "engine/ui/element.h"
#include "state/quests/quest_data.h"
#include "ui/framework/items/t_item_grid.h"
#include "ui/framework/items/t_item_view.h"

class DialogWidget;
struct Identity;

// Base of the dialog window's pages about quests. All of them are on the same object as the DialogWidget, but only the
// one that was last given a quest is enabled.
//   QuestPage::TalkTo(npc)->Get<QuestDialog>()->SetQuestData(quest);
class QuestPage : public Component {
public:
    static Ptr<DialogWidget> TalkTo(Ptr<Identity> npc);
    // Makes the player's character get up and answer the phone, and then calls `fill` with the dialog window. Does
    // nothing if the character can't get up now.
    static void AnswerPhone(int32_t npcRefID, Action<Ptr<DialogWidget>> fill);
    static Ptr<QuestPage> Current(Ptr<SceneObject> window); // the page that was last given a quest; null: none

    virtual void OnClickQuest() = 0; // called by the button that follows the NPC's last words
    virtual void OnTouchForOneButton();

protected:
    void Open(Ptr<SceneObject> offerView); // `offerView` replaces the button after the last words; may be null
    void Say(QuestTalkState talkState, std::string words, TItem wantedGoods);
    void EndWith(std::string lastWords); // if lastWords is empty, closes the dialog
    int32_t TalkerRef() const;

private:
    void UpdateQuestButton(QuestTalkState talkState, TItem wantedGoods);

    Child<SceneObject> questButtons{"Child/QuestButtons"};
    Child<SceneObject> questButton{"Child/QuestButtons/0_Quest"}, supplyButton{"Child/QuestButtons/0_Supply"};
    Child<TextLabel> questText{"Child/QuestButtons/0_Quest/Label"}, supplyCount{"Child/QuestButtons/0_Supply/Count"};
    Child<TextureView> supplyIcon{"Child/QuestButtons/0_Supply/Icon"};
};

// The page for a main, side or event quest. If an offered quest begins with goods to bring, the page shows these goods
// and the rewards after the NPC's last words.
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

// The page for the term quest. When it is offered, the final reward and the time limit follow the NPC's last words.
class TermQuestDialog final : public QuestPage {
public:
    void SetTermQuest(Ref<TermQuestData> order);
    bool HasCustomView() const;
    void OnClickQuest() override;
    void OnClickAccept();

private:
    void SetTermQuestView();
    bool EndIfExpired() const; // ends the dialog with a message if the time ran out while the player was reading

    Ref<TermQuestData> termQuestData; // null once the goods have been handed over

    Child<SceneObject> termQuestView{"Child/Views/TermQuest"};
    Child<TItemView> reward{"Child/Views/TermQuest/Reward"};
    Child<TextLabel> playTime{"Child/Views/TermQuest/Content/Time"};
};
