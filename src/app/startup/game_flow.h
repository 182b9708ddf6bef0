#pragma once
#include "engine/object/disposable.h"

class AuthCtxStart;
class IAuthContext;

// The chains of steps (flow_step.h) that lead into the game and to other towns.
namespace GameFlow {
Ref<Bag> GetDisposable(); // holds all running chains
void Dispose();           // stops all chains without a message
void SetTownVisitDisposable(Ref<Disposable> subscription);
void DisposeVisitTown(); // stops only the latest chain that leads into a town

void ContinueToMakeAvatar();
void ContinueToLoadTown(Ref<AuthCtxStart> authCtx);
void VisitTownAfterRegister(Ref<AuthCtxStart> authCtx);
void VisitAnotherTown(Ref<IAuthContext> authCtx);
void CheckAssetUpdates();

void ArchiveAndUploadLog(); // call this if the developers have requested this player's log
}
