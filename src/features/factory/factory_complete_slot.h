#pragma once
#include "engine/ui/element.h"
#include "engine/ui/sparkle_view.h"
#include "protocol/names.h"

// A finished product on the factory screen. The player collects it by tapping it, or moving a finger over it.
class FactoryCompleteSlot final : public Component {
public:
    void UpdateView(Ref<Orvo::FactoryProduct> finished);
    Ref<Orvo::FactoryProduct> Product() const { return product; }
    int32_t Count() const { return count; } // how many goods the product consists of
    void PlayAddFx();                       // makes the product sparkle and drop into place; does nothing if inactive

private:
    Child<TextureView> itemSprite{"Icon"};
    Child<TextLabel> countLabel{"Count"};
    Child<SparkleView> sparkles{"FX"};
    Ref<Orvo::FactoryProduct> product;
    int32_t count = 0;
    int tweenID = 0;
};
