// The wardrobe in cases that no play covers: for a mannequin, and while a tutorial points at a hat.
#include "core/game/instance_id.h"
#include "features/tutorials/cutscene_manager.h"
#include "features/wardrobe/avatar_equip_widget.h"
#include "protocol/outfit.h"
#include "records.h"
#include "screen_test.h"
#include "state/avatar/character_appearence_data.h"
#include "ui/framework/layout/t_follow_transform.h"
#include "ui/framework/overlays/arrow_widget.h"

namespace {
class WardrobeTest : public ScreenTest {
protected:
    // The numbers are those of the equipment in the bags below, so a piece can be compared with a
    // slot's item directly.
    enum Piece { Dungarees = 10001, StrawHat = 10400, Cap = 10401 };

    WardrobeTest() {
        for (const char* bag :
            {"'ClothBagType':'Body','ClothBagRef':301,'ItemList':[{'EquipmentRef':10001,'ItemCount':1}]",
                "'ClothBagType':'HeadAcc','ClothBagRef':101,'ItemList':[{'EquipmentRef':10400,'ItemCount':1},"
                "{'EquipmentRef':10401,'ItemCount':1}]"})
            me->ClothBagList.push_back(MakeRecord<Orvo::ClothBag>(bag));
        // The player wears the only body piece and one of the two hats, which leaves the cap as
        // the only piece not worn.
        for (int32_t worn : {Dungarees, StrawHat}) me->Appearence->SetEquipment(worn);
    }
    static Ptr<AvatarEquipWidget> OpenFor(IdentifierType target) {
        auto screen = WidgetManager::Instance().Show<AvatarEquipWidget>();
        screen->SetTargetID({target, 1});
        // Gives the screen time to open and fill its grid before cells are counted or arrows
        // looked up.
        RunFrames(60);
        return screen;
    }
    static size_t Cells(Ptr<AvatarEquipWidget> screen) {
        return screen->Find("Child/Slots")->Get<ScrollGrid>()->Count();
    }
};

TEST_F(WardrobeTest, AMannequinCanBeUndressedWithoutUndressingThePlayer) {
    // The body bag holds one piece, so the player gets one cell. The mannequin gets one more
    // below.
    EXPECT_EQ(Cells(OpenFor(IdentifierType::Avatar)), 1u);
    auto screen = OpenFor(IdentifierType::Mannequin);
    screen->ForceUpdateView();
    EXPECT_EQ(TextOf(screen->Find("Child/Title")), "Mannequin");
    EXPECT_EQ(Cells(screen), 2u);
    // The first of the mannequin's two cells is tapped while the player wears the dungarees. If
    // this undressed the player, a request would be sent.
    screen->OnClickItemSlot(0);
    DeliverResponses();
    EXPECT_EQ(sent, Texts());
}

TEST_F(WardrobeTest, ATutorialPointsAtTheFirstHatThatIsNotWorn) {
    // Has to come before the screen opens: the same screen then shows the hats, where it otherwise
    // starts with the single body piece.
    CutsceneManager::Instance().ChangeToTutorialState(true);
    auto screen = OpenFor(IdentifierType::Avatar);
    auto hats = screen->Find("Child/Slots")->Get<ScrollGrid>();
    // Two hats fill three cells, and the cap is in the last one. The straw hat is worn, so the
    // arrow has to pass it by and follow cell 2.
    ASSERT_EQ(hats->Count(), 3u);
    EXPECT_EQ(hats->Cell(2)->Get<AvatarEquipSlot>()->ItemRef(), Cap);
    auto arrow = WidgetManager::Instance().Get<ArrowWidget>(ArrowWidget::OnWidget);
    EXPECT_EQ(arrow->Get<TFollowTransform>()->target, hats->Cell(2));
}
}
