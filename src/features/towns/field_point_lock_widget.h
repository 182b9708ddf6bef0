#pragma once
#include "engine/ui/element.h"
#include "ui/framework/popups/popup_base_type0.h"

// Shown beside a piece of land. Says how many field points the town needs for it.
class FieldPointLockWidget final : public PopupBaseType0 {
public:
    static constexpr char Id[] = "Field Point Lock Widget";

    void SetLimit(int fieldPointLimit, const std::string& name);
    void OnNavigateBack() override; // ends the selection, which also hides this widget

private:
    Child<TextLabel> limit{"Child/Top/Text1"}, advice{"Child/Top/Text2"}, nameLabel{"Child/Bottom/Name"};
};
