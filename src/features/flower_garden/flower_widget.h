#pragma once
#include "protocol/names.h"
#include "ui/framework/lists/scroll_grid.h"
#include "ui/framework/popups/popup_base_type1.h"

// One kind of flower: an open seed with its switch, or a closed one. Tapping a closed one opens the FlowerOpenWidget.
class FlowerSlot final : public Component {
public:
    void UpdateSlot(const Orvo::FlowerSeed& seed);
    int32_t FlowerRef() const { return flowerRef; }
    bool IsOpen() const { return isOpen; }
    bool IsActive() const { return isOpen && isSwitchedOn; } // what the switch shows; the server may not know it yet

    void OnClickOnOff();
    void OnClickOpenWidget();

private:
    void UpdateSwitch();

    Child<TextureView> flowerImage{"Child/Icon"};
    Child<TextLabel> flowerName{"Child/Name"}, haveCount{"Child/HaveCount/Count"};
    Child<SpriteView> border{"Child/Frame/Border"}, switchButton{"Child/Switch"};
    Child<SceneObject> background{"Child/Frame/BackGround"}, stock{"Child/HaveCount"}, padlock{"Child/Lock"};
    int32_t flowerRef = 0;
    bool isOpen = false, isSwitchedOn = false;
};

// The flower garden: which seeds it sows, and how many flowers are in bloom. Changes to the switches are sent when the
// screen closes or opens another one.
class FlowerWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "Flower Widget";

    bool CanSwitchOffOrAlert() const; // if only one seed is enabled, returns false and alerts the player
    void OnClickFlowerOpen();
    void OnClickUpgrade();

private:
    void OnUpdateView() override;
    void OnUpdateState() override;
    void OnBeginShrink() override;
    std::vector<Ptr<FlowerSlot>> Slots() const;
    void UpdateProgress();
    void UpdateButtons();
    void ChnageFlowerActive();

    Child<ScrollGrid> grid{"Child/Top"};
    Child<TextLabel> description{"Child/Bottom/Left/Desc"};
    Child<SlideBar> slider{"Child/Bottom/Left/Slider"};
    Child<TextLabel> time{"Child/Bottom/Left/Slider/Rate"};
    Child<SceneObject> complete{"Child/Bottom/Left/Complete"};
    Child<TextLabel> completeLabel{"Child/Bottom/Left/Complete/Rate"};
    Child<SceneObject> valueButton{"Child/Bottom/Right/ValueButton"}, timeButton{"Child/Bottom/Right/TimeButton"};
};
