#pragma once
#include "engine/tween/tween_player.h"
#include "engine/ui/controls.h"
#include "engine/ui/element.h"
#include "state/quests/quest_data.h"
#include "ui/framework/items/price_view.h"

// One step of a quest, as in the piece QuestStep: what to do, how far the player is, and the buttons of the step that
// he is on, if the template has any. The row of the table QuestShortCut with the action's name gives its icon and its ways.
class QuestActionSlot final : public Component {
public:
    struct Step {
        static Step Of(const QuestData& quest, int32_t number);

        QuestActionData action;
        std::string desc;          // of goods to bring: {0} is their name, {1} their number
        int32_t successCount = 0;  // as the server has counted
        int32_t number = 0;        // from 1
        int32_t runningStep = 0;   // the number of the one that the player is on
        int32_t skipCrystal = 0;   // 0: it can't be skipped
        bool isWaitReward = false; // the running step is done, and its reward waits
    };

    void UpdateView(const Step& step); // an action without a row in the table leaves the view as it was
    bool IsItemSupply() const;
    void DisableViewIcon(bool isDisable);
    void OnClickShortCut(); // closes the screen, and leads to where the step is done, or says why not

private:
    void ShowProgress(const Step& step);
    void ShowButtons(const Step& step);

    QuestActionData action;

    Child<TextureView> iconView{"Icon"};
    Child<TextLabel> textView{"Text"}, countView{"Count", optional}, gaugeLabel{"Gauge/Rate"};
    Child<SlideBar> gaugeView{"Gauge"};
    Child<TweenPlayer> shortCutPulse{"ShortCut", optional};
    Child<PriceView> skipPrice{"Skip/Button", optional};
    Child<SceneObject> buttonSkip{"Skip", optional}, checkView{"Check"}, buttonComplete{"Collect", optional};
};
