// The tips of what a guest can leave for the owner of the town.
#pragma once
#include "features/main_hud/tips/hud_refill_tip.h"
#include "ui/framework/buttons/t_button_enabler.h"

enum class UILetterType : int32_t;

// The tip of the letters, which also tells when there is another sheet of paper.
class HudtipLetter final : public HudSkipTip {
public:
    static constexpr char Id[] = "Hudtip Letter";
    void OnClickWrite();

private:
    void ShowRefill(const Refill& refill) override;
    int PriceOfWait(DateTime endAt) const override;
    Ref<NetMessageContext> SendSkip(int crystals) override;

    Child<TButtonEnabler> write{"Child/layout/write"};
};

class HudLeaveTip : public HudTip {
public:
    UILetterType type = {};
    void OnClickWrite();
};

// Only one gift of a player lies in a town at a time: until it goes, the button counts down.
class HudtipDailyGift final : public HudLeaveTip {
public:
    static constexpr char Id[] = "Hudtip Daily Gift";

private:
    void OnUpdateState() override;
    Child<TButtonEnabler> give{"Child/layout/write"};
    Child<TextLabel> label{"Child/layout/write/Label"};
};
