#pragma once
#include "app/startup/flow_step.h"

class AuthCtxStart;
class IAuthContext;

// Steps that don't belong to a scene, so they continue when the scene changes.
namespace GameObservable {
// ---- addresses and data
FlowStep GetObservable_WaitForNetworkAvailable();
FlowStep GetObservable_DownloadEntryMeta(); // does nothing if the last download was less than ten minutes ago
FlowStep GetObservable_SetAssetUrl();
FlowStep GetObservable_PrepareBlueprints();
FlowStep GetObservable_PrepareAssetBundleMeta();
FlowStep GetObservable_NotifyDownloadingNewAssets(); // if there are new assets, the chain ends in the download scene
FlowStep GetObservable_LoadGameData();               // doesn't continue if there are new assets to download
FlowStep GetObservable_PreloadWorld();               // fills the object pool, in the background

// ---- the account
FlowStep GetObservable_ConnectEntryServer(int64_t townID); // 0: the player's own town
FlowStep GetObservable_SaveToHubIfNewShardID();
FlowStep GetObservable_SaveStartUserID();
FlowStep GetObservable_ConnectEntryServerIfAccountSwitched(); // only if the account has changed since SaveStartUserID
FlowStep GetObservable_CheckNativePlatformAccount();
FlowStep GetObservable_CheckFacebookExternalAccount();
FlowStep GetObservable_InitIAP();

// ---- scenes
FlowStep GetObservable_LoadTown(Ref<AuthCtxStart> authCtx);
FlowStep GetObservable_VisitTownInTown(Ref<IAuthContext> authCtx); // starts the login, but doesn't wait for it
FlowStep GetObservable_LoadAvatarScene();
}
