/*
 * Draws items from the theme shop, exchanges stored items for a new one and trades decorations for
 * tickets. The two draws queue their changes first and then pass the whole answer to the prop
 * store screen, which presents the result. The exchange and the ticket purchase let their goods
 * fly instead, and the exchange holds a lock until its response.
 */
#include "requests/shops/theme_shop_requests.h"
#include "platform/eventlog/shop_events.h"
#include "protocol/shop.h"
#include "requests/request_helper.h"
#include "state/lock_storage.h"
#include "ui/framework/screen_messages.h"

namespace NetworkHelper {
using namespace Orvo;

// The job runs after the caller has returned, and it keeps the bare pointer, so method must be a
// string literal or live as long. The widget and its method are found by name, which the compiler
// can't check.
static void PushDrawToStoreScreen(const char* method, Ref<Record> ack) {
    Push([=] { TellScreen("Prop Store Widget", method, ack); });
}

// themeShopRef isn't part of this request; it is passed on to analytics.
Ref<NetMessageContext> SendThemeShopEventBuy(int pickRef, int eventRef, int themeShopRef) {
    auto req = New<ThemeShopEventBuyReq>();
    req->ThemeShopPickRef = pickRef;
    req->ThemeShopEventRef = eventRef;
    auto onSuccess = [=](auto ack, auto& jobs) {
        jobs.ApplyAssets(
            ack->ArtifactChangeList, ack->SpecialtyChangeList, ack->TicketChangeList, ack->MoneyChangeList);
        jobs.ApplyChanges(ack->GoalItemEventChangeList, ack->GoalAchieveEventChangeList,
            ack->MoneyAchieveEventChangeList, ack->WorldActionEventChangeList);
        // Queued behind the asset and event changes, so the screen is told once they have been
        // applied.
        PushDrawToStoreScreen("OnPickThemeShop", ack);
        jobs.Log(Analytics::OnThemeShopBuy, pickRef, themeShopRef);
    };
    return Send<ThemeShopEventBuyAck>(req, onSuccess);
}

Ref<NetMessageContext> SendThemeShopTutorialBuy(int pickRef, int themeShopRef) {
    auto req = New<ThemeShopTutorialBuyReq>();
    req->ThemeShopPickRef = pickRef;
    req->ThemeShopRef = themeShopRef;
    auto onSuccess = [=](auto ack, auto& jobs) {
        // Unlike the event draw, the tutorial draw applies no money changes.
        jobs.ApplyAssets(ack->ArtifactChangeList, ack->SpecialtyChangeList, ack->TicketChangeList);
        jobs.ApplyChanges(
            ack->GoalItemEventChangeList, ack->GoalAchieveEventChangeList, ack->WorldActionEventChangeList);
        PushDrawToStoreScreen("OnPickThemeShopTutorial", ack);
        jobs.Log(Analytics::OnThemeShopBuy, pickRef, themeShopRef);
    };
    return Send<ThemeShopTutorialBuyAck>(req, onSuccess);
}

Ref<NetMessageContext> SendThemeShopExchange(int exchangeRef, Vec2 from) {
    auto exchange = LockStorage->PieceExchange;
    // Callers still get a context when an exchange is pending. From here on, the function must
    // reach Unlock, or later exchanges would be turned away.
    if (!exchange->TryLock()) return NetMessageContext::NothingSent();
    auto req = New<ThemeShopExchangeReq>();
    req->ThemeShopExchangeRef = exchangeRef;
    auto onSuccess = [=](auto ack, auto& jobs) {
        jobs.AcquireAssets(FromScreen(from), ack->ArtifactChangeList, ack->SpecialtyChangeList);
        jobs.Log(Analytics::OnThemeShopExchange, exchangeRef);
    };
    return Send<ThemeShopExchangeAck>(req, onSuccess)->Unlock(exchange);
}

Ref<NetMessageContext> SendThemeCoinTicketBuy(int artifactRef, int itemCount) {
    auto req = New<ThemeCoinTicketBuyReq>();
    req->ArtifactRef = artifactRef;
    // Limited to 32767 by the 16 bits of the field.
    req->ItemCount = int16_t(itemCount);
    auto onSuccess = [](auto ack, auto& jobs) {
        jobs.AcquireAssets(FromCentre(), ack->ArtifactChangeList, ack->TicketChangeList);
    };
    return Send<ThemeCoinTicketBuyAck>(req, onSuccess);
}
}
