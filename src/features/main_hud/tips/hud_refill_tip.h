#pragma once
#include "features/main_hud/tips/hud_tip.h"
#include "state/avatar/refill.h"
#include "ui/framework/items/price_view.h"
#include "ui/framework/labels/t_localized_string.h"

class NetMessageContext;

// The HUD tip about something that refills over time. In another town, it counts down to the next refill.
class HudRefillTip : public HudTip {
public:
    RefillKind kind = {};
    std::string fullTextID;     // shown once everything has been refilled
    std::string intervalTextID; // a line with the time to refill one, and the limit; empty: the line is hidden

protected:
    void OnSetupView() override;
    virtual void ShowRefill(const Refill& refill);

private:
    Routine CountDownToRefill();
    std::string IntervalText() const;

    Child<TLocalizedString> description{"Child/layout/desc"};
    Child<TextLabel> interval{"Child/layout/desc2"}, timeLabel{"Child/layout/info/button/label"};
    Child<SpriteView> timeButton{"Child/layout/info/button"};
};

// A tip with a button. If nothing is left, the player can pay crystals there instead of waiting for the next refill.
class HudSkipTip : public HudRefillTip {
public:
    void OnClickSkipCoolTime();

protected:
    void ShowRefill(const Refill& refill) override;
    virtual int PriceOfSkip(DateTime endAt) const = 0;
    virtual Ref<NetMessageContext> SendSkip(int crystals) = 0;

private:
    Child<PriceView> crystal{"Child/layout/info/crystal"};
};

// The tip about the help that the player can give to other players' specialty makers.
class HudtipSpecialty final : public HudSkipTip {
public:
    static constexpr char Id[] = "Hudtip Specialty";

private:
    int PriceOfSkip(DateTime endAt) const override;
    Ref<NetMessageContext> SendSkip(int crystals) override;
};
