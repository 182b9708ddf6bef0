/*
 * Runs the dialog window: it slides in and out, shows the speaker, types the text page by page and
 * turns touches into events. SetText parses the text and resets the typing counters; Update then
 * types the page through TypeNextChar, which applies styles and fires tags at their byte
 * positions. The view type, the current page and the custom view together decide in UpdateButton
 * which buttons are visible. Touches count only when the page is typed and no slide is running.
 * OnHide sets the view type to None at once, which stops typing and touches while the window is
 * still sliding out.
 */
#include "characters/dialogs/talk/dialog_widget.h"
#include "characters/base/character_helper.h"
#include "characters/dialogs/dialog_manager.h"
#include "characters/looks/character_face.h"
#include "characters/players/player_character.h"
#include "characters/presence/avatar_manager.h"
#include "core/audio/sound_manager.h"
#include "core/events/world_event_manager.h"
#include "core/game/world_scene_data.h"
#include "core/locale/number_extensions.h"
#include "core/locale/string_util.h"
#include "core/resources/resource_helper.h"
#include "engine/object/component_type.h"
#include "engine/tween/tween.h"
#include "engine/ui/layer_panel.h"
#include "engine/ui/ui_touches.h"
#include "features/quests/quest_dialogs.h"
#include "foundation/math/random.h"
#include "net/net_message_context.h"
#include "protocol/dweller.h"
#include "requests/shops/shop_requests.h"
#include "scripting/behaviortree/blackboard.h"
#include "state/data_manager.h"
#include "state/tables/blueprint_storage.h"
#include "state/town/shop_data.h"
#include "ui/framework/gui_util.h"
#include "ui/framework/popups/question_widget.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/screens/currency_shops.h"
#include "world/interiors/shop_display.h"
#include "world/objects/identity.h"

COMPONENT(DialogWidget, WidgetBase, (),
    (OnTouch, OnClickNext, OnClickEnd, OnClickYes, OnClickNo, OnOption0, OnClickRefesh, OnClickQuest, OnInput))

namespace {
// Heights are measured from the lower edge of the screen. BelowTopEdge is the distance from the
// upper edge when the window is at the top.
constexpr float ShownHeight = 130, HiddenHeight = -140, BelowTopEdge = 95, SlideTime = 0.3f;
constexpr double TypeInterval = 0.025, PeriodDelayTime = 0.09;
constexpr std::string_view PeriodChars = ".,!? ";
constexpr char InkOfDialog[] = "[5F3214]";

struct ShownSpeaker {
    std::string picture, name;
};

float ScreenHeight() { return 2 * GUIUtil::GetUIScreenHalfHeight(); }

// A row for speakerRefID wins over the talker. Otherwise, the talker must be a talking tree or an
// NPC with a row; in any other case both strings are empty, which removes the face and the name
// plate. The picture of a dweller also depends on its grade: the row's name, "_" and the grade's
// name.
ShownSpeaker ShownSpeakerOf(int32_t speakerRefID, Ptr<Identity> talker) {
    if (auto row = Row<Blueprint::Npc>(speakerRefID)) return {row->Name, L10N(row)->ExtName};
    auto type = talker ? talker->ID().Type : IdentifierType::Undefined;
    if (type == IdentifierType::Talktree) return {"TalkingTree", ""};
    auto row = type == IdentifierType::Npc ? Row<Blueprint::Npc>(talker->refID) : nullptr;
    if (!row) return {};
    auto dweller = Row<Blueprint::Dweller>(row->ID);
    return {dweller ? row->Name + "_" + Name(dweller->Grade) : row->Name, talker->GetUIName()};
}

// An opening style writes the ink and its end writes "[-]", so the pairs stay balanced. A
// monologue also gets single quotes: "[:M]Hm[:m]" adds "[5F3214]'" before "Hm" and "'[-]" after
// it.
std::string MarkupOf(DialogText::Style style) {
    switch (style) {
    case DialogText::Style::Bold: return InkOfDialog;
    case DialogText::Style::Monolog: return InkOfDialog + std::string("'");
    case DialogText::Style::ClearMonolog: return "'[-]";
    default: return "[-]";
    }
}

void SetButtonText(Ptr<SceneObject> button, std::string text) { button->GetInChildren<TextLabel>()->text = text; }
}

