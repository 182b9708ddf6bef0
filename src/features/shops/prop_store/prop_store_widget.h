#pragma once
#include "engine/ui/grid_layout.h"
#include "features/shops/prop_store/theme_draw.h"
#include "ui/framework/buttons/t_button_enabler.h"
#include "ui/framework/items/price_view.h"
#include "ui/framework/lists/scroll_grid.h"
#include "ui/framework/popups/popup_base_type1.h"
#include "ui/framework/previews/model_preview.h"

class Record;

// The store of themed sets. Its first page lists the sets, from which the player can draw prizes. Its second page shows
// the pieces of one set, and what they can be exchanged for.
class PropStoreWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "Prop Store Widget";
    Child<ScrollGrid> pickSetGrid{"Child/Sets"}, itemGrid{"Child/L"};

    // ---- sets
    void OnClickPickSetSlot(const StoreThemeSetData& set); // shows the pieces of the set
    void OnChangePickSetView();                            // shows the pieces of the selected set
    void OnClickBackPickSetList();
    void SendDraw(ThemeDraw wanted); // the caller must check that the player can pay
    void FetchDataToGrids();

    // ---- the animation of a draw
    // The first two functions are called when the response to a draw arrives.
    void OnPickThemeShop(Ref<Record> response);
    void OnPickThemeShopTutorial(Ref<Record> response) { OnPickThemeShop(response); }
    void DestroyEffectObj(); // ends the animation

    // ---- pieces and decorations
    void OnClickStoreItemSlot(int index);
    void OnClickExchange(int32_t exchangeID, Ptr<SceneObject> slot);
    void OnClickBuy();

    // ---- links to tickets and to the storage
    void ShowTooltipDesc(Ptr<SceneObject> target);
    void OnHideTooltip();
    void OnClickGoBoatOrder();
    void OnClickGoTicketShop();
    void OnClickTicketBuy();
    void OnClickStorageBtn();

protected:
    void OnSetupView() override;
    void OnUpdateView() override { FetchDataToGrids(); }
    void OnBeginShrink() override;

private:
    std::vector<StoreThemeSetData> SetsOnOffer() const;
    void EndDrawEffect();
    void ShowSets();
    void ShowPieces();
    void UpdateItem();
    void UpdateTicketCount();

    bool tabPickItemView = false; // shows the pieces of a set, not the list of sets
    std::vector<Ref<Blueprint::ThemeShopExchange>> themeExchangeList;
    int selectedIndex = 0;
    ThemeDraw lastDraw; // the selected set, with the grade of the last draw
    Ptr<SceneObject> pickEffectObj;

    Child<SceneObject> itemView{"Child/R"}, backButton{"Child/Back"}, tooltipShortcut{"Child/Shortcut"};
    Child<SceneObject> storageButton{"Child/Storage"};
    Child<SceneObject> bonus{"Child/Buff"}, buyButton{"Child/R/Buy"};
    Child<TextLabel> tickets{"Child/Ticket/Count"}, itemName{"Child/R/Label"};
    Child<ModelPreview> look{"Child/R/Look"};
    Child<GridLayout> specialties{"Child/R/Specialty"}; // the goods that the selected specialty maker can make
    Child<PriceView> price{"Child/R/Buy"};
    Child<TButtonEnabler> raftButton{"Child/Shortcut/Card/ShortCut1"};
};
