// What the templates of models tell those who show them.
#pragma once
#include "engine/object/component.h"
#include "engine/object/enum_type.h"

// Its renderer has materials of its own.
struct TraitIgnoreBatching final : Component {
    void Start() override;
};

// Its object outlasts the scene.
struct TraitDontDestroy final : Component {
    void Start() override;
};

struct TraitGroundBlend final : Component {}; // only a mark
struct TraitGrass final : Component {};       // of a site: shown when the quality setting allows grass

// What of a factory is seen only while it works.
struct TraitFactoryParts final : Component {
    std::vector<Ptr<SceneObject>> parts;
    void SetActive(bool active) const; // of the parts
};

// How the pictures of a factory's belts run while it works.
struct TraitPropUVAnim final : Component {
    NESTED_ENUM(Direction, None, X, Y, XY)
    Direction uvDirection = Direction::None;
    float xSpeed = 0, ySpeed = 0;
};

// The place and size of an animal's shadow. It lies flat, so the scale's y is its length.
struct TraitAnimalShadow final : Component {
    Vec3 position, scale{1, 1, 1};
    float intensity = 1;

    // A new shadow below the holder, as the model's trait says; without one, a unit wide.
    static Ptr<SceneObject> Cast(Ptr<SceneObject> holder, Ptr<SceneObject> model);
};
