#pragma once
#include "engine/physics/collider.h"
#include "engine/render/renderer.h"
#include "world/terrain/terrain_scenery.h"
#include <map>
#include <span>

struct Frustum;
class MapPlan;

// Draws the land, the water and the scenery of a map, and gives its children their colliders. Everything is generated
// from the map's plan. Its object has to be at the world's origin. The meshes of each patch are created when a camera
// first sees it, so a game that draws nothing doesn't create any.
class Terrain final : public Renderer {
public:
    std::string plan; // name of a file in assets/maps/

    Terrain();
    ~Terrain() override;
    void Awake() override;
    const MapPlan& Plan() const;

    Bounds WorldBounds() const override { return bounds; }
    void Collect(const Camera& camera, std::vector<DrawItem>& items) const override;

private:
    struct Patch;
    void DivideIntoPatches();
    void CollectScenery(const std::vector<TerrainScenery>& scenery, const Camera& camera, const Frustum& sight,
        std::vector<DrawItem>& items) const;
    void MakeSeeThrough(std::span<DrawItem> items, float alpha) const;

    Child<MeshCollider> land{"Land"}, water{"Water"}, walls{"Walls"};
    Ref<MapPlan> mapPlan;
    mutable std::vector<Patch> patches;
    mutable std::map<const Material*, Ref<Material>> transparentCopies; // keyed by the original
    Bounds bounds;
};
