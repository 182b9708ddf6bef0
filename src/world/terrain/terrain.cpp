#include "world/terrain/terrain.h"
#include "core/game/game_manager.h"
#include "core/quality/quality_controller.h"
#include "engine/object/component_type.h"
#include "engine/render/camera.h"
#include "world/cached_scene_objects.h"
#include "world/terrain/map_plan.h"
#include "world/terrain/terrain_colliders.h"
#include "world/terrain/terrain_surface.h"

COMPONENT(Terrain, Renderer, (plan))

struct Terrain::Patch {
    GridRect squares; // of the plan's lattice
    gfx::Rect area;
    Bounds bounds;     // with room for what stands on it
    Ref<Mesh> surface; // null until it is seen
    std::vector<TerrainScenery> scenery;
};

Terrain::Terrain() = default;
Terrain::~Terrain() = default;

const MapPlan& Terrain::Plan() const { return *mapPlan; }

void Terrain::Awake() {
    Renderer::Awake();
    mapPlan = MapPlan::Read(plan);
    land->mesh = TerrainColliders::Land(*mapPlan);
    water->mesh = TerrainColliders::Water(*mapPlan);
    walls->mesh = TerrainColliders::Walls(*mapPlan);
    DivideIntoPatches();
}

void Terrain::DivideIntoPatches() {
    constexpr int squaresAlongPatch = 12;
    constexpr Vec3 overhang{4, 0, 4}, tallestTree{0, 9, 0};
    const int lastSquare = mapPlan->LatticeSize() - 2;
    for (int row = 0; row <= lastSquare; row += squaresAlongPatch)
        for (int column = 0; column <= lastSquare; column += squaresAlongPatch) {
            Patch& patch = patches.emplace_back();
            patch.squares = {column, std::min(column + squaresAlongPatch - 1, lastSquare), row,
                std::min(row + squaresAlongPatch - 1, lastSquare)};
            Bounds ground;
            for (int z = row; z <= patch.squares.yMax + 1; ++z)
                for (int x = column; x <= patch.squares.xMax + 1; ++x) ground.Include(mapPlan->Point(x, z).position);
            patch.area = {ground.min.x, ground.min.z, ground.Size().x, ground.Size().z};
            patch.bounds = {ground.min - overhang, ground.max + overhang + tallestTree};
            bounds.Include(patch.bounds);
        }
}

static void AddAllParts(const Mesh& mesh, const std::vector<Ref<Material>>& materials, const Matrix& place, Color color,
    std::vector<DrawItem>& items) {
    for (size_t part = 0; part < mesh.triangles.size(); ++part)
        if (!mesh.triangles[part].empty())
            items.push_back(
                {&mesh, uint32_t(part), materials[std::min(part, materials.size() - 1)].get(), place, color});
}

void Terrain::Collect(const Camera& camera, std::vector<DrawItem>& items) const {
    constexpr float smallestGrassPixels = 5, simplerBelowPixels = 70;
    const Frustum sight = camera.Sight();
    const auto quality = GameManager->Scene->QualityController;
    const bool showsGrass = !quality || quality->currentSetting.enableGrass;
    const float lamps = GlobalValues->GetFloat("_LampLuminance");

    for (Patch& patch : patches) {
        if (!sight.Sees(patch.bounds)) continue;
        if (!patch.surface) {
            patch.surface = TerrainSurface(*mapPlan, patch.squares);
            patch.scenery = TerrainScenery::Within(*mapPlan, patch.area);
        }
        if (sight.Sees(patch.surface->LocalBounds()))
            AddAllParts(*patch.surface, patch.surface->materials, {}, {}, items);

        for (const TerrainScenery& one : patch.scenery) {
            if ((one.kind == TerrainScenery::Shine && lamps <= 0) || !sight.Sees(one.bounds)) continue;
            float pixels = camera.PixelsOf(one.bounds);
            if (one.kind == TerrainScenery::Grass && (!showsGrass || pixels < smallestGrassPixels)) continue;
            bool simpler = one.kind == TerrainScenery::Tree && pixels < simplerBelowPixels && one.mesh->far;
            Color color = one.kind == TerrainScenery::Shine ? Color{1, 1, 1, lamps} : one.tint;
            AddAllParts(simpler ? *one.mesh->far : *one.mesh, one.mesh->materials, one.place, color, items);
        }
    }
}
