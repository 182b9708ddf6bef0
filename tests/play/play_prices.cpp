// Compares the price on a button with what the service charges when it is tapped.
#include "foundation/text/format.h"
#include "play/play_test.h"
#include "protocol/avatar.h"
#include "protocol/money.h"
#include "services/rules/player.h"
#include "ui/framework/items/price_view.h"

// Returns the only price on the button, or on the one that asks whether to spend crystals. Null: there is none.
static Ptr<PriceView> PriceOn(Ptr<SceneObject> button) {
    auto prices = button->GetAllInChildren<PriceView>(/*activeOnly=*/true);
    if (prices.size() > 1) return nullptr;
    auto price = prices.empty() ? button->GetInParents<PriceView>() : prices.front();
    bool isPrice = price && price->isCost && price->Price().type != TItemType::None;
    return isPrice ? price : nullptr;
}

std::map<TItemType, int> PlayTest::MoneyOnService() {
    std::map<TItemType, int> money;
    service->ActAs(player, player, [&] {
        auto& purse = *Rules::Me().AvatarMoney;
        money = {{TItemType::Coin, purse.Coin}, {TItemType::Crystal, purse.Crystal}, {TItemType::Heart, purse.Heart}};
    });
    return money;
}

void PlayTest::NotePrice() {
    auto touched = UITouches->At(finger);
    auto price = touched ? PriceOn(touched) : nullptr;
    if (price) offer = Offer{price->object->Path(), price->Price(), MoneyOnService(), {}};
}

// Called after each step, because rewards that arrive a moment later would hide a part of the payment.
void PlayTest::NotePayments() {
    auto before = std::exchange(offer->money, MoneyOnService());
    for (auto [kind, amount] : offer->money)
        if (amount < before[kind]) offer->paid[kind] += before[kind] - amount;
}

// Returns the price for ending the same wait a little later, or `crystals` if that isn't the price of a wait.
static int PriceOfShorterWait(int crystals) {
    int shorter = 0;
    for (auto [price, step] : Table<Blueprint::TimeCost>()) {
        if (price == crystals) return shorter;
        shorter = price;
    }
    return crystals;
}

void PlayTest::ComparePaymentsWithPrice() {
    auto tapped = std::exchange(offer, {});
    if (!tapped || tapped->paid.empty()) return;
    auto [kind, ref, count] = tapped->price;
    std::map<TItemType, int> shown{{kind, count}}, afterShorterWait{{kind, PriceOfShorterWait(count)}};
    if (tapped->paid == shown || (kind == TItemType::Crystal && tapped->paid == afterShorterWait)) return;
    std::string paid;
    for (auto [money, amount] : tapped->paid) paid += Format(" {0} {1}", amount, Name(money));
    wrongPayments.push_back(
        Format("{0} showed the price {1} {2}, but the player paid{3}", tapped->button, count, Name(kind), paid));
}
