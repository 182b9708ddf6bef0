#pragma once
#include "engine/object/obj.h"

class AuthCtxStart;
class IAuthContext;

// The ways into the game and to other towns, as chains of steps.
namespace GameFlow {     // TODO
void Dispose();          // every chain under way ends without a word
void DisposeVisitTown(); // the journey to another town alone
void ContinueToMakeAvatar();
void ContinueToLoadTown(Ref<AuthCtxStart> authCtx);
void VisitTownAfterRegister(Ref<AuthCtxStart> authCtx);
void VisitAnotherTown(Ref<IAuthContext> authCtx);
void CheckAssetUpdates();
void ArchiveAndUploadLog(); // when the developers want this player's log
}
