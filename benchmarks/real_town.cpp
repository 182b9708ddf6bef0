/*
 * Brings the game into a town with the wanted number of objects and characters. The constructor
 * logs in, adds decorations to the service's records, logs in again to load them, and then invites
 * guests. Game and service take turns: Play and Arrive pump the service after each frame, so that
 * it can answer while they wait.
 */
#include "real_town.h"
#include "app/startup/game_flow.h"
#include "characters/base/character_base.h"
#include "core/config/game_config.h"
#include "core/game/game_manager.h"
#include "engine/app/application.h"
#include "engine/app/log.h"
#include "engine/device/device_info.h"
#include "engine/object/scene.h"
#include "foundation/math/math_functions.h"
#include "jobs/session/login_contexts.h"
#include "jobs/session/scene_helper.h"
#include "protocol/artifact.h"
#include "protocol/avatar.h"
#include "protocol/interior.h"
#include "protocol/table.h"
#include "services/rules/player.h"
#include "state/data_manager.h"
#include "step_until.h"
#include "world/cached_scene_objects.h"
#include "world/camera/camera_controller.h"
#include "world/grid/grid_system.h"
#include "world/objects/ground_casts.h"

static constexpr Vec3 busyPlace{-25, 0, 25};

RealTown::RealTown(int things, int characters) {
    Log::console = [](const LogLine& line) { // prints only errors among the results
        if (line.type != LogType::Log && line.type != LogType::Warning)
            std::fprintf(stderr, "%s\n", line.FullText().c_str());
    };
    Application::SetDataFolder(data.path);
    GameConfig::Build->EntryMetaUrl = service.Url();
    ThisDevice->network = [] { return Reachability::LocalNetwork; };
    // Decorate needs a loaded town, because it reads the land from GridSystem and the number of
    // things from DataManager.
    LogIn();
    Decorate(things);
    // The decorations exist only in the service's records until the town is loaded again.
    LogIn();
    if (Things() < things) throw std::runtime_error("Some objects are missing");
    // Characters that are already there count, too: with 12 of 30, 18 guests come. A negative
    // difference invites nobody.
    Invite(characters - Characters());
    LookAt(busyPlace);
    Play(3);
}

void RealTown::LookAt(Vec3 place) {
    auto camera = GameManager->Scene->CameraController;
    camera->ReleaseLookAtTarget();
    camera->SetLookAtGround(place);
    camera->FlushCamera();
}

int RealTown::Things() {
    auto& d = DataManager::Instance();
    return int(d.Buildings.size() + d.Farms.size() + d.Ranches.size() + d.Factories.size() + d.Facilities.size() +
               d.Trees.size() + d.FieldDecos.size() + d.NamePlates.size());
}

// The && turns the result of Get into 0 or 1, so an object counts once, and only while it is
// active.
int RealTown::Characters() {
    int count = 0;
    for (auto& root : Scene::Roots())
        root->ForEach([&](auto& object) { count += object.Active() && object.template Get<CharacterBase>(); });
    return count;
}

// Log::console belongs to the whole program, so the hook would otherwise outlast this object.
RealTown::~RealTown() { Log::console = nullptr; }

void RealTown::NextFrame() { Scene::RunFrame(1 / 60.f); }

// Measures game time, not real time: 2 seconds are about 120 frames of 1/60, however long they
// take. A frame that doesn't advance Time::now would keep the loop running forever.
void RealTown::Play(float seconds, const Action<>& frame) {
    for (double end = Time::now + seconds; Time::now < end; service.Pump()) frame();
}

void RealTown::Arrive(const Action<>& frame) {
    auto isThere = [] {
        return GameManager->IsTownActive() && DataManager::Instance().TownLoadFinished &&
               !SceneHelper::FindSceneTransition();
    };
    auto step = [&] {
        frame();
        service.Pump();
    };
    if (!StepUntil(isThere, step)) throw std::runtime_error("The town hasn't been loaded");
}

void RealTown::LogIn(const Action<>& frame) {
    Scene::Load("FrontendMenu");
    // Without this frame, the old town could still meet the conditions in Arrive, which would then
    // return too early.
    NextFrame(); // leaves the town
    Arrive(frame);
}

void RealTown::Visit(int64_t townID) {
    GameFlow::VisitAnotherTown(New<AuthCtxVisitTown>(townID, Rules::MainTownRef, /*tryVisitHouse=*/false));
    Arrive(NextFrame);
}

