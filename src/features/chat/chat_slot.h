#pragma once
#include "engine/ui/element.h"
#include "state/social/chat_data.h"
#include "ui/framework/widget_base.h"

// A line in the chat. A tap on another player's line opens the "Tooltip Chat", whose buttons call the slot's methods.
class ChatSlot final : public Component {
public:
    Color defaultColor = Color::Of(0x4D2D00), mineColor = Color::Of(0x00730F), megaphoneColor = Color::Of(0xFF00FF),
          systemColor = Color::Of(0x00965A), specMegaphoneColor = Color::Of(0xFFFF00),
          specMegaphoneOutlineColor = Color::Of(0x4D2D00);

    void UpdateView(Ref<ChatMessage> msg);
    void Update() override;
    void OnClickInfo();
    void OnClickTranslate();
    void OnClickReport();
    void VisitTown();

private:
    void ShowSpeaker();
    void ShowText();
    void ShowAge();
    bool IsSystem() const;

    Ref<ChatMessage> line;
    int64_t shownSecond = 0;

    Child<SpriteView> background{"Child/BG"};
    Child<TextLabel> speaker{"Child/Name"}, time{"Child/Time"}, text{"Child/Text"};
    Child<TextLabel> level{"Child/Level/Value"};
    Child<SceneObject> star{"Child/Level"};
};

// A comment in the hall of fame: a bubble at a random free position. A tap on another player's comment opens the
// "Tooltip Chat".
class CommentSlot final : public WidgetBase {
public:
    std::string strComment; // set this, avatarId and depth before the slot's first frame
    int64_t avatarId = 0;
    int avatarLevel = 0;
    int depth = 0;
    int margin = 0; // extra width of the background

    void Start() override;
    void OnClickInfo();
    void OnClickTranslate();
    void OnClickReport();
    void VisitTown();

private:
    void ShowText(bool translated);
    void UpdateLayout();
    bool CoversAnother() const;

    std::string strTranslate; // the translation; empty until it has been fetched
    bool isTranslate = false, staticPos = false;

    Child<SpriteView> commentBG{"BG"};
    Child<TextLabel> labelComment{"BG/Comment"};
};
