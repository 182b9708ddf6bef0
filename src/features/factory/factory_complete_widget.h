#pragma once
#include "engine/ui/element.h"
#include "engine/ui/grid_layout.h"

// The bubble over a factory or a specialty maker whose products wait: an icon for each kind. It is hidden indoors, while
// the factory screen is open, and while the player looks at himself.
class FactoryCompleteWidget final : public Component {
public:
    static constexpr char Id[] = "FactoryComplete Widget";

    static constexpr float HeightOverFactory = 3.6f; // of its tail's tip, in the town
    static constexpr float ViewHeight = 90;          // above that tip, on the screen

    // Makes or refills the bubble that the thing's controller keeps in `bubble`; without goods, destroys it.
    static void ShowOver(
        Ptr<SceneObject> thing, const std::vector<int32_t>& productRefs, Ptr<SceneObject>& bubble, float height = 2.5f);
    void ShowCompleteProducts(const std::vector<int32_t>& productRefs); // as many as it has cells for

    void Update() override;

private:
    Child<SceneObject> child{"Child"};
    Child<GridLayout> itemsGrid{"Child/Grid"};
    Child<SpriteView> background{"Child/BG"};
};
