// All functions of the UI that the models call.
#pragma once
#include "protocol/names.h"
#include <exception>

namespace ScreenCalls {
void CreateTutorialScenes();
void FlushAssetChanges();                            // shows the real values, without waiting for rewards still flying
void AbortIfPlayerWaits(std::exception_ptr failure); // see jobs/session/curtain_failure.h
void AlertProhibition(std::string text);
void AddEventPopup(); // chooses an event to show in a pop-up; called when the list of events has been replaced
void FlyHeadFrame(int32_t frameID); // flies the new frame to the HUD's portrait
// Updates the HUD's marks for new profile pictures and frames, if the HUD is open.
void UpdateRedDot();
void UpdateFirstPurchase(); // updates the shop if it is open
void PassBagToScripts(Ref<Orvo::AvatarBag> bag);
}
