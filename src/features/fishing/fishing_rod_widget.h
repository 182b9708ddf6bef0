#pragma once
#include "engine/ui/grid_layout.h"
#include "protocol/names.h"
#include "ui/framework/popups/popup_base_type0.h"

// Offers fishing floats above the spot in the water that the player has tapped. The player drags one onto the spot.
// Each button's name is the ID of its goods.
class FishingRodWidget final : public PopupBaseType0 {
public:
    static constexpr char Id[] = "Fishing Rod Widget";
    static constexpr int MaxSlotPerPage = 6;
    // Returns the floats that the player's level allows, and those of the next level that adds any, best first.
    static std::vector<Ref<Blueprint::Stuff>> FloatsToShow();

    Blueprint::FishHabitat habitat = {}; // the kind of water at the spot

    void OnNextPage() { TurnTo(currentPage + 1); }
    void OnPrevPage() { TurnTo(currentPage - 1); }
    void OnNavigateBack() override;
    void OnDestroy() override;

protected:
    void OnUpdateView() override;

private:
    void TurnTo(int page);
    void AddButton(Ref<Blueprint::Stuff> stuffRef);
    void ReleaseButtons();

    int currentPage = 0, totalPage = 1;
    Child<GridLayout> buttons{"Child/Buttons"};
    Child<Element> background{"Child/Background"};
    Child<SceneObject> next{"Child/Next"}, previous{"Child/Prev"};
};
