#pragma once
#include "engine/ui/element.h"
#include "features/gifts/leaving.h"
#include "ui/framework/popups/popup_base_type1.h"

// Walks the player to the nearest place where something can be left, and calls Leaving::BeginGiftHere there.
class LetterGuideWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "Letter Guide Widget";
    void SetMode(UILetterType type) { letterType = type; }
    void OnClickGoToWrite();

protected:
    void OnUpdateView() override;

private:
    UILetterType letterType = {};
    Child<TextLabel> description{"Child/Desc"};
};
