#pragma once
#include "engine/ui/element.h"
#include "ui/framework/popups/popup_base_type1.h"

// An advert came as a letter: crystals for who watches it.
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
