#pragma once
#include "characters/looks/equipment_resource.h"
#include "characters/looks/skeleton.h"
#include "engine/object/component.h"

struct Template;

// Displays an outfit without a character, for portraits, mannequins and galleries. The parts come from an appearance
// (CharacterHelper::LoadEquip), or are named in a template. A SetupAnimation on the same object animates it.
class EquipParts final : public Component {
public:
    Ref<Template> templateBone, templateHair, templateFace, templateCloth;
    Ref<Template> templateHeadAcc, templateBodyAcc, templateLHandAcc, templateRHandAcc;
    Ptr<SceneObject> partParent; // what the parts are attached to; null: this object
    Color colorHair1, colorHair2, colorHair3, colorHairRim{0, 0, 0, 1};
    float hairRimPower = 0;
    Color colorSkinTint;
    float skinRimPower = 0;
    int faceBundleNumber = 0;
    Blueprint::EquipmentGrade clothGrade = {};
    bool addCollider = false; // true: the parts can be touched
    bool guiLayer = false;    // true: the model is displayed in the UI
    bool loadOnStart = false;

    void SetHairColors(const PartColors& colors);
    void Load();                                               // replaces the current parts, but not the skeleton
    void UnLoad();                                             // also clears the templates of all parts and items
    Ptr<SceneObject> BoneParent() const { return boneParent; } // null before the first load

    void Start() override;

private:
    void InitSockets();
    Ptr<SceneObject> SpawnPart(Ref<Template> part, Ptr<SceneObject> parent); // null: there is no template
    void LoadParts();
    void LoadItems();
    void DestroyParts();

    Ptr<SceneObject> boneParent, body;
    Skeleton::Sockets socketTransforms;
    std::vector<Ptr<SceneObject>> partChilds;
};
