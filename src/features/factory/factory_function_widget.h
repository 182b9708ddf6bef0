#pragma once
#include "engine/ui/element.h"
#include "features/factory/factory_skill_bar.h"
#include "protocol/names.h"
#include "ui/framework/buttons/tab_bar.h"
#include "ui/framework/items/price_view.h"
#include "ui/framework/items/t_item_grid.h"
#include "ui/framework/lists/scroll_grid.h"
#include "ui/framework/popups/popup_base_type1.h"

class NetMessageContext;

// Sells temporary skills and permanent skins for the kind of factory selected in its list.
class FactoryFunctionWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "Factory Function Widget";

    // Call this before the screen opens.
    void SetExternalFactory(int32_t factoryRefID) { selectedFactoryRefID = factoryRefID; }

    // Called by this screen's slots.
    void OnClickFactorySlot(int32_t factoryRefID);
    void OnClickSkinSlot(Ref<Blueprint::FactorySkin> skinRef);
    void OnClickSkillBuy(Ref<Blueprint::FactorySkill> skillRef, bool isRenew);
    void ShowSkillTolltip(Ref<Blueprint::FactorySkill> skillRef); // null: hides the tooltip

    void OnClickTab() { ChangeLayout(); }
    void OnClickSkinBuy();
    void OnClickSkinChange();
    void OnClickSkillRenew();
    void OnClickCloseSkillRenew();

protected:
    void OnUpdateView() override;
    void OnBeginShrink() override;

private:
    void ResetLayout();                                                  // refills the list of factories
    void ChangeLayout(Ref<Blueprint::FactorySkin> chosenSkin = nullptr); // fills the tab; null: selects the skin in use
    void ResetLayoutSkill();
    void ResetLayoutSkin(Ref<Blueprint::FactorySkin> chosenSkin);
    void UpdateSkinButtons();
    void SendSkillAdd(int32_t skillRefID);
    void SendSkinBuy(Ref<Blueprint::FactorySkin> skin);
    static void HandleResponseTo(Ref<NetMessageContext> request, Ref<Blueprint::FactorySkin> chosenSkin = nullptr);
    void ShowChange(Ref<Blueprint::FactorySkin> chosenSkin); // selects the skin; null: the one in use

    Child<TabBar> tabs{"Child/Tab"};
    Child<ScrollGrid> factoryGrid{"Child/Factories"};
    Child<TextLabel> heading{"Child/Text"};
    Child<SceneObject> skillView{"Child/Skills"};
    Child<ScrollGrid> skillGrid{"Child/Skills/List"};
    Child<FactorySkillTip> skillTooltip{"Child/Skills/Tooltip"};
    Child<SceneObject> skinView{"Child/Skins"};
    Child<ScrollGrid> skinGrid{"Child/Skins/List"};
    Child<TextureView> maskObject3D{"Child/Skins/Look/Picture"};
    Child<SceneObject> applied{"Child/Skins/Applied"};
    Child<SceneObject> apply{"Child/Skins/Apply"};
    Child<SceneObject> buy{"Child/Skins/Buy"};
    Child<TItemGrid> skinMaterials{"Child/Skins/Buy/Mat"};
    Child<PriceView> skinPrice{"Child/Skins/Buy/Button"};
    Child<SceneObject> skillRenewMsg{"Child/Renew"};
    Child<TItemGrid> renewMaterials{"Child/Renew/Items"};
    Child<PriceView> renewPrice{"Child/Renew/OK"};

    int32_t selectedFactoryRefID = 0; // 0: the first one in the list
    Ref<Blueprint::FactorySkin> selectedSkin;
    Ref<Blueprint::FactorySkill> skillToRenew;
};
