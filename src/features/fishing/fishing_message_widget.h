#pragma once
#include "engine/object/enum_type.h"
#include "engine/ui/element.h"
#include "ui/framework/popups/popup_base_type1.h"

NAMED_ENUM(FishingMessage, FishNetFull, AquariumFull)

// Tells the player that the keepnet or the aquarium is full. Its button opens the screen where they can make room.
class FishingMessageWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "Fishing Message Widget";
    static void Open(FishingMessage message); // opens the screen as a GUI view

    FishingMessage message = FishingMessage::FishNetFull;
    void OnClickViewKeepnet();

protected:
    void OnUpdateView() override;

private:
    Child<SceneObject> netFull{"Child/MSG_FishNetFull"}, aquariumFull{"Child/MSG_AquariumFull"};
    Child<SceneObject> seaTank{"Child/MSG_AquariumFull/Sea"}, riverTank{"Child/MSG_AquariumFull/River"};
    Child<TextLabel> yes{"Child/Yes/Label"};
};
