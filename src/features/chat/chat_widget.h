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
#include <map>

class CUIListView;

// The world, town and guild chats, with the newest line first. While the player is reading older lines, new ones have
// to wait, and a notice shows the latest of them.
class ChatWidget final : public PopupBaseSlideH {
public:
    static constexpr char Id[] = "Chat Widget";
    enum Tab { GlobalTab, TownTab, GuildTab };
    Ref<Template> lineTemplate; // the template of a chat line; must have a ChatSlot

    void RefreshChatChannel();                        // fills the list of channels and selects the player's current one
    void UpdateTownVisitor(bool isNew);               // call this when a visitor arrives or leaves
    void UpdateGuildTab();                            // call this after the player joins or leaves a guild
    void OpenVisitorView();                           // shows the list of visitors instead of the town's chat
    void OnClickReturnChat();                         // goes back from the visitors to the chat
    void TranslateChatMessage(Ref<ChatMessage> line); // translates the line, or shows the original again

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
    ChatData& Chat() const; // the chat of the current tab
    bool IsTab(Tab tab) const { return tabs->Current() == tab; }
    void ActiveTab(int tab);
    void UpdateSections();
    void ShowNewestLines();
    void AddWaitingLines();
    void Refresh(Ref<ChatMessage> line);
    bool HasScrolledAway() const;
    void MarkTabSeenAndUpdateBadges();
    void UpdateInput();
    void UpdateLevelLock();
    void SwitchDraft();
    void SendLine(int tab, std::string text, bool penalty, Action<> onFailure);

    Ref<CUIListView> list;
    int shownChanges = -1;         // the chat's `changes` when the list was last filled
    DateTime lastSeenAt[3];        // when the player last saw each chat
    DateTime canSendAt;            // when the player can send the next line in the world chat
    std::vector<int32_t> channels; // the IDs of the channels, in the order of the drop-down list
    bool showsVisitors = false;

    using Readers = std::pair<int, int64_t>; // a tab, and the ID of its town or guild
    Readers draftFor{};                      // for whom the text in the input field is meant
    std::map<Readers, std::string> drafts;   // the unsent texts for all others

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
