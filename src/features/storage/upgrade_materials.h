#pragma once
#include "state/avatar/shortfall.h"
#include "ui/framework/items/t_item_grid.h"

// The materials for an upgrade. Its template is the StoreMaterials piece in assets/templates. If a material is missing,
// a button closes the screen and shows where to get it.
class UpgradeMaterials final : public Component {
public:
    void Show(Shortfall::Materials needed);

private:
    void OnClickShowMe(int stuffRefID);
    Child<TItemGrid> grid{""};
};
