// The small windows that stand around the HUD and close by themselves.
#pragma once

namespace Screens {
bool IsActiveHudTips();
void HideHudTips();
bool IsActiveModelessPopup(); // a talk between two is offered
void HideAllModelessPopups();
}
