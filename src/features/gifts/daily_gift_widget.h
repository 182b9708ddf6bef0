/*
 * Declares the popup that presents a received daily gift and lets the player collect it, look at
 * the sender's profile or visit the sender.
 */
#pragma once
#include "engine/ui/element.h"
#include "protocol/names.h"
#include "ui/framework/items/t_item_view.h"
#include "ui/framework/pictures/portrait_view.h"
#include "ui/framework/popups/popup_base_type1.h"

// Shows the coins that a visitor has left, and who the visitor is.
class DailyGiftWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "Daily Gift Widget";
    // Call this before the view updates; received must not be null.
    void InitFriendGiftView(int friendGiftID, Ref<Orvo::FriendGiftDetail> received);
    void OnClickOkay();
    void OnClickInfo();
    void OnClickVisit();

protected:
    void OnUpdateView() override;

private:
    // The gift's key in DataManager's FriendGifts, which is also sent when the gift is collected.
    int no = 0;
    // 0 if the gift wasn't found in that list.
    int64_t senderID = 0;
    Ref<Orvo::FriendGiftDetail> detail;

    Child<TextLabel> from{"Child/Who"};
    Child<TItemView> coins{"Child/Coins"};
    Child<PortraitView> profile{"Child/Profile"};
    Child<SceneObject> visit{"Child/Visit"};
};
