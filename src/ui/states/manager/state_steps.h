#pragma once
#include "engine/math/vec3.h"
#include "engine/object/obj.h"

class CameraState;
class CharacterBase;

// Steps that many UI states take when they are entered. All but MoveCameraTo do nothing if the HUD or the town that
// they need is missing.
namespace StateSteps {
void ShowHud();
void HideHud();
void HideHudBottom(bool showOthers);
void HideDialog();
void HideLineNotices();
void HideSideWidgets(bool questView = false, bool chatView = false); // true: that widget stays visible
void HideHudAndDialog();                                             // hides the dialog, the HUD and the side widgets
void ShowOnlyTopHud(); // hides everything else; also calls PlayPopSound and ResetRangeEvents
void ResetRangeEvents();
void PlayPopSound();
// Moves the view to `place`. Also deselects the selected object, whose menu would otherwise stay behind.
void MoveCameraTo(Vec3 place);
void ChangeCameraState(Ref<CameraState> state);
bool IsCameraSetToFacePeople();        // depends on the player's settings
Ptr<CharacterBase> PlayersCharacter(); // null outside a town
// Stops the player's character. If it was walking, the other players in the town see it stop, too. Without this, they
// would see it walk on, because moves aren't sent while a screen is open.
void StopPlayer();
// Keeps the lantern away from the faces of the player and of another player beside them. Call this every frame.
void KeepLanternFromHidingFaces();

inline constexpr char DialogScreen[] = "Dialog Widget", QuestScreen[] = "Quest Widget";
inline constexpr char EventBannerScreen[] = "EventBanner Widget";
}
