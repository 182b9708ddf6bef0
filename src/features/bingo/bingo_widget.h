#pragma once
#include "engine/ui/element.h"
#include "ui/framework/effects/t_wait_panel.h"
#include "ui/framework/lists/scroll_grid.h"
#include "ui/framework/popups/popup_base_type1.h"

class BingoData;
class BingoSlot;

// The player's bingo card: nine missions in three rows, each with a reward. Once the rewards of all three boxes in a
// line have been collected, there is another reward for the line.
class BingoWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "Bingo Widget";
    void UpdateView(); // call this after any change to the card
    // Call this after the server has changed line `lineNo`. If the last collected box has completed any lines, their
    // boxes pulse, and so does the changed line.
    void CheckCompleteLine(int lineNo);

protected:
    void OnSetupView() override;
    void OnUpdateView() override { UpdateView(); }
    void OnBeginShrink() override;
    void OnUpdateState() override;

private:
    void UpdateSlots();
    void UpdateRewardSlots();
    void OnClickSlot(Ptr<BingoSlot> slot);
    void CollectBoxReward(Ptr<BingoSlot> slot);
    void CollectLineReward(size_t index);

    Child<ScrollGrid> lines{"Child/Normal/Lines"};
    Child<SceneObject> boxes{"Child/Boxes"}, normalView{"Child/Normal"}, breakView{"Child/Break"};
    Child<TextLabel> timeText{"Child/Time/Label"};
    Child<TWaitPanel> waitPanel{"Child/WaitPanel"};
    int collectedBoxNo = 0; // the last box whose reward was requested; 0 once its lines have been checked
};
