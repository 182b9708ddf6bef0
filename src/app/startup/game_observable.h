#pragma once
#include "app/startup/flow_step.h"

class AuthCtxStart;
class IAuthContext;

// The steps that several chains are made of. They outlast a change of scene.
namespace GameObservable {
// ---- addresses and data
FlowStep GetObservable_WaitForNetworkAvailable();
FlowStep GetObservable_DownloadEntryMeta(); // one of the last ten minutes serves
FlowStep GetObservable_SetAssetUrl();
FlowStep GetObservable_PrepareBlueprints();
FlowStep GetObservable_PrepareAssetBundleMeta();
FlowStep GetObservable_NotifyDownloadingNewAssets(); // when there are some, the chain ends in the download scene
FlowStep GetObservable_LoadGameData();               // goes no further while there are new assets to download
FlowStep GetObservable_PreloadWorld();               // while the chain goes on

// ---- the account
FlowStep GetObservable_ConnectEntryServer(int64_t townID); // 0: the player's own
FlowStep GetObservable_SaveToHubIfNewShardID();
FlowStep GetObservable_SaveStartUserID();
FlowStep GetObservable_ConnectEntryServerIfAccountSwitched(); // since SaveStartUserID
FlowStep GetObservable_CheckNativePlatformAccount();
FlowStep GetObservable_CheckFacebookExternalAccount();
FlowStep GetObservable_InitIAP();

// ---- scenes
FlowStep GetObservable_LoadTown(Ref<AuthCtxStart> authCtx);
FlowStep GetObservable_VisitTownInTown(Ref<IAuthContext> authCtx); // begins the login, and doesn't wait for it
FlowStep GetObservable_LoadAvatarScene();
}
