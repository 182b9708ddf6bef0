#pragma once
#include "engine/render/color.h"
#include "world/objects/object_controller.h"

class InteriorObject;

// The room that the player is in.
class InteriorController : public GridObjectController {
public:
    int32_t RefId() const { return room.refId; } // ID of the building's table row
    const std::string& ResName() const { return room.resName; }
    int BundleNumber() const { return room.bundleNumber; }

    void Spawn(); // throws if its template is missing
    void Despawn();
    Ptr<SceneObject> GetSceneObject() const override;

    struct GridData {
        Ref<CData::GridByteData> cells; // null: the room has none
        Vec2 offset{1, 1};
    };
    GridData GetIndoorGridData() const;
    GridData GetIndoorEdgeData() const;

    // These functions do nothing while the room isn't loaded.
    void ApplyLuminance(float pointLightValue, float glowValue);
    void ApplyYardDiffuseColor(Color diffuseColor);

protected:
    struct Room {
        int32_t refId;
        std::string resName;
        int bundleNumber;
        template<class Row> static Room Of(const Row& row) { return {row.ID, row.Interior, row.BundleNumber}; }
    };
    InteriorController(InstanceID interiorId, Room room) : GridObjectController(interiorId), room(std::move(room)) {}

    virtual void OnLoad();
    virtual void OnFree();
    Ptr<InteriorObject> interiorObject; // null while the room isn't loaded

private:
    const Room room;
};
