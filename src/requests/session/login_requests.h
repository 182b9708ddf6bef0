// Requests for entering a town, and for creating and deleting avatars. If a function takes a login context, it passes
// the response to that context, in a job.
#pragma once
#include "protocol/names.h"

class IAuthContext;

namespace NetworkHelper {
void SendAuth(Ref<IAuthContext> authCtx); // this and the next request go to the dispatch server
void SendTownBooking(int64_t townId, Ref<IAuthContext> authCtx);
void SendTSAccountAuth(Ref<IAuthContext> authCtx);
void SendAvatarTownLoginPrepare(int64_t townID, Ref<IAuthContext> authCtx);
void SendTSAccountBye();
void SendAvatarRegister(int64_t avatarID, Orvo::Blueprint::Gender gender, Ref<Orvo::AvatarOutfit> outfit,
    Orvo::AvatarRegisterRandomType randomOutfit, Ref<IAuthContext> authCtx);
void SendAvatarUnregister(Ref<IAuthContext> authCtx);
void SendAvatarTownLoginVisit(int64_t avatarID, int64_t townID, Ref<IAuthContext> authCtx);
void SendTownLoadFinished(); // also notifies the other players of the arrival
}
