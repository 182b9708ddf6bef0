// What shows cells to the player who places or chooses something. Each needs a MeshFilter and a MeshRenderer beside
// it, and builds its mesh in its object's frame. Their templates are the FX_...Grid ones.
#pragma once
#include "engine/object/component.h"
#include "engine/render/color.h"
#include "foundation/math/grid_pos.h"
#include "world/grid/grid.h"

class Mesh;

class GridOverlay : public Component {
public:
    void Awake() override;
    void SetColor(Color color);

protected:
    Mesh& OwnMesh() const;
    void StandOutFromSnow(); // for white cells
};

// The cells of the town or room on screen that have an attribute, without those of sites. Built at its first frame.
class RegionGrid final : public GridOverlay {
public:
    GridAttributes gridAttribute = GridAttributes::None;

    void Start() override;
    void GenerateMesh(GridAttributes gridAttr); // taken cells are grey while the occupant texture is open
};

// The floor of the room on screen.
class IndoorRegionGrid final : public GridOverlay {
public:
    void Start() override { GenerateMesh(); }
    void GenerateMesh();
};

// The cells within a rectangle that have an occupant.
class RanchRegionGrid final : public GridOverlay {
public:
    GridOccupants gridOccupant = GridOccupants::None;
    GridRect gridRect;

    void Start() override;
    void GenerateMesh(GridOccupants occupant, GridRect rect);
};

// Where a guide wants a thing to be put.
class RecommendGrid final : public GridOverlay {
public:
    Color recommendColor;

    void SetRecommendArea(GridRect rect, float height);
    void SetArea(GridRect rect, float height); // the mesh alone
    bool IsInRectByPos(Vec2 pos) const { return placeRect.IsInRectPos(pos); }
    float GetOriginHeight() const { return originHeight; }

private:
    GridRect placeRect;
    float originHeight = 0;
};

// A frame around a chosen thing.
class FocusGrid final : public GridOverlay {
public:
    void GenerateMesh(int w, int h);
};

// Tells by its colour whether the thing that the player moves may stand here.
class PlacementPreview : public GridOverlay {
public:
    Color validColor, invalidColor;

    void Awake() override;
    bool IsPlaceable() const { return isPlaceable; }

protected:
    void ShowResult(Color color, bool isPossible);
    void ShowResult(bool placeable, bool useCollider); // useCollider: the preview can be touched from now on
    void DrawOverTheRest();

private:
    Child<SceneObject> gridCollider{"Collider"};
    bool isPlaceable = false;
};

// The cells that it would cover.
class PlacementGrid final : public PlacementPreview {
public:
    void Awake() override;
    void SetArea(GridRect placeRect, float height);
    void SetArea(GridRect placeRect, float height, Color color, bool isPossible);
    void SetArea(GridRect placeRect, float height, bool placeable, bool useCollider);
    void ShowCells(
        const std::vector<GridPos>& cells, float height, bool free); // of that area, in the colour of the result
};

// The room that it would take, from `height` up by `depth`.
class PlacementCubeGrid : public PlacementPreview {
public:
    void Awake() override;
    void SetArea(GridRect placeRect, float depth, float height);
    void SetArea(GridRect placeRect, float depth, float height, Color color, bool isPossible);
    void SetArea(GridRect placeRect, float depth, float height, bool placeable, bool useCollider);
};

class PlacementHeightGrid final : public PlacementCubeGrid {};
