#pragma once
#include "engine/ui/element.h"
#include "engine/ui/grid_layout.h"

// The bubble above a factory or a specialty maker with finished products, with an icon for each kind. Hidden indoors,
// while the factory screen is open, and while the player is changing the avatar's look.
class FactoryCompleteWidget final : public Component {
public:
    static constexpr char Id[] = "FactoryComplete Widget";

    static constexpr float HeightOverFactory = 3.6f; // world units from the factory up to the tip of the bubble
    static constexpr float ViewHeight = 90;          // UI units from that tip to the top of the bubble

    // Shows the products in a bubble above `thing`. Creates the bubble if `bubble` is null, and destroys it if there
    // are no products.
    static void UpdateBubble(
        Ptr<SceneObject> thing, const std::vector<int32_t>& productRefs, Ptr<SceneObject>& bubble, float height = 2.5f);
    void ShowCompleteProducts(const std::vector<int32_t>& productRefs); // shows as many products as there are cells

    void Update() override;

private:
    Child<SceneObject> child{"Child"};
    Child<GridLayout> itemsGrid{"Child/Grid"};
    Child<SpriteView> background{"Child/BG"};
};
