#pragma once
#include "engine/ui/element.h"
#include "ui/framework/effects/t_wait_panel.h"
#include "ui/framework/lists/scroll_grid.h"
#include "ui/framework/popups/popup_base_type1.h"

class BingoData;
class BingoSlot;

// The player's bingo card: nine missions in three rows, each with a reward, and a further one for every line of three whose
// rewards have been collected.
class BingoWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "Bingo Widget";
    void UpdateView();                  // after any change of the card
    void CheckCompleteLine(int lineNo); // after that line's change: what the last box has completed stirs

protected:
    void OnSetupView() override;
    void OnUpdateView() override { UpdateView(); }
    void OnBeginShrink() override;
    void OnUpdateState() override;

private:
    void UpdateSlots();
    void UpdateRewardSlots();
    void OnClickSlot(Ptr<BingoSlot> slot);
    void CollectBox(Ptr<BingoSlot> slot);
    void CollectLine(size_t index);

    Child<ScrollGrid> lines{"Child/Normal/Lines"};
    Child<SceneObject> boxes{"Child/Boxes"}, normalView{"Child/Normal"}, breakView{"Child/Break"};
    Child<TextLabel> timeText{"Child/Time/Label"};
    Child<TWaitPanel> waitPanel{"Child/WaitPanel"};
    int collectedBoxNo = 0; // of the box whose reward has been asked for last; 0: its lines have stirred
};
