// The small windows around the HUD that close when another screen opens.
#pragma once

namespace Screens {
bool IsActiveHudTips();
void HideHudTips();
bool IsActiveModelessPopup(); // true while a private chat is being offered
void HideAllModelessPopups();
}
