#pragma once
#include "characters/looks/equipment_item.h"
#include "engine/object/scene_object.h"
#include "engine/render/color.h"
#include <map>

// Of a hair, face or body. Color1 is the hair's own colour, or the skin's; only hair has the other two.
struct PartColors {
    static constexpr Color Unset{1, 0, 1, 1};

    Color Color1 = Unset, Color2 = Unset, Color3 = Unset, RimColor = Unset;
    float RimPower = 0;

    bool LooksLike(const PartColors& other) const;
};

// The name by which a character looks a clip up ("m_fishrod@walk01"), and the one under which its player has it.
using ClipNames = std::map<std::string, std::string>;

// What a socket of a character holds.
struct EquipmentResource final : Obj {
    explicit EquipmentResource(std::string modelName) : ModelName(std::move(modelName)) {}
    explicit EquipmentResource(Ref<EquipmentItem> item)
        : ModelName(item->ModelName), Item(item), AnimSet(item->AnimSet) {}

    Ptr<::SceneObject> Model() const; // below the holder; null until it has been loaded

    std::string ModelName;
    Ref<EquipmentItem> Item;
    Ptr<::SceneObject> SceneObject; // the holder
    std::string AnimSet;
    PartColors Colors;
    ClipNames AnimClipNames; // those that its set has added
    int EquipCount = 0;      // a tool that was taken twice must be put away twice
};
