#pragma once
#include "state/avatar/shortfall.h"
#include "ui/framework/items/t_item_grid.h"

// What an upgrade takes, as in the piece StoreMaterials. Beside what is missing stands the way to it, which closes the screen.
class UpgradeMaterials final : public Component {
public:
    void Show(Shortfall::Materials needed);

private:
    void OnClickShowMe(int stuffRefID);
    Child<TItemGrid> grid{""};
};
