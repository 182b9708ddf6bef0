// Common steps for the responses about sale items. Used by the .cpp files of their requests.
#pragma once
#include "protocol/names.h"
#include "requests/request_helper.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"

namespace NetworkHelper {
// Applies everything that a sale item can contain, except for portrait frames.
template<class Ack> void AcquireGoods(ResponseJobs& jobs, const Ack& ack, Vec2 from = {}) {
    auto specialties = [&] {
        if constexpr (requires { ack.SpecialtyChangeList; })
            return ack.SpecialtyChangeList;
        else
            return List<Ref<Orvo::SpecialtyChangeBase>>();
    }();
    jobs.AcquireAssets(FromScreen(from), ack.MoneyChangeList, ack.SiloChangeList, ack.BarnChangeList,
        ack.ClothBagChangeList, ack.FurnitureChangeList, ack.TicketChangeList, ack.ArtifactChangeList, specialties);
    jobs.ApplyNonAssets(ack.MailChangeList)->MailFxStartAt = from;
}

template<class Ack> void AddHeadFrames(Ref<Ack> ack) {
    Push([ack] { DataManager::Instance().MyAvatar->AddNewAvatarHeadFrame(ack->HeadImageFrameChangeList); });
}
}
