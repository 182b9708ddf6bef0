#pragma once
#include "characters/looks/equipment_item.h"
#include "engine/object/scene_object.h"
#include "engine/render/color.h"
#include <map>

// The colours of a hair, face or body. Color1 is the colour of the hair or the skin. Only hair uses Color2 and Color3.
struct PartColors {
    static constexpr Color Unset{1, 0, 1, 1};

    Color Color1 = Unset, Color2 = Unset, Color3 = Unset, RimColor = Unset;
    float RimPower = 0;

    bool LooksLike(const PartColors& other) const;
};

// Maps the name that a character uses to look up a clip ("m_fishrod@walk01") to the clip's name in its ClipPlayer.
using ClipNames = std::map<std::string, std::string>;

// The item in a character's socket, with its model.
struct EquipmentResource final : Obj {
    explicit EquipmentResource(std::string modelName) : ModelName(std::move(modelName)) {}
    explicit EquipmentResource(Ref<EquipmentItem> item)
        : ModelName(item->ModelName), Item(item), AnimSet(item->AnimSet) {}

    Ptr<::SceneObject> Model() const; // null until the model has been loaded

    std::string ModelName;
    Ref<EquipmentItem> Item;
    Ptr<::SceneObject> SceneObject; // the model's parent; the model itself if EquipBody or EquipHair has put it on
    std::string AnimSet;
    PartColors Colors;
    ClipNames AnimClipNames; // the clips that its set has added
    int EquipCount = 0;      // a tool that was taken twice must be put away twice
};
