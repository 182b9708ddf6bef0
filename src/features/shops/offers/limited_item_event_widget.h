#pragma once
#include "features/shops/offers/offer_widgets.h"

class LimitedItemEventData;

// An offer of which there are only so many for all players, and only some for each. It closes when none is left.
class LimitedItemEventWidget final : public OfferWidget {
public:
    static constexpr char Id[] = "LimitedItemEvent Widget";
    void SetData(int32_t ref) { eventRef = ref; }
    void UpdateCount(); // somebody has bought one

protected:
    void OnUpdateView() override;
    Offer Find() const override;
    std::optional<DateTime> ExpireAt() const override;

private:
    Ref<LimitedItemEventData> Sale() const; // null: there is no such offer any more

    int32_t eventRef = 0;
    Child<TextLabel> totalCountView{"Child/Left"}, buyCountView{"Child/Mine"};
};
