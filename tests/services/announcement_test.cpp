// Listeners of an event must not rely on their order, because it depends on the names of the files.
#include "protocol/avatar.h"
#include "protocol/friend.h"
#include "protocol/login.h"
#include "protocol/outfit.h"
#include "protocol/shop.h"
#include "services/rule_test.h"
#include "services/rules/people/friends.h"

namespace {
// Turns the listeners of one event around for its own lifetime. The second reversal in the
// destructor restores the order for the tests that follow.
template<class Event> struct HeardInReverse {
    HeardInReverse() { std::ranges::reverse(Rules::detail::Listeners<Event>()); }
    ~HeardInReverse() { std::ranges::reverse(Rules::detail::Listeners<Event>()); }
};

struct AnnouncementTest : RuleTest {
    const HeardInReverse<Rules::Arrival> arrivals;
};

TEST_F(AnnouncementTest, YesterdaysGiftsLeaveRoomForTodays) {
    BeOfLevel(30);
    // The day passes in the loop's step, so each `Enter` after the first meets yesterday's gifts.
    // The count must stay at one per neighbour in the reversed order, too.
    for (int day = 0; day < 5; ++day, service->Skip(Days(1)))
        EXPECT_EQ(Enter()->TownBag->FriendGiftList.size(), std::size(Rules::Neighbours)) << day;
}

TEST_F(AnnouncementTest, ShopsDoNotDisplayWhatANewPlayerWears) {
    service->ActAs(2, 2, Rules::CreateGrownPlayer);
    // Calls `Arrive` directly, so that the shops and the outfit come from the same bags.
    service->ActAs(2, 2, [] {
        auto bags = New<Orvo::AvatarTownLoginVisitAck>();
        Rules::Arrive(*bags, /*isAnybodyThere=*/false);
        for (auto& shop : bags->TownBag->ShopList)
            EXPECT_FALSE(Rules::Find(shop->ItemList, &Orvo::ShopItem::ItemRef, bags->AvatarBag->Outfit->BodyRef));
    });
}
}
