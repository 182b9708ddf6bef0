// All functions of the UI that the models and the JobManager call.
#pragma once
#include "protocol/names.h"
#include <exception>

namespace ScreenCalls {
void CreateTutorialScenes();
void FlushAssetChanges(); // makes the HUD show the real values, even if rewards are still flying to it
// If the player can only wait, cancels all jobs and shows the failure. See jobs/session/curtain_failure.h.
void AbortIfPlayerWaits(std::exception_ptr failure);
void AlertProhibition(std::string text);
void AddEventPopup(); // chooses an event to show in a pop-up; called when the list of events has been replaced
void FlyHeadFrame(int32_t frameID); // flies the new frame to the HUD's portrait
// Tells the HUD's script that the list of new profile pictures or frames has changed.
void UpdateRedDot();
void UpdateFirstPurchase(); // notifies the shop's script, if the shop is open
void PassBagToScripts(Ref<Orvo::AvatarBag> bag);
}
