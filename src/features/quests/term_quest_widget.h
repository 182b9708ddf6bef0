#pragma once
#include "engine/ui/controls.h"
#include "engine/ui/element.h"
#include "state/quests/quest_data.h"
#include "ui/framework/items/t_item_view.h"
#include "ui/framework/labels/t_timer.h"
#include "ui/framework/labels/t_widget_title.h"
#include "ui/framework/popups/popup_base_type1.h"

// The stages of an accepted term quest, three on a page. The page turns automatically after its last stage.
class TermQuestWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "TermQuest Widget";

    static void Open(Ref<TermQuestData> quest);
    void SetData(Ref<TermQuestData> termQuestData);
    void UpdateView();

    // Neither function sends anything while the page is turning or the quest is locked.
    void OnClickStageComplete();
    void OnClickSkip();

protected:
    void OnUpdateView() override { UpdateView(); }
    void OnUpdateState() override;

private:
    int GetCurrentPageIndex() const;
    Ptr<SceneObject> SlotAt(int place) const; // `place` counts from 1
    void SetStageSlot(int place);
    void ShowStory(Ref<Blueprint::TermQuestStage> stage);
    void FlipSlot(int place);
    void OnFinishEffect(int place);
    bool IsBusy() const { return data->IsLocked() || isPlayingTween; }

    Ref<TermQuestData> data;
    std::vector<Ref<Blueprint::TermQuestStage>> stages;
    int showingPageIndex = 0;
    bool isPlayingTween = false;

    Child<TWidgetTitle> title{"Child/Title"};
    Child<SceneObject> actions{"Child/Actions"};
    Child<TItemView> reward{"Child/Reward"};
    Child<TTimer> timer{"Child/Timer"};
    Child<SlideBar> progressBar{"Child/Progress"};
    Child<TextLabel> successCount{"Child/Progress/Rate"};
    Child<TextLabel> subTitle{"Child/View/PointView/Title"}, story{"Child/View/PointView/Desc"};
    Child<TextureView> npcView{"Child/View/Face"};
};
