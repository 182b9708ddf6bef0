// Jobs that take the player from scene to scene and from town to town, free unused assets, check for new ones, and
// restart the game.
#pragma once
#include "engine/routine/routine.h"
#include "protocol/names.h"

class AuthCtxStart;
class IAuthContext;

namespace Jobs {
Routine PrepareTownScene(Ref<AuthCtxStart> authCtx); // opens the scene where the town will be built
Routine VisitTown(int64_t avatarID, int64_t townID, Ref<IAuthContext> authCtx); // leaves this town and requests another
Routine WaitAndReconnect(int retryCount, Ref<IAuthContext> authCtx);
Routine WaitFadeOutCompletion(); // delays the jobs queued after it until the scene's curtain is down
Routine TakeTrain(int64_t townID);
Routine UnloadUnusedAssets(); // runs repeatedly while a town is loaded
Routine CheckAssetUpdates(int32_t seqNo);
Routine RestartApp(Ref<Orvo::ClientRestart> restartInfo);
}
