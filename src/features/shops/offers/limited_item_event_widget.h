#pragma once
#include "features/shops/offers/offer_widgets.h"

class LimitedItemEventData;

// An offer whose number is limited, both for all players together and for each one. The screen closes when none is
// left.
class LimitedItemEventWidget final : public OfferWidget {
public:
    static constexpr char Id[] = "LimitedItemEvent Widget";
    void SetData(int32_t ref) { eventRef = ref; }
    void UpdateCount(); // call it when a player has bought one

protected:
    void OnUpdateView() override;
    Offer Find() const override;
    std::optional<DateTime> ExpireAt() const override;

private:
    Ref<LimitedItemEventData> Sale() const; // null: the offer no longer exists

    int32_t eventRef = 0;
    Child<TextLabel> totalCountView{"Child/Left"}, buyCountView{"Child/Mine"};
};