// ---- showing and hiding

void DialogWidget::Show() {
    Tween::Cancel(slideID); // the window may be sliding out
    // A custom view from the last conversation had replaced the default view, so the default view
    // must be switched on again.
    if (auto offer = std::exchange(customView, nullptr)) offer->SetActive(false);
    defaultView->SetActive(true);
    // A window that was at the top gets its normal layout back and starts below the screen.
    // Otherwise, it slides in from wherever it is now.
    if (isAbove) {
        LayOutFrame(/*above=*/false);
        child->position.y = HiddenHeight;
    }
    WidgetBase::Show();
    SlideTo(ShownHeight);
}

// Callers set the speaker's fields directly after Show; SetTalker brings them to the screen here.
void DialogWidget::OnUpdateView() {
    WidgetBase::OnUpdateView();
    SetTalker(speakerRefID, talker, isPhone);
}

bool DialogWidget::OnHide() { // doesn't call the base function, because the window slides out first
    viewType = DialogViewType::None;
    anywhere->SetActive(false);
    DialogManager::Instance().SetDialogTalkerID(InstanceID::InvalidID);
    // An expression from the text would otherwise stay until the next conversation. An emotion ends by itself.
    if (auto character = talker ? talker->Get<CharacterBase>() : nullptr; character && !character->HasEmotion())
        character->StopFacialExpression();
    if (isInputMode) EndInput();
    // Leaves by the nearer edge. If the screen is 720 high, a window at the top slides to 720 +
    // 140 = 860. ForceHide completes the hiding only when the slide has arrived.
    SlideTo(isAbove ? ScreenHeight() - HiddenHeight : HiddenHeight, [SELF] { ForceHide(); });
    WidgetManager::Instance().Hide("TimeOrder Switch Reward Widget");
    WidgetManager::Instance().Hide(QuestionWidget::Id);
    return false;
}

void DialogWidget::SetFrameStyleOnGui() {
    constexpr int depthOverPopups = 301;
    subFrame->SetActive(true);
    Get<LayerPanel>()->depth = depthOverPopups;
}

void DialogWidget::SetFrameStyleNormal() { subFrame->SetActive(false); }

// Only one slide may move the window at a time, so a new one replaces the old one. AcceptsTouches
// and Show rely on slideID being the latest slide.
void DialogWidget::SlideTo(float height, Action<> onArrived) {
    Tween::Cancel(slideID);
    slideID = Tween::MoveY(child, height, SlideTime, TweenType::easeInOutQuad, std::move(onArrived));
}

// Moves the frame so that only one side of it is on the screen: the upper side or, if the window is at the top, the
// lower side. Keeps the page in its place.
void DialogWidget::LayOutFrame(bool above) {
    constexpr float frameBelow = -70, frameAbove = -15, pageHeight = -46, shadowHeight = 124;
    isAbove = above;
    frame->object->position.y = above ? frameAbove : frameBelow;
    // The page is a child of the frame, so the frame's shift is subtracted: -46 + 70 = 24 in the
    // normal layout, -46 + 15 = -31 at the top. The sum of both heights stays -46.
    page->position.y = pageHeight - frame->object->position.y;
    subFrame->position.y = above ? -shadowHeight : shadowHeight;
}

void DialogWidget::MoveToTop() {
    LayOutFrame(/*above=*/true);
    heightWhenAbove = ScreenHeight();
    // Jumps to just outside the upper edge first, so that the window comes in from there. With a
    // height of 720, it slides from 860 to 625.
    child->position.y = heightWhenAbove - HiddenHeight;
    SlideTo(ScreenHeight() - BelowTopEdge);
}

// ---- the speaker

void DialogWidget::SetTalker(int32_t npcRefID, Ptr<Identity> identity, bool usePhone) {
    speakerRefID = npcRefID;
    talker = identity;
    isPhone = usePhone;
    auto [picture, name] = ShownSpeakerOf(speakerRefID, talker);
    speakerFace->texture = picture.empty() ? nullptr : ResourceHelper::GetNpcIconTexture(picture);
    phone->SetActive(isPhone);
    speakerName->text = name;
    namePlate->SetActive(!name.empty());
    // OnHide takes this entry back by setting the invalid ID.
    DialogManager::Instance().SetDialogTalkerID(GetTalker());
}

