// The parts of the bingo screen: a box of the card, a line with its reward, and the tooltip of a box.
#pragma once
#include "engine/ui/element.h"
#include "protocol/names.h"
#include "ui/framework/effects/state_marks.h"
#include "ui/framework/items/t_item_view.h"
#include "ui/framework/tooltips/tooltip.h"
#include <array>

// One of the nine missions on the card. Its template is the BingoBox piece in assets/templates.
class BingoSlot final : public Component {
public:
    void UpdateSlot(Ref<Orvo::BingoBox> box, Action<> onClickSlot);
    void SetBreakTimeSlot(); // shows that the card is complete and the next card hasn't arrived yet
    void PlayEffect();       // call this when a line with this box has just been completed
    Ref<Orvo::BingoBox> Box() const { return bingoBox; }

private:
    Child<TextureView> icon{"Icon"};
    Child<StateMarks> state{"State"};
    Child<SceneObject> giftBox{"GiftBox"}, breakView{"Break"};
    Ref<Orvo::BingoBox> bingoBox;
    int pulse = 0;
};

// One of the eight lines, with the reward for completing it. Its template is the BingoLine piece.
class BingoLineSlot final : public Component {
public:
    void UpdateSlot(Ref<Orvo::BingoLine> line, const std::array<int, 3>& itsBoxes, Action<> onClickRewardSlot);
    void PlayEffect(); // call this when the line is completed, or its reward is being collected
    Ref<Orvo::BingoLine> Line() const { return bingoLine; }

private:
    TItem Reward() const;

    Child<SceneObject> boxes{"Boxes"};
    Child<TextLabel> lineText{"LineText"};
    Child<TItemView> reward{"Reward"};
    Child<StateMarks> state{"State"};
    Ref<Orvo::BingoLine> bingoLine;
    int pulse = 0;
};

// The mission of a box, with a shortcut to where it is done, or a button that collects its reward.
class BingoTooltipWidget final : public Tooltip {
public:
    static constexpr char Id[] = "Bingo Tooltip Widget";
    void UpdateView(Ref<Orvo::BingoBox> box, Ptr<SceneObject> slot, Action<> onCollect);
    void OnClickCollect();
    void OnClickShortCut();

protected:
    void OnSetupView() override;
    void OnUpdateView() override;

private:
    Child<Element> frame{"Child/Frame"};
    Child<TextLabel> mission{"Child/Mission"}, progress{"Child/Progress"}, coins{"Child/Coin/Count"},
        exp{"Child/Exp/Count"};
    Child<SceneObject> collect{"Child/Collect"}, shortCut{"Child/ShortCut"};
    Ref<Orvo::BingoBox> selectBox;
    Action<> collectHandler;
};
