// The tips about what a guest can leave for the town's owner.
#pragma once
#include "features/main_hud/tips/hud_refill_tip.h"
#include "ui/framework/buttons/t_button_enabler.h"

enum class UILetterType : int32_t;

// The tip about letters, which also shows when the player gets another sheet of paper.
class HudtipLetter final : public HudSkipTip {
public:
    static constexpr char Id[] = "Hudtip Letter";
    void OnClickWrite();

private:
    void ShowRefill(const Refill& refill) override;
    int PriceOfSkip(DateTime endAt) const override;
    Ref<NetMessageContext> SendSkip(int crystals) override;

    Child<TButtonEnabler> write{"Child/layout/write"};
};

class HudGiftTip : public HudTip {
public:
    UILetterType type = {};
    void OnClickWrite();
};

// The tip about daily gifts. A player can have one gift in a town at a time. The button shows how long the gift stays.
class HudtipDailyGift final : public HudGiftTip {
public:
    static constexpr char Id[] = "Hudtip Daily Gift";

private:
    void OnUpdateState() override;
    Child<TButtonEnabler> give{"Child/layout/write"};
    Child<TextLabel> label{"Child/layout/write/Label"};
};