// As in ShownSpeakerOf, speakerRefID goes before the talker, but here it counts even if no row
// exists for it.
InstanceID DialogWidget::GetTalker() const {
    if (speakerRefID != 0) return {IdentifierType::Npc, speakerRefID};
    return talker ? talker->ID() : InstanceID::InvalidID;
}

void DialogWidget::SetFacialExpr(const std::string& expression) {
    if (auto face = talker ? talker->Get<CharacterFace>() : nullptr)
        face->ChangeFacialExpr(expression, /*forceChange=*/false, /*playAnim=*/true);
}

// ---- views

void DialogWidget::ShowOnlyButtons(std::vector<Ptr<SceneObject>> shown) {
    constexpr float pitch = 330;
    for (auto& button : buttons->Children()) button->SetActive(false);
    // Two buttons stand at -495 and -165, a single one at -165. So the row's right end doesn't
    // depend on the number of buttons.
    float x = -pitch * float(shown.size()) + pitch / 2; // the row ends at the position of `buttons`
    for (auto& button : shown) {
        button->SetActive(true);
        button->position.x = std::exchange(x, x + pitch);
    }
}

// Choices must be cleared too, because OnClickEnd sends NPC_DIALOG_NEXT only if none are offered.
void DialogWidget::SetEmptyView() {
    viewType = DialogViewType::Empty;
    choices.clear();
    ShowOnlyButtons({});
}

// Turns the text that is already shown into the final one, without typing it again. UpdateButton
// is needed because choice or quest buttons may be visible and have to give way to the end button.
void DialogWidget::CloseOnNextTouch() {
    if (viewType == DialogViewType::None) return; // the window is sliding out
    isFinal = true;
    SetEmptyView();
    UpdateButton();
}

void DialogWidget::SetChooseMode(std::vector<Choice> offered, bool shuffle) {
    if (offered.empty()) return SetEmptyView();
    viewType = DialogViewType::Choose;
    choices = std::move(offered);
    std::vector<Ptr<SceneObject>> shown{optionButton};
    // One choice uses the option button, which a touch anywhere in the window can trigger. Two
    // choices need a touch on the button itself. Further choices stay in the list but get no
    // button.
    if (choices.size() > 1) {
        shown = {yesButton, noButton};
        // Swaps whole choices, not only labels, so each index stays with its text. After swapping
        // {A, 0} and {B, 1}, the first button shows B and sends 1.
        if (shuffle && Random::Range(0, 2) == 0) std::swap(choices[0], choices[1]);
    }
    for (size_t i = 0; i < shown.size(); ++i) SetButtonText(shown[i], choices[i].label);
    ShowOnlyButtons(shown);
}

void DialogWidget::SetRefreshItemView(int spanHours) {
    viewType = DialogViewType::ItemRefrsh;
    int perHour = BlueprintStorage::GetConstantInt(Blueprint::ConstantType::ShopItemUpdateCostCrystal);
    // The price is at least 1 crystal: 3 hours at 5 per hour cost 15, and 0 hours cost 1.
    // OnClickRefesh sends this same number, so the player pays what the button shows.
    shopUpdateCrystal = std::max(1, spanHours * perHour);
    ShowOnlyButtons({refreshButton, noButton});
    SetButtonText(refreshButton, ToNumberString(shopUpdateCrystal));
    SetButtonText(noButton, StringUtil::GetUIString("Cancel"));
}

// ---- the text

void DialogWidget::SetText(std::string written, bool endsTheTalk) {
    isFinal = endsTheTalk;
    // References are replaced before parsing, because page breaks and mark positions must count
    // the inserted values. An empty text becomes "...".
    auto expanded = DataManager::Instance().Blackboard->GetStringFromExpr(written.empty() ? "..." : written);
    text = DialogText::Parse(expanded, guiSayText->maxLines);
    currentPageIndex = typedInAll = styleIndex = inlineTagIndex = 0;
    // Lies in the future on purpose: Update waits until this time plus the current interval has
    // passed before it types the first page.
    lastTypedTime = Time::now + PeriodDelayTime;
    // Only in the Dialog state does a touch outside the window count. In other states, the screens
    // behind it stay usable.
    anywhere->SetActive(UIManager::Instance().GetCurrentState() == UIState::Dialog);
    ShowNewPage();
}

