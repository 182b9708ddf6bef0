// All that the models ask of screens.
#pragma once
#include "protocol/names.h"
#include <exception>

namespace ScreenCalls {
void CreateTutorialScenes();
void FlushAssetChanges();                      // what still waits for a reward's flight takes effect now
void TellWhoWaits(std::exception_ptr failure); // jobs/session/curtain_failure.h
void AlertProhibition(std::string text);
void AddEventPopup();               // the player's events have been listed anew
void FlyHeadFrame(int32_t frameID); // to the HUD's portrait
void UpdateRedDot();                // of the HUD, when it is open: pictures or frames are new, or no longer
void UpdateFirstPurchase();         // of the shop, when it is open
void HandBagToScripts(Ref<Orvo::AvatarBag> bag);
}
