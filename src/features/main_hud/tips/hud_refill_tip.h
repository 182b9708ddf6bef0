#pragma once
#include "features/main_hud/tips/hud_tip.h"
#include "state/avatar/refill.h"
#include "ui/framework/items/price_view.h"
#include "ui/framework/labels/t_localized_string.h"

class NetMessageContext;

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

    Child<TLocalizedString> description{"Child/layout/desc"};
    Child<TextLabel> interval{"Child/layout/desc2"}, timeLabel{"Child/layout/info/button/label"};
    Child<SpriteView> timeButton{"Child/layout/info/button"};
};

// When none is left, crystals end the wait for the next.
class HudSkipTip : public HudRefillTip {
public:
    void OnClickSkipCoolTime();

protected:
    void ShowRefill(const Refill& refill) override;
    virtual int PriceOfWait(DateTime endAt) const = 0;
    virtual Ref<NetMessageContext> SendSkip(int crystals) = 0;

private:
    Child<PriceView> crystal{"Child/layout/info/crystal"};
};

// The tip of the helping hands.
class HudtipSpecialty final : public HudSkipTip {
public:
    static constexpr char Id[] = "Hudtip Specialty";

private:
    int PriceOfWait(DateTime endAt) const override;
    Ref<NetMessageContext> SendSkip(int crystals) override;
};
