#pragma once
#include "engine/math/vec2.h"
#include "engine/object/component.h"
#include "engine/rx/value.h"
#include <optional>

class AttachTemplateInstance;
class BezierSplineComponent;
class TrainStation;

// The component on the root of a map's ground. Refers to its permanent objects and opens the bridges and the railroad
// crossing depending on the level of the town's owner. A map may lack any of these objects.
//   auto board = GameManager->Scene->GetGround()->orderBoard->Get<OrderBoard>();
class Ground final : public Component {
public:
    Ptr<SceneObject> trainSocket, trainPlatformSocket;
    Vec2 clipXRangeForTrain; // the range of x between the tunnels, where the train is drawn
    Ptr<TrainStation> trainStation;

    std::vector<Ptr<SceneObject>> water;
    std::vector<Ptr<BezierSplineComponent>> waterFlowPath;      // downstream
    std::vector<Ptr<BezierSplineComponent>> riverPath, seaPath; // paths of schools of fish
    Ptr<BezierSplineComponent> waterPath;
    std::vector<Ptr<SceneObject>> bridgesBroken, bridgesUnbroken;
    Ptr<SceneObject> bridgeMain, dock, pond;
    Ptr<SceneObject> raftFleet; // created from a template such as "RaftFleet1" (for map 1); null without a dock

    Ptr<SceneObject> guildHouse, hotAirBalloon, orderBoard, roadShop, bingoBoard, fishguideBook, gacha, deliveryPot;
    Ptr<SceneObject> callDweller, callDwellerOrder, fameStatue, achievementStatue, puzzleBoard, artifactMixer;
    Ptr<AttachTemplateInstance> socketEventStore;
    Vec2 positionForAdvertLetter, positionForBrandPet, positionForFishingGuide, positionForInstallGuide;

    Value<float> LuminanceForPointLight, LuminanceForGlowVfx; // 0 on bright days

    void Awake() override;
    void ApplyLuminance(float pointLightValue, float glowValue);
    void UpdateBridge();
    void UpdateRailroad();
    void OnBeforeLoadingGrids(); // calls UpdateBridge and UpdateRailroad
    void UpdateEventStore();
    // Returns true if the town owner's level is high enough, and no tutorial is still going to open the crossing.
    static bool IsRailroadOpen();

    struct NearestOnPath {
        int segment;
        float squareDistance;
    };
    // Returns the path's segment that is nearest to the point, or nullopt if the point isn't beside any segment.
    static std::optional<NearestOnPath> GetNearestInfoFromPath(const BezierSplineComponent& path, Vec3 target);
    Vec3 GetWaterDirection(Vec3 target) const; // a unit vector, or 0 if the point isn't beside any waterFlowPath
};
