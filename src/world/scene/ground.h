#pragma once
#include "engine/math/vec2.h"
#include "engine/object/component.h"
#include "engine/rx/value.h"
#include <optional>

class AttachTemplateInstance;
class BezierSplineComponent;
class TrainStation;

// On the root of a map's ground: names what stands there for good, and opens bridges and crossing by the level of the
// town's owner. A map may lack any of it.
//   auto board = GameManager->Scene->GetGround()->orderBoard->Get<OrderBoard>();
class Ground final : public Component {
public:
    Ptr<SceneObject> trainSocket, trainPlatformSocket;
    Vec2 clipXRangeForTrain; // between the tunnels
    Ptr<TrainStation> trainStation;

    std::vector<Ptr<SceneObject>> water;
    std::vector<Ptr<BezierSplineComponent>> waterFlowPath;      // downstream
    std::vector<Ptr<BezierSplineComponent>> riverPath, seaPath; // of schools of fish
    Ptr<BezierSplineComponent> waterPath;
    std::vector<Ptr<SceneObject>> bridgesBroken, bridgesUnbroken;
    Ptr<SceneObject> bridgeMain, dock, pond;
    Ptr<SceneObject> raftFleet; // "RaftFleet1" for map 1, made by a ground with a dock

    Ptr<SceneObject> guildHouse, hotAirBalloon, orderBoard, roadShop, bingoBoard, fishguideBook, gacha, deliveryPot;
    Ptr<SceneObject> callDweller, callDwellerOrder, fameStatue, achievementStatue, puzzleBoard, artifactMixer;
    Ptr<AttachTemplateInstance> socketEventStore;
    Vec2 positionForAdvertLetter, positionForBrandPet, positionForFishingGuide, positionForInstallGuide;

    Value<float> LuminanceForPointLight, LuminanceForGlowVfx; // 0 by day

    void Awake() override;
    void ApplyLuminance(float pointLightValue, float glowValue);
    void UpdateBridge();
    void UpdateRailroad();
    void OnBeforeLoadingGrids(); // both
    void UpdateEventStore();
    static bool IsRailroadOpen(); // by the level of the town's owner, to whom a lesson opens it while lessons play

    struct NearestOnPath {
        int segment;
        float squareDistance;
    };
    // Nothing when the point lies beside none of its segments.
    static std::optional<NearestOnPath> GetNearestInfoFromPath(const BezierSplineComponent& path, Vec3 target);
    Vec3 GetWaterDirection(Vec3 target) const; // of length 1; 0 where no water flows
};
