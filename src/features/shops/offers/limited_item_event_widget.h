#pragma once
#include "features/shops/offers/offer_widgets.h"

class LimitedItemEventData;

// An offer that is sold a limited number of times, in total and to each player. The screen closes when none are left.
class LimitedItemEventWidget final : public OfferWidget {
public:
    static constexpr char Id[] = "LimitedItemEvent Widget";
    void SetData(int32_t ref) { eventRef = ref; }
    void UpdateCount(); // shows how many are left

protected:
    void OnUpdateView() override;
    Offer Find() const override;
    std::optional<DateTime> ExpireAt() const override;

private:
    Ref<LimitedItemEventData> Sale() const; // null: the offer no longer exists

    int32_t eventRef = 0;
    Child<TextLabel> totalCountView{"Child/Left"}, buyCountView{"Child/Mine"};
};
