// The small windows around the HUD that close by themselves.
#pragma once

namespace Screens {
bool IsActiveHudTips();
void HideHudTips();
bool IsActiveModelessPopup(); // the offer of a private chat
void HideAllModelessPopups();
}
