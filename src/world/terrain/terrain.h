#pragma once
#include "engine/physics/collider.h"
#include "engine/render/renderer.h"
#include "world/terrain/terrain_scenery.h"
#include <map>
#include <span>

struct Frustum;
class MapPlan;

// The land, the waters and all that grows on a map, made of its plan: draws them, and gives its children their
// colliders. It stands at the world's origin. Each patch of the picture is made when a camera first sees it, so a
// game that draws nothing pays for none.
class Terrain final : public Renderer {
public:
    std::string plan; // of assets/maps/

    Terrain();
    ~Terrain() override;
    void Awake() override;
    const MapPlan& Plan() const;

    Bounds WorldBounds() const override { return bounds; }
    void Collect(const Camera& camera, std::vector<DrawItem>& items) const override;

private:
    struct Patch;
    void DivideIntoPatches();
    void AddScenery(const std::vector<TerrainScenery>& scenery, const Camera& camera, const Frustum& sight,
        std::vector<DrawItem>& items) const;
    void MakeSeeThrough(std::span<DrawItem> items, float alpha) const;

    Child<MeshCollider> land{"Land"}, water{"Water"}, walls{"Walls"};
    Ref<MapPlan> mapPlan;
    mutable std::vector<Patch> patches;
    mutable std::map<const Material*, Ref<Material>> thinTwins; // see-through ones
    Bounds bounds;
};
