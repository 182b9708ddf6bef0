#pragma once
#include "engine/ui/element.h"
#include "ui/framework/popups/popup_base_type1.h"

// A letter with an advert. The player gets crystals for watching it.
class LetterAdvertWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "Letter Advert Widget";
    void OnClickPlayAd();
    void OnClickRemove();

protected:
    void OnUpdateView() override;

private:
    Child<TextLabel> crystals{"Child/Reward/Crystal/Value"};
};
