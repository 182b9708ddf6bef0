#include "requests/shops/theme_shop_requests.h"
#include "platform/eventlog/shop_events.h"
#include "protocol/shop.h"
#include "requests/request_helper.h"
#include "ui/framework/screen_messages.h"

namespace NetworkHelper {
using namespace Orvo;

static auto WarnAndTell(Ref<GOAction<>> onFailure) {
    return [onFailure](auto ack, auto&) {
        PushWarning(ack);
        Push(onFailure);
    };
}

static void PushDraw(const char* method, Ref<Record> ack) {
    Push([=] { TellScreen("Prop Store Widget", method, ack); });
}

void SendThemeShopEventBuy(
    int pickRef, int eventRef, int themeShopRef, Ref<GOAction<>> next, Ref<GOAction<>> onFailure) {
    auto req = New<ThemeShopEventBuyReq>();
    req->ThemeShopPickRef = pickRef;
    req->ThemeShopEventRef = eventRef;
    auto onSuccess = [=](auto ack, auto& jobs) {
        jobs.ApplyAssets(
            ack->ArtifactChangeList, ack->SpecialtyChangeList, ack->TicketChangeList, ack->MoneyChangeList);
        jobs.ApplyChanges(ack->GoalItemEventChangeList, ack->GoalAchieveEventChangeList,
            ack->MoneyAchieveEventChangeList, ack->WorldActionEventChangeList);
        Push(next);
        PushDraw("OnPickThemeShop", ack);
        jobs.Log(Analytics::OnThemeShopBuy, pickRef, themeShopRef);
    };
    Send<ThemeShopEventBuyAck>(req, onSuccess).Otherwise(WarnAndTell(onFailure));
}

void SendThemeShopTutorialBuy(int pickRef, int themeShopRef, Ref<GOAction<>> next, Ref<GOAction<>> onFailure) {
    auto req = New<ThemeShopTutorialBuyReq>();
    req->ThemeShopPickRef = pickRef;
    req->ThemeShopRef = themeShopRef;
    auto onSuccess = [=](auto ack, auto& jobs) {
        jobs.ApplyAssets(ack->ArtifactChangeList, ack->SpecialtyChangeList, ack->TicketChangeList);
        jobs.ApplyChanges(
            ack->GoalItemEventChangeList, ack->GoalAchieveEventChangeList, ack->WorldActionEventChangeList);
        Push(next);
        PushDraw("OnPickThemeShopTutorial", ack);
        jobs.Log(Analytics::OnThemeShopBuy, pickRef, themeShopRef);
    };
    Send<ThemeShopTutorialBuyAck>(req, onSuccess).Otherwise(WarnAndTell(onFailure));
}

void SendThemeShopExchange(int exchangeRef, Vec3 from, Ref<GOAction<>> next, Ref<GOAction<>> onFailure) {
    auto req = New<ThemeShopExchangeReq>();
    req->ThemeShopExchangeRef = exchangeRef;
    auto onSuccess = [=](auto ack, auto& jobs) {
        jobs.AcquireAssets(FromScreen({from.x, from.y}), ack->ArtifactChangeList, ack->SpecialtyChangeList);
        Push(next);
        jobs.Log(Analytics::OnThemeShopExchange, exchangeRef);
    };
    Send<ThemeShopExchangeAck>(req, onSuccess).Otherwise(WarnAndTell(onFailure));
}

void SendThemeCoinTicketBuy(int artifactRef, int itemCount, Ref<GOAction<>> next) {
    auto req = New<ThemeCoinTicketBuyReq>();
    req->ArtifactRef = artifactRef;
    req->ItemCount = int16_t(itemCount);
    auto onSuccess = [](auto ack, auto& jobs) {
        jobs.AcquireAssets(FromCentre(), ack->ArtifactChangeList, ack->TicketChangeList);
    };
    Send<ThemeCoinTicketBuyAck>(req, onSuccess).Finally(next);
}
}
