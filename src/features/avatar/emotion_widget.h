#pragma once
#include "engine/ui/element.h"
#include "protocol/names.h"
#include "ui/framework/lists/scroll_grid.h"
#include "ui/framework/popups/popup_base_slide_h.h"

// The emotions that the player's avatar can show. The panel stays open while an emotion is playing.
class EmotionWidget final : public PopupBaseSlideH {
public:
    static constexpr char Id[] = "Emotion Widget";

    void OnClickEmotion(Ref<Blueprint::Emotion> emotion);
    void OnClickChatBtn();
    void OnClickScreenShot();

protected:
    void OnUpdateView() override;
    void OnBeginExpand() override;

private:
    Child<ScrollGrid> emotionGrid{"Child/Slots"};
    Child<SceneObject> chat{"Child/Chat"};
    Child<SceneObject> penalty{"Child/Chat/Penalty"};
};

// One emotion in the EmotionWidget. In any other screen, a tap calls OnClickEmotion in that screen's script.
class EmotionSlot final : public Component {
public:
    Ref<Blueprint::Emotion> Emotion; // null: the slot is empty

    void UpdateData(Ref<Blueprint::Emotion> emotion);
    void OnClickSlot();

private:
    Child<TextureView> icon{"Icon", optional};
    Child<TextLabel> label{"Label", optional};
};