void DialogWidget::ShowNewPage() {
    typedOnPage = 0;
    // The custom view acts as one more page after the last. OnClickNext moves the index past the
    // end, and everything that belongs to the text is hidden.
    if (currentPageIndex >= text.pages.size() && customView) {
        for (Ptr<SceneObject> part : {questButtons, buttons, pageButtons, defaultView}) part->SetActive(false);
        return customView->SetActive(true);
    }
    UpdateButton();
    guiSayText->text.clear();
}

// On the last page, a waiting custom view still needs the next button instead of the end button.
// Choices wait for the last page: with two pages, the first shows "next" and the second the
// choices. The shop's offer is visible on every page. The page buttons appear only if neither
// quest buttons nor choices do.
void DialogWidget::UpdateButton() {
    bool isLastPage = currentPageIndex + 1 >= text.pages.size();
    bool ends = isLastPage && !customView;
    questButtons->SetActive(ends && viewType == DialogViewType::Quest);
    buttons->SetActive((isLastPage && viewType == DialogViewType::Choose) || viewType == DialogViewType::ItemRefrsh);
    pageButtons->SetActive(!questButtons->ActiveSelf() && !buttons->ActiveSelf());
    endButton->SetActive(ends);
    nextButton->SetActive(!ends);
}

// An index past the end counts as typed. This covers the time before the first text and the time
// when the custom view is open; without it, Update would read a page that doesn't exist.
bool DialogWidget::IsPageTyped() const {
    return currentPageIndex >= text.pages.size() || typedOnPage == text.pages[currentPageIndex].size();
}

void DialogWidget::Update() {
    WidgetBase::Update();
    if (viewType == DialogViewType::None) return; // the window is sliding out
    // Stores the new height and compares the old one with it. If the screen grows from 720 to 800,
    // the window jumps from 625 to 705.
    if (isAbove && std::exchange(heightWhenAbove, ScreenHeight()) != ScreenHeight()) {
        Tween::Cancel(slideID); // otherwise, the window would slide to the old height, which may be above the screen
        child->position.y = ScreenHeight() - BelowTopEdge;
    }
    if (Time::now <= lastTypedTime + currentInterval) return;
    while (!IsPageTyped()) TypeNextChar(); // shows the whole page at once
}

// Types one whole UTF-8 character, never part of one. The page must have something left to type,
// so callers check IsPageTyped first. At most one style and one tag take effect per call.
void DialogWidget::TypeNextChar() {
    constexpr float talkVolume = 0.5f;
    auto rest = std::string_view(text.pages[currentPageIndex]).substr(typedOnPage);
    size_t length = 1;
    while (length < rest.size() && (rest[length] & 0xC0) == 0x80) ++length; // the other bytes of a UTF-8 character
    std::string character(rest.substr(0, length));

    SoundManager::Instance().PlayTalk(gfx::Characters(character)[0], talkVolume);
    auto& shown = guiSayText->text;
    if (typedOnPage == 0) {
        SetFacialExpr("Murmur");
        shown += InkOfDialog;
    }
    // Styles go before the character at their position. Positions run across all pages, so the
    // count for the whole text is compared, not the one for the page.
    if (styleIndex < text.styles.size() && typedInAll >= text.styles[styleIndex].pos)
        shown += MarkupOf(text.styles[styleIndex++].style);
    typedOnPage += length;
    typedInAll += length;
    if (!IsPageTyped()) shown += character; // not the last line feed, which would count as a line
    lastTypedTime = Time::now;
    currentInterval = TypeInterval + (PeriodChars.find(character) != PeriodChars.npos ? PeriodDelayTime : 0);

    if (IsPageTyped()) {
        // Closes the ink that was opened at the page's first character.
        shown += "[-]";
        UpdateButton();
        if (auto face = talker ? talker->Get<CharacterFace>() : nullptr;
            face && face->GetCurrentFacialExpr() == "Murmur")
            SetFacialExpr("Idle"); // an expression that was set by a tag is kept
    }
    // Checked after counting, so a tag behind the last visible character fires before the closing
    // line feed is typed. Its expression is then already set when the end of the page looks for
    // "Murmur".
    if (inlineTagIndex < text.tags.size() && typedInAll >= text.tags[inlineTagIndex].pos)
        Fire(text.tags[inlineTagIndex++]);
}

