#pragma once
#include "engine/ui/grid_layout.h"
#include "features/shops/prop_store/theme_draw.h"
#include "ui/framework/buttons/t_button_enabler.h"
#include "ui/framework/items/price_view.h"
#include "ui/framework/lists/scroll_grid.h"
#include "ui/framework/popups/popup_base_type1.h"
#include "ui/framework/previews/model_preview.h"

class Record;

// The store of themed sets: a list of the sets, from which things are drawn, and what can be made of the pieces of one set.
class PropStoreWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "Prop Store Widget";
    Child<ScrollGrid> pickSetGrid{"Child/Sets"}, itemGrid{"Child/L"};

    // ---- sets
    void OnClickPickSetSlot(const StoreThemeSetData& set); // shows its pieces
    void OnChangePickSetView();                            // those of the set of the last draw
    void OnClickBackPickSetList();
    void Draw(ThemeDraw wanted); // the caller has seen to the price
    void FetchDataToGrids();

    // ---- a draw has been answered: the request calls these, and then the show begins
    void OnPickThemeShop(Ref<Record> answer);
    void OnPickThemeShopTutorial(Ref<Record> answer) { OnPickThemeShop(answer); }
    void DestroyEffectObj(); // the show is over

    // ---- pieces and decorations
    void OnClickStoreItemSlot(int index);
    void OnClickExchange(int32_t exchangeID, Ptr<SceneObject> slot);
    void OnClickBuy();

    // ---- ways to tickets, and to what is in store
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
    void EndShow();
    void ShowSets();
    void ShowPieces();
    void ShowItem();
    void UpdateTicketCount();

    bool tabPickItemView = false; // shows the pieces of a set
    std::vector<Ref<Blueprint::ThemeShopExchange>> themeExchangeList;
    int selectedIndex = 0;
    ThemeDraw lastDraw; // its set is also the selected one
    Ptr<SceneObject> pickEffectObj;

    Child<SceneObject> itemView{"Child/R"}, backButton{"Child/Back"}, tooltipShortcut{"Child/Shortcut"};
    Child<SceneObject> storageButton{"Child/Storage"};
    Child<SceneObject> bonus{"Child/Buff"}, buyButton{"Child/R/Buy"};
    Child<TextLabel> tickets{"Child/Ticket/Count"}, itemName{"Child/R/Label"};
    Child<ModelPreview> look{"Child/R/Look"};
    Child<GridLayout> specialties{"Child/R/Specialty"}; // the goods that the family of the chosen one makes
    Child<PriceView> price{"Child/R/Buy"};
    Child<TButtonEnabler> raftButton{"Child/Shortcut/Card/ShortCut1"};
};
