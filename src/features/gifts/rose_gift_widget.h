#pragma once
#include "engine/ui/element.h"
#include "ui/framework/buttons/t_button_enabler.h"
#include "ui/framework/buttons/t_spinner.h"
#include "ui/framework/effects/state_marks.h"
#include "ui/framework/items/t_item_view.h"
#include "ui/framework/pictures/portrait_view.h"
#include "ui/framework/popups/popup_base_type1.h"

// A gift of roses. A guest chooses their kind and number, and leaves them in the town. The owner of the town sees who
// they are from.
class RoseGiftWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "Rose Gift Widget";
    void SetWriteMode() { detail = nullptr; }
    void SetReadMode(int posyNo, Ref<Orvo::PosyDetail> received);

    void OnClickPinkRose() { Choose(/*red=*/false); }
    void OnClickRedRose() { Choose(/*red=*/true); }
    void OnChangeCount() { ShowCounts(); }
    void OnClickPlus100();
    void OnClickMinus100();
    void OnClickGiftRose();
    void OnClickRoseShop();

    void OnClickReceive();
    void OnClickInfo();
    void OnClickVisit();
    void OnClickClose() override;

protected:
    void OnUpdateView() override;

private:
    void ShowReceivedRoses();
    void Choose(bool red);
    void ResetCurTicketCount(); // sets the count to 1, or to 0 if the player has no such roses
    void ShowCounts();
    int OwnedCount() const; // how many roses of the chosen kind the player has

    int no = 0;
    Ref<Orvo::PosyDetail> detail; // null in write mode
    bool isSelectRedRose = false;

    Child<SceneObject> writeView{"Child/Write"}, readView{"Child/Read"};
    Child<TItemView> pink{"Child/Write/Pink/Slot"}, red{"Child/Write/Red/Slot"};
    Child<TextLabel> pinkLeft{"Child/Write/Pink/Left"}, redLeft{"Child/Write/Red/Left"};
    Child<SceneObject> pinkMark{"Child/Write/Pink/Mark"}, redMark{"Child/Write/Red/Mark"};
    Child<TSpinner> count{"Child/Write/Count"};
    Child<TButtonEnabler> plus100{"Child/Write/Plus100"}, minus100{"Child/Write/Minus100"}, give{"Child/Write/Give"};
    Child<TextLabel> hint{"Child/Write/Hint"}, about{"Child/Write/About"};

    Child<TextLabel> from{"Child/Read/Who"}, kind{"Child/Read/Kind"};
    Child<PortraitView> profile{"Child/Read/Profile"};
    Child<TItemView> roses{"Child/Read/Roses"};
    Child<SceneObject> visit{"Child/Read/Visit"}, opens{"Child/Read/Opens"};
};
