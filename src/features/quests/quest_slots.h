// The slots of the quest panel. A tap on one takes its quest's next step, unless the quest is locked.
#pragma once
#include "engine/ui/element.h"
#include "state/quests/quest_data.h"
#include "ui/framework/labels/t_timer.h"

namespace QuestPanel {
// The face of the NPC on a slot, which pales while a request is under way. One without a row leaves the picture as it is.
void ShowFace(Ptr<TextureView> icon, int32_t npcRefID, bool isLocked);
}

// Of a main, side or event quest: the face of its NPC, and a badge while it is new, has moved on, or is finished.
class QuestSlot final : public Component {
public:
    void UpdateView(Ref<QuestData> data);
    bool Shows(const QuestData& quest) const { return questData.get() == &quest; }
    void OnClickSlot();
    void Update() override;

private:
    void LeadToOffer() const;

    Ref<QuestData> questData;
    bool shownLocked = false;

    Child<TextureView> icon{"Icon"};
    Child<SceneObject> newBadge{"New"}, actionBadge{"Action"}, completeBadge{"Complete"};
};

// Of the quest manager's term quest, which must be there. It also counts down, and shows when the time is over.
class TermQuestSlot final : public Component {
public:
    void UpdateView();
    void OnClickTermQuest();
    void Update() override;

private:
    void LeadToOffer() const;
    void OfferFinalReward() const;

    Ref<TermQuestData> data;
    bool shownLocked = false;

    Child<TextureView> icon{"Icon"};
    Child<SceneObject> newBadge{"New"}, actionBadge{"Action"}, completeBadge{"Complete"}, expiredBadge{"Expired"};
    Child<TTimer> timer{"Timer"};
};
