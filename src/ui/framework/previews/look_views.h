#pragma once
#include "core/game/manager_base.h"
#include "engine/object/scene_object.h"
#include "engine/render/render_texture.h"
#include "protocol/names.h"
#include <map>

class CharacterAppearenceData;
class PropDisplay;

// Models for screens: each stands on a stage far above the town, and a camera there draws it into a texture.
//   LookViews::Instance().StartDwellerView(look);      picture->texture = LookViews::Instance().dwellerViewRT;
// A view is drawn in every frame until it is stopped, replaced, or its scene ends; its texture then keeps the last frame.
// A portrait is drawn once.
class LookViews final : public ManagerBase<LookViews> {
public:
    using Look = Ref<CharacterAppearenceData>;

    // ---- figures. Each of the first three stops all of them.
    Ref<RenderTexture> characterViewRT, dwellerViewRT, rankerViewRT;
    std::map<int, Ref<RenderTexture>> fameHallRenderTexDic; // by index

    void StartAvatarLookView(Look appearenceData, float viewportSize); // the share of the texture that it fills
    void StartDwellerView(Look appearenceData);
    void StartRankerLookView(Look appearenceData);
    void StartFameHallLookView(Look appearenceData, int index);
    Ptr<SceneObject> AvatarFigure() const { return socialInfoCam ? socialInfoCam->Find("Equip") : nullptr; }
    Ptr<SceneObject> DwellerFigure() const { return dwellerCam ? dwellerCam->Find("Equip") : nullptr; }
    Ptr<SceneObject> RankerFigure(int fameHallIndex) const; // -1: the one beside a list
    void StopAvatarLookView() { DestroyNow(socialInfoCam); }
    void StopDwellerView() { DestroyNow(dwellerCam); }
    void StopRankerLookView() { DestroyNow(rankerCam); }
    void StopFameHallLookView(int index);
    void ClearCams();                // the first three
    void ClearAllFameHallLookView(); // and those

    void StartDwellerUpgradeAnim(Look appearenceData);
    void StartFameHallAnim(int index, const std::string& clip); // nothing happens without such a view

    // ---- things on sale, one at a time
    Ref<RenderTexture> propStoreViewRT;

    void StartPropStoreLookView(Ref<Blueprint::Artifact> artifact, bool isBlockView);
    void StartSpecialtyStoreLookView(Ref<Blueprint::Specialty> specialty);
    void StartFurnitureLookView(Ref<Blueprint::Furniture> furniture);
    void StartFactorySkinLookView(Ref<Blueprint::FactorySkin> factorySkin);
    void StopPropStoreLookView();
    void OnDragPropStoreLookView(bool rotate); // whether it turns by itself

    // ---- portraits; null until they are taken
    Ref<RenderTexture> myAvatarRT, residentAvatarRT;
    Ref<RenderTexture> currentAvatarRT; // the one that the HUD shows
    Ref<RenderTexture> specialMegaphoneAvatarRT;

    void TakeAvatarPicture(Look appearenceData, Ref<RenderTexture>& profileRT); // over the old one, or into a new one
    Ref<RenderTexture> MyAvatarPicture();                                       // takes it when there is none
    void TakeMyAvatarPicture();          // after a change of outfit; sends TOWN_OWNER_OUTFIT_CHANGED
    void PrepareResidentAvatarPicture(); // takes those that are missing
    void RenewResidentPicture();         // he looks otherwise now
    void TakeMegaphonePicture(Look appearenceData);
    void ForgetResident() { residentAvatarRT = nullptr; }
    void ForgetPortraits() { myAvatarRT = residentAvatarRT = currentAvatarRT = nullptr; }

    void DownloadResidentPicture(int64_t avatarID); // the uploaded one, for the profile that is open

private:
    void ShowProp(const Fn<float(PropDisplay&)>& put);

    Ptr<SceneObject> socialInfoCam, dwellerCam, rankerCam, propStoreCam;
    std::map<int, Ptr<SceneObject>> fameHallCamDic;
};
