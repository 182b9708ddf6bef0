#pragma once
#include "engine/object/template.h"
#include "engine/ui/controls.h"
#include "engine/ui/text_input.h"
#include "protocol/names.h"
#include "state/social/chat_data.h"
#include "ui/framework/labels/t_widget_title.h"
#include "ui/framework/pictures/portrait_view.h"
#include "ui/framework/popups/popup_base_type1.h"

class CUIListView;

// A private chat between two players, with the newest line first.
class OneToOneChatWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "OneToOneChat Widget";
    Ref<Template> chatSlot;
    int64_t targetUserID = 0; // the partner in this chat

    void AddNewMessage(Ref<Orvo::OneToOneChatMessage> chatMsg);
    void CloseOneToOneChat(int64_t avatarId); // call this when the partner leaves
    void Refresh(Ref<OneToOneChatData> line);

    void OnSubmit();

protected:
    void OnStart() override;
    void OnUpdateView() override;
    void OnBeginShrink() override; // ends the chat

private:
    std::vector<Ref<OneToOneChatData>> chatDatas; // in order of arrival
    Ref<CUIListView> list;
    bool hasEnded = false;

    Child<SceneObject> lines{"Child/List"}, input{"Child/Input"};
    Child<ScrollBar> scrollBar{"Child/Bar"};
    Child<TextInput> inputBox{"Child/Input/Text/Field"};
    Child<TWidgetTitle> title{"Child/Title"};
    Child<TextLabel> desc{"Child/Desc"};
};

// A line in the private chat. The partner's lines can be translated and reported.
class OneToOneChatSlot final : public Component {
public:
    void UpdateView(Ref<OneToOneChatData> data);
    void OnClickTranslate();
    void OnClickReport(); // opens the report screen, which ends the chat

private:
    Ref<OneToOneChatData> chatData;

    Child<SpriteView> background{"Child/BG"};
    Child<PortraitView> portrait{"Child/User"};
    Child<TextLabel> text{"Child/Text"};
    Child<SceneObject> buttons{"Child/Buttons"}, translate{"Child/Buttons/Translate"};
};
