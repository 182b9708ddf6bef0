#pragma once
#include "engine/math/vec3.h"
#include "engine/object/obj.h"

class CameraState;
class CharacterBase;

// What many UI states do when they are entered. Where there is no HUD or no town, nothing happens to those.
namespace StateSteps {
void ExpandHud();
void ShrinkHud();
void ShrinkHudBottom(bool expandOthers);
void HideDialog();
void HideSideWidgets(bool questView = false, bool chatView = false); // true keeps that one
void ClearScreen();                                                  // of dialog, HUD and side widgets
void MakeRoomForWork(); // in the town: of all but the top of the HUD, with a pop
void ResetRangeEvents();
void PlayPopSound();
void LeadViewTo(Vec3 place); // lets go of the selected thing, whose menu would stay behind
void ChangeCamera(Ref<CameraState> state);
bool CameraTurnsToPeople();            // as the player's settings allow
Ptr<CharacterBase> PlayersCharacter(); // null outside a town
void KeepLanternFromFaces();           // of the player and of another one beside him. For each frame

inline constexpr char DialogScreen[] = "Dialog Widget", QuestScreen[] = "Quest Widget";
inline constexpr char EventBannerScreen[] = "EventBanner Widget";
}
