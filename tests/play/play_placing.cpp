// The functions of PlayTest that place things in the town.
#include "engine/render/screen.h"
#include "features/placement/prop_select_widget.h"
#include "foundation/text/format.h"
#include "play/play_test.h"

// The lookup runs each time the spot is asked for its object, so the spot may be made before the
// catalogue opens. Until then it yields null.
Spot CatalogueCardOf(int32_t refID) {
    return {Format("the card of row {0}", refID), [refID] {
                auto catalogue = WidgetManager::Instance().Get<PropSelectWidget>();
                return catalogue ? catalogue->FindSlot(refID) : nullptr;
            }};
}

void PlayTest::OpenCatalogue(CatalogueTab tab) {
    WaitUntilCalm();
    if (State() != UIState::PlaceOutdoorReady) Tap("Main HUD Widget/FieldDeco");
    WaitUntilCalm();
    // Tapped only if another tab is remembered as the current one.
    if (CatalogueChoice::Remembered().currentTabIndex != tab)
        Tap(Format("PropSelect Widget/Tabs/{0}/Off", int(tab)).c_str());
}

void PlayTest::DragFromCatalogue(CatalogueTab tab, int32_t refID, GridPos cell) {
    constexpr float outOfTheCatalogue = 100; // pixels
    WaitUntilCalm();
    if (State() == UIState::PlaceOutdoorReady) Tap("PropSelect Widget/Close");
    BringCameraTo(*Spot(cell).PlaceInTown());
    OpenCatalogue(tab);
    ScrollTo(CatalogueCardOf(refID), "PropSelect Widget");
    Press(CatalogueCardOf(refID));
    // Leaves `finger` unchanged, so the next move, to the middle of the screen, sets it anew. The
    // step between them lets the game see the card leave the catalogue first.
    Input->Move(finger + Vec2{0, outOfTheCatalogue});
    Step();
    Input->Move(finger = Vec2{float(Screen->width), float(Screen->height)} / 2);
    Play(0.1f);
    if (State() != UIState::PlaceOutdoor) GiveUp(Format("The card of row {0} stays in the catalogue", refID));
    MoveFingerTo(cell);
    Release();
}

void PlayTest::PlaceFromCatalogue(CatalogueTab tab, int32_t refID, GridPos cell) {
    DragFromCatalogue(tab, refID, cell);
    Tap("MoveOutdoor Widget/Place");
    if (Spot("CrystalUseConfirm Widget").Object()) Tap("MoveOutdoor Widget/Place");
    WaitUntilCalm();
    // If the thing is still held once all is calm, it wasn't placed. Cancelling ends that state
    // before the catalogue is closed.
    if (State() == UIState::PlaceOutdoor) Tap("MoveOutdoor Widget/Cancel");
    Tap("PropSelect Widget/Close");
    WaitUntilCalm();
}

void PlayTest::PickUp(Spot thing) {
    // Determined before the press, while the player's whereabouts are still those in which the
    // thing is touched.
    const auto holding = Data().IsOutdoor() ? UIState::PlaceOutdoorSelect : UIState::PlaceIndoorSelect;
    Press(thing);
    WaitUntil(
        thing.Description() + " is picked up", [=] { return State() == holding; },
        /*seconds=*/2);
}
