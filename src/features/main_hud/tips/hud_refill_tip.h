#pragma once
#include "features/main_hud/tips/hud_tip.h"
#include "state/avatar/refill.h"
#include "ui/framework/items/price_view.h"

// The tip of something that comes back with time. On a visit it tells, each second, when there will be one more.
class HudRefillTip : public HudTip {
public:
    RefillKind kind = {};
    std::string fullTextID;     // for when there is no room for more
    std::string intervalTextID; // takes how long one takes, and the limit; empty: there is no such line

protected:
    void OnSetupView() override;
    virtual void ShowRefill(const Refill& refill);

private:
    Routine FollowRefill();
    std::string IntervalText() const;

    Child<TextLabel> interval{"Child/layout/desc2"}, timeLabel{"Child/layout/info/button/label"};
    Child<SpriteView> timeButton{"Child/layout/info/button"};
};

// That of the helping hands. When none is left, crystals end the wait for the next.
class HudtipSpecialty final : public HudRefillTip {
public:
    static constexpr char Id[] = "Hudtip Specialty";
    void OnClickSkipCoolTime();

private:
    void ShowRefill(const Refill& refill) override;

    Child<PriceView> crystal{"Child/layout/info/crystal"};
    bool isLockedCoolTime = false; // a request is under way
};
