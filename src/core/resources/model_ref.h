#pragma once
#include "core/assets/bundle_type.h"
#include "core/resources/object_pool_manager.h"
#include "foundation/go_action.h"

// Where the 3D models of one kind of thing are loaded from, and which pool keeps the unused ones.
struct ModelKind {
    E_POOL_TYPE pool = {};
    E_BUNDLE_TYPE bundles = {};
    bool pooledByName = false; // true: rows can share a model, so it is pooled by name, not by the row's ID
};

namespace ModelKinds {
inline constexpr ModelKind animal{E_POOL_TYPE::Animal, E_BUNDLE_TYPE::Animal};
inline constexpr ModelKind fish{E_POOL_TYPE::Fish, E_BUNDLE_TYPE::Animal};
inline constexpr ModelKind wildObject{E_POOL_TYPE::WildObject, E_BUNDLE_TYPE::Prop, /*pooledByName=*/true};
inline constexpr ModelKind site{E_POOL_TYPE::Site, E_BUNDLE_TYPE::Prop};
inline constexpr ModelKind tree{E_POOL_TYPE::Tree, E_BUNDLE_TYPE::Prop};
inline constexpr ModelKind farm{E_POOL_TYPE::Farm, E_BUNDLE_TYPE::Prop};
inline constexpr ModelKind crop{E_POOL_TYPE::Crop, E_BUNDLE_TYPE::Prop};
inline constexpr ModelKind ranch{E_POOL_TYPE::Ranch, E_BUNDLE_TYPE::Prop};
inline constexpr ModelKind factory{E_POOL_TYPE::Factory, E_BUNDLE_TYPE::Factory, /*pooledByName=*/true};
inline constexpr ModelKind floorTile{E_POOL_TYPE::FloorTile, E_BUNDLE_TYPE::FieldDeco};
inline constexpr ModelKind fieldDeco{E_POOL_TYPE::Prop, E_BUNDLE_TYPE::FieldDeco, /*pooledByName=*/true};
inline constexpr ModelKind furniture{E_POOL_TYPE::Prop, E_BUNDLE_TYPE::Furniture};
inline constexpr ModelKind building{E_POOL_TYPE::Building, E_BUNDLE_TYPE::BuildingExterior, /*pooledByName=*/true};
inline constexpr ModelKind interior{E_POOL_TYPE::Interior, E_BUNDLE_TYPE::Interior};
inline constexpr ModelKind scaffolding{E_POOL_TYPE::Prop, E_BUNDLE_TYPE::Scaffolding};
inline constexpr ModelKind smallThing{E_POOL_TYPE::Prop, E_BUNDLE_TYPE::Prop};
}

// Identifies the 3D model of a thing in the town:
//   ModelRef{.kind = ModelKinds::tree, .name = row->Name, .id = row->ID, .bundleNumber = row->BundleNumber}
struct ModelRef {
    ModelKind kind;
    std::string name;
    int32_t id = 0; // the ID of the thing's table row; 0: the model isn't pooled, unless its kind is pooled by name
    int bundleNumber = -1;
    bool asyncLoad = false; // true: the model may be loaded in the background

    Ptr<SceneObject> Create(Ptr<SceneObject> parent) const; // creates the model immediately; null if that fails
    // Loads the model in the background if that is allowed, otherwise immediately. Returns an ID for
    // ResourceManager::CancelAsyncOperation; 0: there is nothing to cancel.
    int64_t Load(Ptr<SceneObject> parent, Ref<GOAction<Ptr<SceneObject>>> loadHandler) const;
    void Release(Ptr<SceneObject> model) const; // returns the model to its pool
};
