#include "features/craft_shop/craft_list_widget.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "protocol/artifact.h"
#include "protocol/avatar.h"
#include "protocol/craft.h"
#include "protocol/interior.h"
#include "protocol/lookup.h"
#include "protocol/outfit.h"
#include "state/avatar/character_appearence_data.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/tables/category_tabs.h"
#include "ui/framework/items/t_item_view.h"
#include "ui/framework/previews/look_views.h"
#include <array>

COMPONENT(CraftListWidget, PopupBaseType1, (), (OnClickTab, SelectCategory))

namespace {
struct CraftKind {
    Blueprint::CraftDesignType type;
    TItemType itemType;
    const char* textPrefix; // of its categories
    int categories;         // besides "all"
    std::string (*iconOf)(int category);
};

constexpr std::array<CraftKind, 3> CraftKinds{{
    {Blueprint::CraftDesignType::Equipment, TItemType::Equipment, "AllCategory_Cloth_", 3,
        DataHelper::ConvertNumToClothIconName},
    {Blueprint::CraftDesignType::Furniture, TItemType::Furniture, "AllCategory_Furniture_", 6,
        DataHelper::ConvertNumToFurnitureIconName},
    {Blueprint::CraftDesignType::Artifact, TItemType::Artifact, "AllCategory_Artifact_", 6,
        DataHelper::ConvertNumToArtifactIconName},
}};

int TabOfKind(Blueprint::CraftDesignType type) { // the first for one that has none
    auto kind = std::ranges::find(CraftKinds, type, &CraftKind::type);
    return kind == CraftKinds.end() ? 0 : int(kind - CraftKinds.begin());
}

int CategoryOf(TItem product) { // 0: it is only listed among all
    using namespace DataHelper;
    if (product.type == TItemType::Equipment)
        return ConvertClothSocketToNum(OrNew(Row<Blueprint::Equipment>(product.itemRef))->Socket);
    if (product.type == TItemType::Furniture)
        return ConvertFurnitureTypeToNum(OrNew(Row<Blueprint::Furniture>(product.itemRef))->Fillter);
    return ConvertArtifactTypeToNum(OrNew(Row<Blueprint::Artifact>(product.itemRef))->Type);
}
}

TItem CraftListWidget::ProductOf(const Blueprint::CraftDesign& design) {
    return {CraftKinds[size_t(TabOfKind(design.Type))].itemType, design.Product, 1};
}

int CraftListWidget::DesignsHeld(const Blueprint::CraftDesign& design) {
    return TItem{TItemType::Ticket, design.ID}.Owned();
}

size_t CraftListWidget::TabIndex() const { return size_t(curTabIndex); }

void CraftListWidget::UpdateView(Blueprint::CraftDesignType designType, int32_t itemRef) {
    curTabIndex = TabOfKind(designType);
    selectedItemRefId = itemRef;
}

void CraftListWidget::OnUpdateView() {
    tabs->Select(curTabIndex);
    title->StringID = TitleKey();
    UpdateCategory();
    ResetLayout();
}

void CraftListWidget::OnBeginShrink() {
    preview->Clear();
    figure->texture = nullptr;
    LookViews::Instance().StopAvatarLookView();
}

void CraftListWidget::OnClickTab() {
    curTabIndex = tabs->Current();
    list->ScrollToStart();
    OnUpdateView();
}

void CraftListWidget::SelectCategory() {
    selectedDesign = nullptr;
    list->ScrollToStart();
    ResetLayout();
}

void CraftListWidget::UpdateCategory() {
    auto& kind = CraftKinds.at(TabIndex());
    std::string prefix = kind.textPrefix;
    std::vector texts{StringUtil::GetUIString(prefix + "Title")};
    std::vector<std::string> icons{""};
    for (int n = 1; n <= kind.categories; ++n) {
        texts.push_back(StringUtil::GetUIString(prefix + std::to_string(n - 1)));
        icons.push_back(kind.iconOf(n));
    }
    category->SetOptions(texts);
    category->SetIcons(icons);
}

bool CraftListWidget::IsListed(const Blueprint::CraftDesign& design) const {
    if (design.Type != CraftKinds.at(TabIndex()).type) return false;
    return category->Current() == 0 || category->Current() == CategoryOf(ProductOf(design));
}

void CraftListWidget::ResetLayout() {
    isRequestLock = false;
    std::vector<Design> listed;
    for (auto [id, design] : Table<Blueprint::CraftDesign>()) {
        if (!IsListed(*design)) continue;
        listed.push_back(design);
        if (design->Product == selectedItemRefId) selectedDesign = design;
    }
    Sort(listed);
    list->Fill(listed, [SELF](Ptr<SceneObject> cell, Design design) { ShowCell(cell, design); });
    details->SetActive(!listed.empty());
    if (listed.empty()) return SelectDesignSlot(nullptr);

    auto chosen = std::ranges::find(listed, selectedDesign);
    if (chosen == listed.end()) chosen = listed.begin();
    if (std::exchange(selectedItemRefId, 0) != 0) list->ScrollToCell(size_t(chosen - listed.begin()));
    SelectDesignSlot(*chosen);
}

void CraftListWidget::ShowCell(Ptr<SceneObject> cell, Design design) {
    cell->Get<PushButton>()->onClick = [SELF, design] { SelectDesignSlot(design); };
    cell->Get<TItemView>()->SetItem(ProductOf(*design));
    cell->Find("Select")->SetActive(design == selectedDesign);
    FillCell(cell, *design);
}

void CraftListWidget::SelectDesignSlot(Design design) {
    selectedDesign = design;
    list->Refresh();
    if (!design) return;
    productName->text = ProductOf(*design).Name();
    UpdateLView();
    Update3DLook();
}

// Clothes are shown on the player.
void CraftListWidget::Update3DLook() {
    constexpr float AvatarViewportSize = 0.8f;
    TItem product = ProductOf(*selectedDesign);
    auto& views = LookViews::Instance();
    preview->Clear();
    figure->texture = nullptr;
    views.StopAvatarLookView();
    if (product.type != TItemType::Equipment) return preview->Show(product);

    auto look = New<CharacterAppearenceData>();
    look->CopyFrom(*DataManager::Instance().MyAvatar->Appearence);
    look->SetEquipment(product.itemRef);
    views.StartAvatarLookView(look, AvatarViewportSize);
    figure->texture = views.characterViewRT;
}
