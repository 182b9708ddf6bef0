// Applies the rewards that most responses about events contain. Used by .cpp files in this folder.
#pragma once
#include "requests/request_helper.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"

namespace NetworkHelper {
template<class Ack> void AcquireEventRewards(Ref<Ack> ack, ResponseJobs& jobs, Vec2 from) {
    List<Ref<Orvo::SpecialtyChangeBase>> specialties;
    if constexpr (requires { ack->SpecialtyChangeList; }) specialties = ack->SpecialtyChangeList;
    jobs.AcquireAssets(FromScreen(from), ack->MoneyChangeList, ack->SiloChangeList, ack->BarnChangeList,
        ack->ClothBagChangeList, ack->FurnitureChangeList, ack->TicketChangeList, ack->ArtifactChangeList, specialties);
}

template<class Ack> void AddEventHeadFrames(Ref<Ack> ack) { // new frames for the portrait
    JobHelper::Push([ack] { DataManager::Instance().MyAvatar->AddNewAvatarHeadFrame(ack->HeadImageFrameChangeList); });
}
}
