#pragma once
#include "engine/object/disposable.h"

class AuthCtxStart;
class IAuthContext;

// The ways into the game and to other towns, as chains of steps (flow_step.h).
namespace GameFlow {
Ref<Bag> GetDisposable(); // holds every chain under way
void Dispose();           // they end without a word
void SetTownVisitDisposable(Ref<Disposable> subscription);
void DisposeVisitTown(); // the newest journey into a town alone

void ContinueToMakeAvatar();
void ContinueToLoadTown(Ref<AuthCtxStart> authCtx);
void VisitTownAfterRegister(Ref<AuthCtxStart> authCtx);
void VisitAnotherTown(Ref<IAuthContext> authCtx);
void CheckAssetUpdates();

void ArchiveAndUploadLog(); // when the developers want this player's log
}
