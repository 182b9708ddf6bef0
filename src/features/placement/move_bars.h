// The bars of buttons that the player uses while placing something. The current placing state handles their clicks.
#pragma once
#include "core/game/instance_id.h"
#include "engine/ui/element.h"
#include "engine/ui/grid_layout.h"
#include "ui/framework/items/price_view.h"
#include "ui/framework/popups/popup_base_tooltip.h"
#include "ui/states/placement/move_bar_options.h"

class MoveBar : public PopupBaseTooltip {
public:
    // Call this last, because it also adapts the bar to the visible buttons. isOffered: there is something to put down.
    void EnableOKButton(bool enable, bool isOffered = true);

    void OnClickPlace();
    void OnClickCancel();
    void OnClickRotate();
    void OnClickRetrieval();
    void OnNavigateBack() override { OnClickCancel(); }

protected:
    enum Afterwards { StayOpen, Shrinks };
    // Calls the function on the UI's current state, if that is a `State`. Does nothing if the bar isn't expanded.
    template<class State> void Forward(Afterwards afterwards, void (State::*operation)());

    void SetCancelText(bool isWaiting, bool hasPlaced);

    Child<GridLayout> buttonGrid{"Child/Buttons"};
    Child<SceneObject> placeButton{"Child/Buttons/Place"}, roateButton{"Child/Buttons/Rotate"};
    Child<SceneObject> retrievalButton{"Child/Buttons/Store"}, retrievalAllButton{"Child/Buttons/StoreAll"};

private:
    Child<SceneObject> placeOffButton{"Child/Buttons/PlaceOff"};
    Child<TextLabel> cancelText{"Child/Buttons/Cancel/Label"};
    Child<SpriteView> bgSprite{"Child/BG"};
};

class MoveOutdoorWidget final : public MoveBar {
public:
    static constexpr char Id[] = "MoveOutdoor Widget";
    // For a new object, the No of `targetInstance` is 0.
    void SetPlaceModeTarget(InstanceID targetInstance, MoveOutdoorOptions options);

    void OnClickRetrievalAll();
    void OnClickRemove();
    void OnClickMoving() { SetMarkedForMoving(true); }
    void OnClickMovingOff() { SetMarkedForMoving(false); }

private:
    void SetMarkedForMoving(bool marked);

    Child<SceneObject> removeButton{"Child/Buttons/Remove"};
    Child<SceneObject> movingButton{"Child/Buttons/Moving"}, movingOffButton{"Child/Buttons/MovingOff"};
    Child<SceneObject> priceTag{"Child/Buttons/Place/Tag"};
    Child<PriceView> price{"Child/Buttons/Place/Tag/Price"};
    Child<TextLabel> obstacleText{"Child/Buttons/PlaceOff/Label"};
};

class MoveIndoorWidget final : public MoveBar {
public:
    static constexpr char Id[] = "MoveIndoor Widget";
    void SetPlaceModeTarget(int64_t targetId, MoveIndoorOptions options); // `targetId` is 0 for a new object

    void OnClickRetrievalAll();
    void OnClickMoveUp();
    void OnClickMoveDown();
    void OnClickFillLinoleum();
    void OnClickFillWallPaper();

private:
    Child<SceneObject> moveUpButton{"Child/Buttons/Up"}, moveDownButton{"Child/Buttons/Down"};
    Child<SceneObject> fillLinoleumButton{"Child/Buttons/FillFloor"}, fillWallPaperButton{"Child/Buttons/FillWalls"};
};
