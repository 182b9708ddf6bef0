#pragma once
#include "engine/object/template.h"
#include "engine/ui/controls.h"
#include "engine/ui/text_input.h"
#include "features/chat/visitor_view.h"
#include "protocol/names.h"
#include "state/social/chat_data.h"
#include "ui/framework/buttons/drop_down.h"
#include "ui/framework/buttons/tab_bar.h"
#include "ui/framework/pictures/guild_emblem_view.h"
#include "ui/framework/popups/popup_base_slide_h.h"

class CUIListView;

// What is said in the world, in the town and in the guild: the newest line first. Who scrolls to older ones reads in peace:
// new lines wait, and a notice tells of them.
class ChatWidget final : public PopupBaseSlideH {
public:
    static constexpr char Id[] = "Chat Widget";
    enum Tab { GlobalTab, TownTab, GuildTab };
    Ref<Template> lineTemplate; // of a ChatSlot

    void RefreshChatChannel();                        // the server has answered to another choice
    void UpdateTownVisitor(bool isNew);               // one has come or gone
    void UpdateGuildTab();                            // the player has joined a guild, or left it
    void OpenVisitorView();                           // those who are or were in the town, in place of its chat
    void OnClickReturnChat();                         // back from them
    void TranslateChatMessage(Ref<ChatMessage> line); // or shows it again as it was written

    void OnClickTab();
    void OnClickGuildLevelLock();
    void OnClickChannel();
    void OnClickNotiMsg();
    void OnClickVisitor();
    void OnClickGuild();
    void OnClickEmotionBtn();
    void OnClickMegaphone();
    void OnSubmit();
    void OnClickChatLock();
    void OnClickClose() override;

protected:
    void OnStart() override;
    void OnUpdateView() override;
    void OnBeginExpand() override;
    void OnBeginShrink() override;
    void OnUpdateState() override;
    void OnSwitchedOff() override;

private:
    ChatData& Chat() const; // of the tab that is shown
    bool IsTab(Tab tab) const { return tabs->Current() == tab; }
    void ActiveTab(int tab);
    void ShowSections();
    void ShowNewest();
    void StopReadingBack();
    void Refresh(Ref<ChatMessage> line);
    bool HasScrolledAway() const;
    void UpdateBadges();
    void UpdateInput();
    void UpdateLevelLock();
    void Say(int tab, std::string text, bool penalty, Action<> giveBack);

    Ref<CUIListView> list;
    int shownChanges = -1;         // of the chat as it stands in the list
    DateTime lastSeenAt[3];        // until when the player has seen each chat
    DateTime canSendAt;            // in the world's chat
    std::vector<int32_t> channels; // as the chooser lists them
    bool showsVisitors = false;

    Child<TabBar> tabs{"Child/Tabs"};
    Child<SceneObject> guildTab{"Child/Tabs/2/Off"}, guildLock{"Child/Tabs/2/Lock"};
    Child<TextLabel> guildLockLevel{"Child/Tabs/2/Lock/Level"};
    Child<SceneObject> chatView{"Child/Chat"}, lines{"Child/Chat/List"}, noGuild{"Child/NoGuild"};
    Child<ScrollBar> scrollBar{"Child/Chat/Bar"};
    Child<SceneObject> notice{"Child/Chat/Notice"}, empty{"Child/Chat/Empty"};
    Child<TextLabel> noticeText{"Child/Chat/Notice/Label"};
    Child<SceneObject> inputView{"Child/Input/Normal"}, lockView{"Child/Input/Lock"}, inputSection{"Child/Input"};
    Child<TextInput> chatInput{"Child/Input/Normal/Text/Field"};
    Child<TextLabel> lockText{"Child/Input/Lock/Label"}, guildButtonText{"Child/Buttons/Guild/Label"};
    Child<DropDown> channel{"Child/Buttons/Channel"};
    Child<SceneObject> channelView{"Child/Buttons/Channel"}, visitorButton{"Child/Buttons/Visitors"},
        newVisitor{"Child/Buttons/Visitors/New"}, guildButton{"Child/Buttons/Guild"}, emotion{"Child/Buttons/Emotion"},
        penaltyMark{"Child/Buttons/Megaphone/Penalty"};
    Child<GuildEmblemView> emblem{"Child/Buttons/Guild/Emblem"};
    Child<VisitorView> visitors{"Child/Visitors"};
};
