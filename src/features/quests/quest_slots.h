// The slots of the quest panel. Tapping a slot continues its quest, unless the quest is locked.
#pragma once
#include "engine/ui/element.h"
#include "state/quests/quest_data.h"
#include "ui/framework/labels/t_timer.h"

namespace QuestPanel {
// Shows the NPC's face on a slot, grey while the quest is locked. If the NPC has no row, the icon stays the same.
void ShowFace(Ptr<TextureView> icon, int32_t npcRefID, bool isLocked);
}

// The slot for a main, side or event quest: the face of its NPC, and a badge if it is new, has advanced, or is
// finished.
class QuestSlot final : public Component {
public:
    void UpdateView(Ref<QuestData> data);
    bool Shows(const QuestData& quest) const { return questData.get() == &quest; }
    void OnClickSlot();
    void Update() override;

private:
    void LeadToQuestOffer() const;

    Ref<QuestData> questData;
    bool shownLocked = false;

    Child<TextureView> icon{"Icon"};
    Child<SceneObject> newBadge{"New"}, actionBadge{"Action"}, completeBadge{"Complete"};
};

// The slot for the quest manager's term quest, which must exist. It also shows the time left, and whether the quest has
// expired.
class TermQuestSlot final : public Component {
public:
    void UpdateView();
    void OnClickTermQuest();
    void Update() override;

private:
    void LeadToQuestOffer() const;
    void OfferFinalReward() const;

    Ref<TermQuestData> data;
    bool shownLocked = false;

    Child<TextureView> icon{"Icon"};
    Child<SceneObject> newBadge{"New"}, actionBadge{"Action"}, completeBadge{"Complete"}, expiredBadge{"Expired"};
    Child<TTimer> timer{"Timer"};
};
