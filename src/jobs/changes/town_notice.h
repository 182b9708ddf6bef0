// Which job applies which notification. Each says so beside its definition, inside namespace Jobs:
//   TOWN_NOTICE(FarmChangeNoti, FarmChangeList)      // brings only a list for its CHANGE_JOB, in the town on screen
//   NOTICE(PaymentNoti) { JobHelper::Push(ShowPaymentResult(noti)); }      // any other; it only pushes jobs
// One that nobody has announced is an error in the log.
#pragma once
#include "core/jobs/change_job.h"
#include "core/jobs/job_helper.h"
#include "net/network_manager.h"

namespace Jobs {
void ListenToNotices();                // from now on the network manager knows all that are announced
bool RegisterNotice(void (*listen)()); // for the two below
}

// The name is the program's only one, so a notification that is announced twice does not link.
#define NOTICE(Noti)                                                                                                   \
    static void On##Noti(Ref<Orvo::Noti> noti);                                                                        \
    extern const bool hasNotice##Noti;                                                                                 \
    const bool hasNotice##Noti = RegisterNotice([] { NetworkManager::Instance().On<Orvo::Noti>(On##Noti); });          \
    static void On##Noti([[maybe_unused]] Ref<Orvo::Noti> noti)

#define TOWN_NOTICE(Noti, changes)                                                                                     \
    NOTICE(Noti) {                                                                                                     \
        if (noti->changes) JobHelper::PushTown(ApplyChanges(noti->changes));                                           \
    }
