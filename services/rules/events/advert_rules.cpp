// Adverts with a reward. Each advert is available again after a while, no matter how it ended.
#include "protocol/avatar.h"
#include "protocol/event.h"
#include "protocol/mail.h"
#include "protocol/money.h"
#include "services/rules/player.h"

namespace Rules {
static Ref<Blueprint::Advert> EndAdvert(int advertRef) {
    auto row = Need(Row<Blueprint::Advert>(advertRef), AdvertResult::BadAdvertRef);
    auto last = Find(Me().AdvertList, &Advert::AdvertRef, advertRef);
    if (!last) last = Add(Me().AdvertList, Make<Advert>(advertRef));
    Need(last->WillAdvertRewardAt <= Now(), AdvertResult::BadAdvertCoolTime);
    last->WillAdvertRewardAt = Now() + Minutes(row->CoolTime);
    Tell(From<AdvertChangeState>(last));
    return row;
}

RULE(AdvertRewardCollect) { GainRewards(*EndAdvert(req.AdvertRef)); }
RULE(AdvertFailRewardCollect) { Earn(Coin, EndAdvert(req.AdvertRef)->Coin); }
RULE(AdvertAbandon) { EndAdvert(req.AdvertRef); }
}
