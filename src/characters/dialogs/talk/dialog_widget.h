#pragma once
#include "characters/dialogs/talk/dialog_text.h"
#include "core/game/instance_id.h"
#include "engine/ui/text_input.h"
#include "ui/framework/widget_base.h"

struct Identity;

// The box at the bottom of the screen that shows what a character says. After showing it, set a view and then the text:
//   window->SetEmptyView();
//   window->SetText("Hello, {$MyAvatar.Name}![E:Greet]", /*isFinal=*/true);
// At the end of the final text, the window closes. Otherwise, it sends NPC_DIALOG_NEXT, or
// NPC_DIALOG_CHOOSE_OPTION_CLICKED with the index of the choice, and waits for the next text.
class DialogWidget final : public WidgetBase {
public:
    static constexpr char Id[] = "Dialog Widget";
    enum class DialogViewType { None, Empty, Choose, ItemRefrsh, Custom, Quest }; // None: no typing, no touches
    struct Choice {
        std::string label;
        int index;
    };

    // ---- the speaker and the text: dialog_widget.cpp
    // Set speakerRefID, talker and isPhone right after calling Show.
    int32_t speakerRefID = 0; // the row of the NPC who speaks; 0: `talker` speaks
    Ptr<Identity> talker;
    bool isPhone = false;
    DialogViewType viewType = DialogViewType::None;

    void SetTalker(int32_t npcRefID, Ptr<Identity> identity, bool usePhone);
    InstanceID GetTalker() const;
    // The text can contain references to DataManager's blackboard, and the marks of DialogText.
    void SetText(std::string text, bool isFinal);
    void SetEmptyView();
    void SetChooseMode(std::vector<Choice> offered, bool shuffle); // shows at most two choices
    bool OffersChoices() const { return !choices.empty(); }
    void SetRefreshItemView(int spanHours); // offers new goods in the shop, for crystals
    void CloseOnNextTouch();                // the conversation is over: the next touch closes the window
    void SetCustomView(Ptr<SceneObject> view) { customView = view; } // shown after the last page
    void SetFrameStyleOnGui(); // shows the window in front of other screens, which can still be touched
    void SetFrameStyleNormal();
    void MoveToTop(); // moves the window to the upper edge of the screen, until it is shown again

    void Show() override;
    void Update() override;

    void OnTouch();
    void OnClickNext();
    void OnClickEnd();
    void OnClickYes() { Answer(0); }
    void OnClickNo() { Answer(1); }
    void OnOption0() { Answer(0); }
    void OnClickRefesh();
    void OnClickQuest();

    // ---- the player's name: dialog_widget_name.cpp
    // The text continues only after the server has accepted the name.
    void InputName();
    void OnInput();

protected:
    void OnUpdateView() override;
    bool OnHide() override;

private:
    void SlideTo(float height, Action<> onArrived = nullptr);
    void LayOutFrame(bool above);
    void ShowOnlyButtons(std::vector<Ptr<SceneObject>> shown);
    void Answer(size_t button);
    void ShowNewPage();
    void UpdateButton();
    bool IsPageTyped() const;
    bool AcceptsTouches() const;
    void TypeNextChar();
    void Fire(const DialogText::InlineTag& tag);
    void SetFacialExpr(const std::string& expression);

    void OnInputEnd(Action<> goOn);
    void EndInput();
    void AskToConfirmName(std::string name, Action<> onAccepted);
    void SubmitName(std::string name, Action<> onAccepted);

    DialogText text;
    bool isFinal = false;
    size_t currentPageIndex = 0;
    size_t typedOnPage = 0, typedInAll = 0; // bytes
    size_t styleIndex = 0, inlineTagIndex = 0;
    double lastTypedTime = 0, currentInterval = 0;
    std::vector<Choice> choices; // in the order of their buttons
    Ptr<SceneObject> customView;
    int32_t shopUpdateCrystal = 0;
    bool isInputMode = false;
    int slideID = 0;
    bool isAbove = false;
    float heightWhenAbove = 0; // while isAbove is true: the screen's height in the last frame

    Child<SceneObject> child{"Child"}, anywhere{"Anywhere"}, subFrame{"Child/Frame/SubFrame"}, page{"Child/Frame/Page"};
    Child<SpriteView> frame{"Child/Frame"};
    Child<TextureView> speakerFace{"Child/Speaker/Face"};
    Child<SceneObject> phone{"Child/Speaker/Face/Phone"}, namePlate{"Child/Speaker/Plate"};
    Child<TextLabel> speakerName{"Child/Speaker/Name"}, guiSayText{"Child/Views/Default/Say3"};
    Child<SceneObject> defaultView{"Child/Views/Default"}, questButtons{"Child/QuestButtons"};
    Child<SceneObject> buttons{"Child/Buttons"}, yesButton{"Child/Buttons/0_Yes"}, noButton{"Child/Buttons/1_No"},
        refreshButton{"Child/Buttons/0_Refresh"}, optionButton{"Child/Buttons/2_Option0"};
    Child<SceneObject> pageButtons{"Child/PageButtons"}, nextButton{"Child/PageButtons/1_Next"},
        endButton{"Child/PageButtons/2_End"};
    Child<SceneObject> nameBox{"Anchor/InputName"};
    Child<TextInput> nameInput{"Anchor/InputName/Name/Field"};
    Child<TextLabel> nameCount{"Anchor/InputName/Name/Count"};
};
