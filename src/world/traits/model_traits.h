// Components on the templates of models, which describe how to show them.
#pragma once
#include "engine/object/component.h"
#include "engine/object/enum_type.h"

// Gives the renderer on the same object its own copies of its materials.
struct TraitIgnoreBatching final : Component {
    void Start() override;
};

// Keeps its object when another scene is loaded.
struct TraitDontDestroy final : Component {
    void Start() override;
};

struct TraitGroundBlend final : Component {}; // has no effect
struct TraitGrass final : Component {};       // marks a site's grass, which depends on the quality setting

// The parts of a factory that are only visible while it is working.
struct TraitFactoryParts final : Component {
    std::vector<Ptr<SceneObject>> parts;
    void SetActive(bool active) const;
};

// How the textures of a factory's belts move while it is working.
struct TraitPropUVAnim final : Component {
    NESTED_ENUM(Direction, None, X, Y, XY)
    Direction uvDirection = Direction::None;
    float xSpeed = 0, ySpeed = 0;
};

// Position and size of an animal's shadow. The shadow lies flat, so `scale.y` is its length.
struct TraitAnimalShadow final : Component {
    Vec3 position, scale{1, 1, 1};
    float intensity = 1;

    // Creates a shadow below the holder, as described by the model's trait. Without a trait, the shadow is one unit
    // wide.
    static Ptr<SceneObject> Create(Ptr<SceneObject> holder, Ptr<SceneObject> model);
};