void DialogWidget::Fire(const DialogText::InlineTag& tag) {
    // Actions concern the window, so they are handled before a character is looked up and work
    // without one.
    if (tag.kind == DialogText::TagKind::Action) {
        if (tag.name == "InputName") InputName();
        if (tag.name == "StandAbove") MoveToTop();
        return;
    }
    Ptr<CharacterBase> character = talker ? talker->Get<CharacterBase>() : nullptr;
    if (tag.listener) character = AvatarManager::Instance().GetPlayerCharacter();
    if (!character) return; // for example, the speaker is a tree
    if (tag.kind == DialogText::TagKind::Emotion)
        CharacterHelper::ExpressEmotion(character, tag.name, /*lookAtCamera=*/false);
    else if (Blueprint::FacialExpressions expression; Parse(tag.name, expression))
        character->ChangeFacialExpression(expression);
}

// ---- touches

// Returns false while the text is being typed, and while the window slides in. Taps during the slide were meant for
// whatever was there before.
bool DialogWidget::AcceptsTouches() const {
    return viewType != DialogViewType::None && IsPageTyped() && !Tween::IsRunning(slideID);
}

void DialogWidget::OnTouch() {
    if (!AcceptsTouches()) return;
    // Ignores a second tap, which would skip the next page, or accept what that page offers.
    for (auto& area : std::initializer_list<Ptr<SceneObject>>{frame->object, anywhere})
        UITouches->IgnoreSecondTap(area);
    // The buttons that lead on come first, then the single choice, and last the quest page.
    if (nextButton->Active()) return OnClickNext();
    if (endButton->Active()) return OnClickEnd();
    if (optionButton->Active()) return OnOption0();
    if (auto page = QuestPage::Current(object)) page->OnTouchForOneButton();
}

void DialogWidget::OnClickNext() {
    // While the name is being entered, this touch submits it. The same method runs again after the
    // server has accepted the name; input mode is over by then, so the second call turns the page.
    if (isInputMode) return OnInputEnd([SELF] { OnClickNext(); });
    if (!AcceptsTouches()) return;
    ++currentPageIndex;
    ShowNewPage();
}

void DialogWidget::OnClickEnd() {
    if (isInputMode) return OnInputEnd([SELF] { OnClickEnd(); });
    if (!AcceptsTouches()) return;
    auto& events = WorldEventManager::Instance();
    if (!isFinal) {
        // With choices on offer, the talk must wait for Answer, so nothing is sent here.
        if (!OffersChoices()) events.SendEvent(E_WIDGET_EVENT::NPC_DIALOG_NEXT);
    } else if (UIManager::Instance().GetCurrentState() == UIState::Dialog) {
        // In the Dialog state, the whole state is left. Elsewhere, only the window closes, and the
        // event tells others that the talk is over.
        UIManager::Instance().ChangeToBasicState();
    } else {
        Hide();
        events.SendEvent(E_WIDGET_EVENT::NPC_DIALOG_CLOSE);
    }
}

void DialogWidget::Answer(size_t button) {
    if (viewType == DialogViewType::None) return;
    // Outside the choice view, an answer means leaving. The cancel button of the shop's offer ends
    // up here.
    if (viewType != DialogViewType::Choose) return UIManager::Instance().ChangeToBasicState();
    WorldEventManager::Instance().SendEvent(
        E_WIDGET_EVENT::NPC_DIALOG_CHOOSE_OPTION_CLICKED, {choices.at(button).index});
}

void DialogWidget::OnClickRefesh() {
    auto shop = CurrentShop();
    // The lock keeps a second tap from sending, and paying for, another request while the first is
    // under way.
    if (!shop || !shop->TryLock()) return;
    NetworkHelper::SendShopItemUpdateNow(int32_t(shop->BuildingId.No), shopUpdateCrystal)
        ->Unlock(shop)
        ->OnUnderflowCrystal([] { Screens::ShowDiamondShopWidget(); });
    UIManager::Instance().ChangeToBasicState();
}

// The quest page gets the click only while quest buttons belong to the current view.
void DialogWidget::OnClickQuest() {
    auto page = QuestPage::Current(object);
    if (page && viewType == DialogViewType::Quest) page->OnClickQuest();
}
