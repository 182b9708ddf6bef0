#include "features/factory/factory_tooltip_widget.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "foundation/text/format.h"
#include "protocol/factory.h"
#include "state/avatar/my_avatar_data.h"
#include "state/avatar/shortfall.h"
#include "state/data_manager.h"
#include "ui/framework/gui_util.h"
#include "ui/framework/items/need_view.h"

COMPONENT(FactoryTooltipWidget, PopupBaseTooltip)

void FactoryTooltipWidget::ShowFor(Ptr<SceneObject> slot, Ref<Blueprint::FactoryRecipe> shown) {
    target = slot;
    ResetLayout(*shown);
    Show();
    OnUpdateState();
}

void FactoryTooltipWidget::ResetLayout(const Blueprint::FactoryRecipe& recipe) {
    constexpr float headHeight = 112, rowHeight = 54;
    bool isLocked = DataManager::Instance().MyAvatar->Level < recipe.LevLimit;
    std::string product = TItem{TItemType::Stuff, recipe.ID}.Name();
    name->text = recipe.Quantity > 1 ? Format("{0} ×{1}", product, recipe.Quantity) : product;
    lockRow->SetActive(isLocked);
    lockLevel->text = StringUtil::GetLevel(recipe.LevLimit);
    timeRow->SetActive(!isLocked);
    time->text = StringUtil::GetShortTimeSpanString(Seconds(recipe.ProcessTime), /*skipZero=*/true);

    auto materials = MaterialsOf(recipe);
    size_t rows = isLocked ? 0 : materials.size();
    for (size_t index = 0; auto& row : needs->Children()) {
        row->SetActive(index < rows);
        if (index >= rows) continue;
        auto material = TItem::Of(TItemType::Stuff, *materials[index++]);
        row->Find("Item")->Get<TextureView>()->texture = material.Icon();
        row->Find("Name")->Get<TextLabel>()->text = material.Name();
        row->Find("Count")->Get<NeedView>()->Set(material);
    }
    frame->size.y = headHeight + rowHeight * float(rows);
    content->position.y = frame->size.y / 2;
}

void FactoryTooltipWidget::OnUpdateState() {
    if (target) object->SetWorldPosition(GUIUtil::GetOptimalPosition(target, {frame->size.x, frame->size.y}));
}
