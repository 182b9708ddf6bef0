// Components that show cells while the player is placing or selecting something. Each needs a MeshFilter and a
// MeshRenderer on the same object, and builds its mesh in local coordinates. Their templates are named FX_...Grid.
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
    void AdaptColorToSnow(); // changes the colour if the ground is white
};

// Shows the cells of the current town or room that have an attribute, except those with a site. The mesh is built in
// the first frame.
class RegionGrid final : public GridOverlay {
public:
    GridAttributes gridAttribute = GridAttributes::None;

    void Start() override;
    void GenerateMesh(GridAttributes gridAttr); // occupied cells are grey if GridSystem's occupant texture is open
};

// Shows the floor of the current room.
class IndoorRegionGrid final : public GridOverlay {
public:
    void Start() override { GenerateMesh(); }
    void GenerateMesh();
};

// Shows the cells in a rectangle that have a certain occupant.
class RanchRegionGrid final : public GridOverlay {
public:
    GridOccupants gridOccupant = GridOccupants::None;
    GridRect gridRect;

    void Start() override;
    void GenerateMesh(GridOccupants occupant, GridRect rect);
};

// Shows where a tutorial wants the player to place an object.
class RecommendGrid final : public GridOverlay {
public:
    Color recommendColor;

    void SetRecommendArea(GridRect rect, float height);
    void SetArea(GridRect rect, float height); // only changes the mesh, not the recommended area
    bool IsInRectByPos(Vec2 pos) const { return placeRect.IsInRectPos(pos); }
    float GetOriginHeight() const { return originHeight; }

private:
    GridRect placeRect;
    float originHeight = 0;
};

// Shows a frame around the selected object.
class FocusGrid final : public GridOverlay {
public:
    void GenerateMesh(int w, int h);
};

// Shows by its colour whether the object that the player is moving can be placed here.
class PlacementPreview : public GridOverlay {
public:
    Color validColor, invalidColor;

    void Awake() override;
    bool IsPlaceable() const { return isPlaceable; }

protected:
    void ShowPlaceability(Color color, bool isPossible);
    void ShowPlaceability(bool placeable, bool useCollider); // useCollider: the player can touch the preview
    void DrawOnTop();

private:
    Child<SceneObject> gridCollider{"Collider"};
    bool isPlaceable = false;
};

// Shows the cells that the object being placed would cover.
class PlacementGrid final : public PlacementPreview {
public:
    void Awake() override;
    void SetArea(GridRect placeRect, float height);
    void SetArea(GridRect placeRect, float height, Color color, bool isPossible);
    void SetArea(GridRect placeRect, float height, bool placeable, bool useCollider);
    void ShowCells(const std::vector<GridPos>& cells, float height, bool free); // uses validColor or invalidColor
};

// Shows the space that the object being placed would take up, from `height` to `height + depth`.
class PlacementCubeGrid : public PlacementPreview {
public:
    void Awake() override;
    void SetArea(GridRect placeRect, float depth, float height);
    void SetArea(GridRect placeRect, float depth, float height, Color color, bool isPossible);
    void SetArea(GridRect placeRect, float depth, float height, bool placeable, bool useCollider);
};

class PlacementHeightGrid final : public PlacementCubeGrid {};