namespace {
using Kinds = std::vector<Ref<Blueprint::Artifact>>;
constexpr auto facing = Blueprint::Direction::South;

void AddDecoration(int32_t kind, Ref<Orvo::GrPos> place) {
    auto decorations = Rules::MyTown().FieldDecoList;
    auto no = Rules::NextNo(decorations, &Orvo::FieldDeco::FieldDecoNo);
    Rules::Add(decorations, Rules::Make<Orvo::FieldDeco>(no, kind, Rules::MainTownRef, place, facing));
}

// Checks and occupies the cells in one go, so that the next call can't use them again. It creates
// no object, and changes nothing if it returns false.
bool TakeRoom(const Blueprint::Artifact& kind, int x, int y) {
    PlacementData place(/*isOutdoor=*/true, {x, y}, facing);
    // Must come before the next line, which reads the size and pivot that this sets.
    place.SetSizeOffset(kind.Area, kind.PivotOffset);
    GridRect cells = MathFunctions::GetGridRectBySize(x, y, facing, place.AreaSize, place.PivotOffset);
    auto& grids = GridSystem::Instance();
    if (!grids.IsPlaceable(/*outdoor=*/true, cells)) return false;
    grids.SetOccupied(/*outdoor=*/true, cells, GridOccupants::Prop);
    return true;
}

// Places `count` decorations wherever there is room, of each kind in turn. Returns how many found no room.
int Scatter(const Kinds& kinds, int count) {
    const GridRect land = GridSystem::Instance().GetCells(/*outdoor=*/true);
    for (int y = land.yMin; y <= land.yMax; ++y)
        for (int x = land.xMin; x <= land.xMax && count > 0; ++x) {
            // The count falls only after a success, so a kind without room is tried again at the
            // next cell. With 5 left and 3 kinds, the order is 2, 1, 0, 2, 1. An empty list needs
            // a count of 0, or this would divide by zero.
            auto& kind = *kinds[size_t(count) % kinds.size()];
            if (!TakeRoom(kind, x, y)) continue;
            AddDecoration(kind.ID, Rules::Make<Orvo::GrPos>(x, y));
            --count;
        }
    return count;
}
}

void RealTown::Decorate(int things) {
    constexpr int aDaysIncome = 15000; // nobody buys the same decoration twice at this price
    Kinds kinds, small, wonders;
    for (auto [id, row] : Table<Blueprint::Artifact>()) {
        if (row->Type == Blueprint::ArtifactType::NamePlate) continue;
        (row->PriceCoin < aDaysIncome ? kinds : wonders).push_back(row);
        // Kinds of one cell are in this list as well as in one of the other two.
        if (row->Area->X == 1 && row->Area->Y == 1) small.push_back(row);
    }
    service.ActAs(player, player, [&] {
        // Scatter returns what is left over: if 2 of 12 find no room, 10 are standing.
        const int oneOfEach = int(wonders.size()), wondersStanding = oneOfEach - Scatter(wonders, oneOfEach);
        // The inner call runs first, and what it can't place is tried again with kinds of one
        // cell, which fit into gaps. If the town already has enough, nothing is placed and left
        // isn't positive.
        int left = Scatter(small, Scatter(kinds, things - Things() - wondersStanding));
        auto standing = Rules::MyTown().FieldDecoList;
        // The land is full, but the service allows several decorations in the same place.
        for (size_t i = standing.size(); left > 0; --left) {
            // Goes back from the last decoration that stood before the copying, so there must be
            // at least as many as are left.
            auto other = standing[--i];
            AddDecoration(other->ArtifactRef, other->Pos);
        }
    });
}

// Visitor 7 is in column 2 of row 1, at x = -25 - 5 + 4 = -26 and z = 25 - 8 + 3 = 20. On odd
// walks, x is 3 more.
static Vec2 PlaceOf(size_t visitor, int walk) {
    constexpr int inARow = 5;
    return {busyPlace.x - 5 + 2 * float(visitor % inARow) + float(walk % 2) * 3,
        busyPlace.z - 8 + 3 * float(visitor / inARow)};
}

void RealTown::Invite(int count) {
    for (int i = 0; i < count; ++i) {
        int64_t id = player + 10000 * (i + 1);
        visitors.push_back(std::make_unique<Guest>(service, id, player, [this] { Play(1 / 60.f); }));
        visitors.back()->Send(visitors.back()->SpawnAt(PlaceOf(size_t(i), 0), MathFunctions::InvalidHeight));
    }
}

void RealTown::MoveVisitors() {
    // Guests appear at the places of walk 0, so the number must change first, or they would be
    // sent to where they stand.
    ++walks;
    for (size_t i = 0; i < visitors.size(); ++i) visitors[i]->Send(visitors[i]->MoveTo(PlaceOf(i, walks)));
}
