#pragma once
#include "core/game/manager_base.h"
#include "engine/object/scene_object.h"
#include "engine/render/render_texture.h"
#include "protocol/names.h"
#include <map>

class CharacterAppearenceData;
class PropDisplay;

// Draws models for screens. Each model is on a stage far above the town, where a camera draws it into a texture.
//   LookViews::Instance().StartDwellerView(look);      picture->texture = LookViews::Instance().dwellerViewRT;
// A view is drawn every frame until it is stopped or replaced, or its scene ends. Its texture then keeps the last
// frame. A portrait is drawn once.
class LookViews final : public ManagerBase<LookViews> {
public:
    using Look = Ref<CharacterAppearenceData>;

    // ---- figures
    // Only one of the avatar, dweller and ranker views runs at a time.
    Ref<RenderTexture> characterViewRT, dwellerViewRT, rankerViewRT;
    std::map<int, Ref<RenderTexture>> fameHallRenderTexDic; // keyed by index in the hall of fame

    // `viewportSize` is the fraction of the texture's width and height that the view fills.
    void StartAvatarLookView(Look appearenceData, float viewportSize);
    void StartDwellerView(Look appearenceData);
    void StartRankerLookView(Look appearenceData);
    void StartFameHallLookView(Look appearenceData, int index);
    Ptr<SceneObject> AvatarFigure() const { return socialInfoCam ? socialInfoCam->Find("Equip") : nullptr; }
    Ptr<SceneObject> DwellerFigure() const { return dwellerCam ? dwellerCam->Find("Equip") : nullptr; }
    Ptr<SceneObject> RankerFigure(int fameHallIndex) const; // -1: the figure of the ranker view
    void StopAvatarLookView() { DestroyNow(socialInfoCam); }
    void StopDwellerView() { DestroyNow(dwellerCam); }
    void StopRankerLookView() { DestroyNow(rankerCam); }
    void StopFameHallLookView(int index);
    void ClearCams();                // stops the views of the avatar, the dweller and the ranker
    void ClearAllFameHallLookView(); // like ClearCams, but also stops all views of the hall of fame

    void StartDwellerUpgradeAnim(Look appearenceData);
    void StartFameHallAnim(int index, const std::string& clip); // does nothing if there is no such view

    // ---- items for sale, one at a time
    Ref<RenderTexture> propStoreViewRT;

    void StartPropStoreLookView(Ref<Blueprint::Artifact> artifact, bool isBlockView);
    void StartSpecialtyStoreLookView(Ref<Blueprint::Specialty> specialty);
    void StartFurnitureLookView(Ref<Blueprint::Furniture> furniture);
    void StartFactorySkinLookView(Ref<Blueprint::FactorySkin> factorySkin);
    void StopPropStoreLookView();
    void OnDragPropStoreLookView(bool rotate); // starts or stops the automatic turning of the item

    // ---- portraits
    // Null until they are taken.
    Ref<RenderTexture> myAvatarRT, residentAvatarRT;
    Ref<RenderTexture> currentAvatarRT; // the portrait that the HUD shows
    Ref<RenderTexture> specialMegaphoneAvatarRT;

    void TakeAvatarPicture(Look appearenceData, Ref<RenderTexture>& profileRT); // reuses the texture, if there is one
    Ref<RenderTexture> MyAvatarPicture(); // takes the portrait if there is none yet
    void TakeMyAvatarPicture();           // call this after the outfit changes; sends TOWN_OWNER_OUTFIT_CHANGED
    void PrepareResidentAvatarPicture();  // takes the portraits that are missing
    void RenewResidentPicture();          // call this after the resident's look changes
    void TakeMegaphonePicture(Look appearenceData);
    void ForgetResidentPicture() { residentAvatarRT = nullptr; }
    void ForgetPortraits() { myAvatarRT = residentAvatarRT = currentAvatarRT = nullptr; }

    void DownloadResidentPicture(int64_t avatarID); // downloads the uploaded portrait for the open profile

private:
    void ShowProp(const Fn<float(PropDisplay&)>& put);

    Ptr<SceneObject> socialInfoCam, dwellerCam, rankerCam, propStoreCam;
    std::map<int, Ptr<SceneObject>> fameHallCamDic;
};
