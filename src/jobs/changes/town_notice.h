// Macros for the functions that handle the server's notifications. Each function is registered where it is defined,
// inside namespace Jobs:
//   TOWN_NOTICE(FarmChangeNoti, FarmChangeList)   // passes the list to its CHANGE_JOB; does nothing without a town
//   NOTICE(PaymentNoti) { JobHelper::Push(ShowPaymentResult(noti)); }   // for all others; must only push jobs
// A notification without such a function logs an error.
#pragma once
#include "core/jobs/change_job.h"
#include "core/jobs/job_helper.h"
#include "net/network_manager.h"

namespace Jobs {
void ListenToNotices();                // registers the functions of all notifications with the network manager
bool RegisterNotice(void (*listen)()); // used by the two macros below
}

// Begins the function that handles a notification. The variable's name is unique in the program, so a second function
// for the same notification is a linker error.
#define NOTICE(Noti)                                                                                                   \
    static void On##Noti(Ref<Orvo::Noti> noti);                                                                        \
    extern const bool hasNotice##Noti;                                                                                 \
    const bool hasNotice##Noti = RegisterNotice([] { NetworkManager::Instance().On<Orvo::Noti>(On##Noti); });          \
    static void On##Noti([[maybe_unused]] Ref<Orvo::Noti> noti)

#define TOWN_NOTICE(Noti, changes)                                                                                     \
    NOTICE(Noti) {                                                                                                     \
        if (noti->changes) JobHelper::PushTown(ApplyChanges(noti->changes));                                           \
    }
