#include "world/terrain/terrain.h"
#include "core/game/game_manager.h"
#include "core/quality/quality_controller.h"
#include "engine/object/component_type.h"
#include "engine/render/camera.h"
#include "world/cached_scene_objects.h"
#include "world/grid/grid_system.h"
#include "world/terrain/map_plan.h"
#include "world/terrain/terrain_colliders.h"
#include "world/terrain/terrain_surface.h"

COMPONENT(Terrain, Renderer, (plan))

struct Terrain::Patch {
    GridRect squares; // the patch's squares in the plan's lattice
    gfx::Rect area;
    Bounds bounds;     // with room for the objects on the patch
    Ref<Mesh> surface; // null until the patch is seen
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

// Adds a surface to the items to draw. Its water rises and falls a little, so that its foam moves on the shores.
static void AddSurface(const Mesh& surface, std::vector<DrawItem>& items) {
    constexpr float ebb = 0.05f, radiansPerSecond = 1.1f;
    size_t first = items.size();
    AddAllParts(surface, surface.materials, {}, {}, items);
    for (DrawItem& item : std::span(items).subspan(first))
        if (item.material->GetShader().blend != Shader::Blend::None)
            item.place.origin.y = ebb * (float(std::sin(Time::now * radiansPerSecond)) - 1) / 2;
}

static bool IsCoveredByAThing(const TerrainScenery& plant) {
    auto* cell =
        GridSystem::Instance().GetGrid(/*outdoor=*/true, GridPos(Vec2{plant.place.origin.x, plant.place.origin.z}));
    return cell && cell->HasOccupant();
}

// Returns the opacity of a thing, from 0 to 1. The closer it is to the line from the camera to the point that must stay
// visible, the more transparent it gets. This includes things behind that point whose top is higher.
// `stage` is the radius of a space that is kept free in front of that point, for example during a conversation. The
// space narrows towards the camera, and things that reach into it aren't drawn at all. The wider the space is, the
// fewer things at its edge are half-transparent, because they would stay in view for the whole conversation.
static float AlphaOf(const TerrainScenery& thing, Vec3 seen, float stage, Vec3 camera) {
    constexpr float bodyInBounds = 0.3f; // the body's radius as a share of the bounds' width, which includes the shadow
    constexpr float faintest = 0.25f, reach = 0.5f, sharpest = 0.05f;
    const Vec3 way = camera - seen, middle = thing.place.origin - seen;
    const float along = (middle.x * way.x + middle.z * way.z) / std::max(way.x * way.x + way.z * way.z, 0.01f);
    if (along >= 1) return 1;
    const Vec3 nearest = seen + way * std::max(along, 0.f) - thing.place.origin;
    const float room = along > 0 ? stage * (1 - along) : 0;
    const float beside = Length(Vec2{nearest.x, nearest.z}) - bodyInBounds * thing.obstacle.Size().x - room;
    const float above = nearest.y - thing.obstacle.Size().y;
    const float edge = std::max(reach - stage / 2, sharpest);
    return std::clamp(1 - (reach - std::max(beside, above)) / edge, stage > 0 ? 0 : faintest, 1.f);
}

void Terrain::MakeSeeThrough(std::span<DrawItem> items, float alpha) const {
    for (DrawItem& item : items) {
        const std::string& shader = item.material->ShaderName();
        if (shader == "Particles/Additive") item.color.a *= alpha; // fades a lamp's glass, not its light on the ground
        if (shader != "Custom/Tree" && shader != "Custom/Prop") continue;
        auto& thin = transparentCopies[item.material];
        if (!thin) {
            thin = New<Material>(shader + " - Transparent");
            thin->CopyValues(*item.material);
        }
        item.material = thin.get();
        item.color.a = alpha;
    }
}

void Terrain::CollectScenery(const std::vector<TerrainScenery>& scenery, const Camera& camera, const Frustum& sight,
    std::vector<DrawItem>& items) const {
    constexpr float smallestGrassPixels = 6, simplerBelowPixels = 70;
    const auto quality = GameManager->Scene->QualityController;
    const bool showsGrass = !quality || quality->currentSetting.enableGrass;
    const float lamps = GlobalValues->GetFloat("_LampLuminance");
    const Vec4 seen = GlobalValues->GetVector("_SeenThroughScenery");
    const float stage = GlobalValues->GetFloat("_StageInScenery");
    const Vec3 eye = camera.object->WorldPosition();

    for (const TerrainScenery& one : scenery) {
        if (!sight.Sees(one.bounds)) continue;
        const Mesh* mesh = one.mesh.get();
        Color color = one.tint;
        switch (one.kind) {
        case TerrainScenery::Thing: break;
        case TerrainScenery::Tree:
            if (mesh->far && camera.IsSimplerMeshEnough(one.bounds, simplerBelowPixels)) mesh = mesh->far.get();
            break;
        case TerrainScenery::Grass:
            if (!showsGrass || camera.SizeInPixels(one.bounds) < smallestGrassPixels || IsCoveredByAThing(one))
                continue;
            break;
        case TerrainScenery::Shine:
            if (lamps <= 0) continue;
            color.a = lamps;
        }
        const size_t first = items.size();
        AddAllParts(*mesh, one.mesh->materials, one.place, color, items);
        const bool mayHideIt = one.kind != TerrainScenery::Grass;
        const float alpha = seen.w != 0 && mayHideIt ? AlphaOf(one, {seen.x, seen.y, seen.z}, stage, eye) : 1;
        if (alpha <= 0 && one.kind != TerrainScenery::Shine)
            items.erase(items.begin() + ptrdiff_t(first), items.end());
        else if (alpha < 1)
            MakeSeeThrough(std::span(items).subspan(first), alpha);
    }
}

void Terrain::Collect(const Camera& camera, std::vector<DrawItem>& items) const {
    const Frustum sight = camera.ViewFrustum();
    for (Patch& patch : patches) {
        if (!sight.Sees(patch.bounds)) continue;
        if (!patch.surface) {
            patch.surface = TerrainSurface(*mapPlan, patch.squares);
            patch.scenery = TerrainScenery::Within(*mapPlan, patch.area);
        }
        if (sight.Sees(patch.surface->LocalBounds())) AddSurface(*patch.surface, items);
        CollectScenery(patch.scenery, camera, sight, items);
    }
}
