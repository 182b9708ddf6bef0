#pragma once
#include "engine/tween/tween_player.h"
#include "engine/ui/controls.h"
#include "engine/ui/element.h"
#include "state/quests/quest_data.h"
#include "ui/framework/items/price_view.h"

// Shows one step of a quest: what to do, and the player's progress. The current step also has buttons, if the template
// contains them, like the QuestStep piece in assets/templates. The row of the QuestShortCut table that is named after
// the action defines the step's icon and shortcuts.
class QuestActionSlot final : public Component {
public:
    struct Step {
        static Step Of(const QuestData& quest, int32_t number);

        QuestActionData action;
        std::string desc;          // if it asks for goods, {0} is their name and {1} their count
        int32_t successCount = 0;  // the player's progress, as counted by the server
        int32_t number = 0;        // the step's number, from 1
        int32_t runningStep = 0;   // the number of the current step
        int32_t skipCrystal = 0;   // 0: the step can't be skipped
        bool isWaitReward = false; // the current step is done, and its reward can be collected
    };

    void UpdateView(const Step& step); // leaves the view unchanged if the action has no row in the table
    bool IsItemSupply() const;
    void DisableViewIcon(bool isDisable);
    void OnClickShortCut(); // closes the screen and goes to where the step is done, or shows why that isn't possible

private:
    void ShowProgress(const Step& step);
    void UpdateButtons(const Step& step);

    QuestActionData action;

    Child<TextureView> iconView{"Icon"};
    Child<TextLabel> textView{"Text"}, countView{"Count", optional}, gaugeLabel{"Gauge/Rate"};
    Child<SlideBar> gaugeView{"Gauge"};
    Child<TweenPlayer> shortCutPulse{"ShortCut", optional};
    Child<PriceView> skipPrice{"Skip/Button", optional};
    Child<SceneObject> buttonSkip{"Skip", optional}, checkView{"Check"}, buttonComplete{"Collect", optional};
};
