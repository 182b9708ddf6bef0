/*
 * Copies the server's changes to the capsule machine into the local player's data, and adds draws
 * to that player's notice list. Machine changes are signalled through `GachaUpdatedAt`, while
 * draws reach an open machine screen through `UpdateNoti`. The player's own draw is passed on at
 * once, one by somebody else after a delay.
 */
#include "jobs/shops/gacha_jobs.h"
#include "core/events/timer_manager.h"
#include "core/game/game_manager.h"
#include "engine/time/local_clock.h"
#include "features/gacha/gacha_widget.h"
#include "jobs/changes/town_notice.h"
#include "protocol/change_list.h"
#include "protocol/gacha.h"
#include "protocol/lookup.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/screens/news_lines.h"

namespace Jobs {
using namespace Orvo;

Routine ApplyGachaChange(List<Ref<GachaChangeBase>> changes) {
    auto me = DataManager::Instance().MyAvatar;
    for (auto& change : changes) {
        // A renewal is tested before the null check because it supplies the machine. Until one has
        // arrived, the other changes have nothing to act on and are skipped.
        if (auto renewed = change->GachaChangeRenew) {
            me->Gacha = renewed->NewGacha;
        } else if (!me->Gacha) {
            continue;
        } else if (auto state = change->GachaChangeState) {
            if (auto box = FindBy(me->Gacha->BoxList, &GachaBox::BoxNo, state->BoxNo)) box->BoxState = state->BoxState;
        } else if (auto ticket = change->GachaChangeFreeTicket) {
            me->Gacha->NextFreeTicketAt = ticket->NextFreeTicketAt;
        }
    }
    me->GachaUpdatedAt.SetAndNotify(LocalClock::Now());
    co_return;
}
CHANGE_JOB(GachaChangeBase, ApplyGachaChange)

static void RefreshDrawList() {
    WidgetManager::Instance().TryWith<GachaWidget>([](auto screen) { screen->UpdateNoti(); });
}

static void TellOfDraw(Ref<GachaChangePick> pick) {
    RefreshDrawList();
    // `NoticeInside` holds back only the news line; the list is refreshed either way.
    if (!pick->NoticeInside) Screens::LineNotiGacha(pick->Nickname, pick->ItemType, pick->ItemRef, pick->DisplayGrade);
}

Routine ApplyGachaChangeNoti(Ref<GachaChangeNoti> changes) {
    constexpr double untilCapsuleOpens = 10;
    auto& data = DataManager::Instance();
    auto draws = data.MyAvatar->GachaNoti;
    for (auto& pick : ChangesOfKind(changes->GachaChangeList, &GachaChangeBase::GachaChangePick)) {
        draws.push_back(pick);
        // While the town isn't active, the draw is only stored: no timer is started for it.
        if (!GameManager->IsTownActive()) continue;
        if (pick->AvatarId != data.MyAvatarID)
            TimerManager::Instance().RunAfter(untilCapsuleOpens, Action<>([pick] { TellOfDraw(pick); }));
        else if (auto screen = WidgetManager::Instance().Get<GachaWidget>(); screen && !screen->IsRunning())
            screen->UpdateNoti();
    }
    co_return;
}
NOTICE(GachaChangeNoti) { JobHelper::PushTown(ApplyGachaChangeNoti(noti)); }
}
