/*
 * Describes the building site for each kind of thing, mostly from the size of its footprint.
 * Ranches, factories and facilities start from StyleOfProducers and replace what differs, while
 * buildings fill in a style of their own. Fields that aren't set keep the defaults of the struct,
 * and those matter: a sinkDepth left at 0 makes the controller skip AddConstruction, so the thing
 * doesn't grow out of its scaffold.
 */
#include "world/construction/construction_style.h"
#include "foundation/text/format.h"
#include "protocol/town.h"
#include <algorithm>

static constexpr int largeSide = 8;

static int SmallerSide(const Orvo::GrSize& area) { return std::min(area.Width, area.Height); }

static ModelRef ScaffoldNamed(std::string name, int32_t poolID = 0) {
    return {.kind = ModelKinds::scaffolding, .name = std::move(name), .id = poolID, .asyncLoad = true};
}

// The smaller side decides: 6 by 10 cells get the 6b6 scaffold, 8 by 10 the 8b8 one.
static void UseLargeScaffolds(ConstructionStyle& style, const Orvo::GrSize& area) {
    std::string name = SmallerSide(area) < largeSide ? "UnderConstruction_6b6" : "UnderConstruction_8b8";
    style.working = ScaffoldNamed(name);
    style.finished = ScaffoldNamed(name + "_Done");
}

ConstructionStyle ConstructionStyle::OfBuilding(const Orvo::GrSize& area) {
    ConstructionStyle style;
    UseLargeScaffolds(style, area);
    style.riseDepth = style.sinkDepth = 2.5f;
    bool isLarge = area.Height == largeSide;
    style.dustEffect = Format("FX_UnderConstruct_{0}b{1}_Doing", area.Width, area.Height);
    style.fireEffect = isLarge ? "FX_FireWork_01_8b8" : "FX_FireWork_01_6b6";
    style.placeEffect = isLarge ? "FX_Place_8b8" : "FX_Place_6b6";
    style.turnsCrane = isLarge;
    style.flashesInHand = false;

    style.firstWorkerDelay = 0.1f;
    style.posts = Posts::ToolsByChance;
    // The division drops the remainder, so widths 6 and 7 both give 3. The workers then appear 3.5
    // from the centre along z and 4 along x.
    auto edge = float(area.Width / 2);
    style.rising = {.spawn = {edge + 0.5f, edge + 1}, .work = {1.5f, 1.5f}, .workOnRoof = 1.5f};
    style.standing = {.spawn = {3.5f, 3.5f}, .work = {2.3f, 2.3f}};
    return style;
}

static ConstructionStyle StyleOfProducers() {
    ConstructionStyle style;
    style.riseDepth = 1.5f;
    style.dustEffect = "FX_UnderConstruct_4b4_Doing";
    style.fireEffect = "FX_FireWork_01_4b4";
    style.placeEffect = "FX_Place";
    style.rising = {.spawn = {2, 2.2f}, .work = {1.5f, 1.8f}, .workOnRoof = 1};
    style.standing = {.spawn = {2.5f, 2.5f}, .work = {1.5f, 1.7f}};
    return style;
}

ConstructionStyle ConstructionStyle::OfRanch(const Orvo::GrSize& area) {
    auto style = StyleOfProducers();
    UseLargeScaffolds(style, area);
    style.working.asyncLoad = style.finished.asyncLoad = false;
    return style;
}

ConstructionStyle ConstructionStyle::OfFactory() {
    auto style = StyleOfProducers();
    style.working = ScaffoldNamed("UnderConstruction_4b4", /*poolID=*/30000);
    style.finished = ScaffoldNamed("UnderConstruction_4b4_Done", /*poolID=*/30001);
    style.sinkDepth = 2;
    return style;
}

// A square area always counts as having its own scaffold, so one must exist for each size in use.
// Of the oblong areas, only those listed do: 3 by 5 gives UnderConstruction_3b5, but 5 by 3 falls
// back to 1b1.
static std::string FacilityScaffoldName(const Orvo::GrSize& area) {
    constexpr std::pair<int, int> oblong[] = {{1, 2}, {1, 3}, {2, 1}, {2, 3}, {3, 1}, {3, 2}, {3, 5}};
    bool hasOwn = area.Width == area.Height || std::ranges::count(oblong, std::pair<int, int>(area.Width, area.Height));
    return hasOwn ? Format("UnderConstruction_{0}b{1}", area.Width, area.Height) : "UnderConstruction_1b1";
}

ConstructionStyle ConstructionStyle::OfFacility(const Orvo::GrSize& area) {
    auto style = StyleOfProducers();
    style.working = ScaffoldNamed(FacilityScaffoldName(area) + "_Doing_Pre");
    style.finished = ScaffoldNamed(FacilityScaffoldName(area));
    style.riseDepth = 0;
    // One worker if the smaller side has at least 4 cells, two if it has at least 6, three if it has at least 8.
    style.fewestWorkers = style.mostWorkers = std::clamp(SmallerSide(area) / 2 - 1, 0, 3);
    style.posts = Posts::Sockets;
    return style;
}
