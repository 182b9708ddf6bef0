/*
 * Shows the player's own profile and sends a changed greeting. ShowBaseInfo carries data from the
 * avatar and its preview into the view. The greeting goes the other way: after closing,
 * SubmitGreeting puts it into UnsentGreeting and starts CheckAndSend, which runs independently of
 * the screen. UnsentGreeting links the two directions: ShowBaseInfo offers its text again, and
 * CheckAndSend compares it with its own text to see whether that is still current. The preview
 * holds escaped text, while the input field and UnsentGreeting hold it as typed.
 */
#include "features/profile/my_social_info_widget.h"
#include "core/game/game_manager.h"
#include "core/locale/number_extensions.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "engine/object/text_marks.h"
#include "engine/ui/touch_box.h"
#include "features/collections/equipment_category_widget.h"
#include "net/net_message_context.h"
#include "platform/in_game_tools.h"
#include "platform/native/t_native_calls.h"
#include "platform/text/text_service.h"
#include "protocol/avatar.h"
#include "protocol/guild.h"
#include "requests/avatar/profile_requests.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_helper.h"
#include "state/data_manager.h"
#include "state/guild/guild_data.h"
#include "state/session/account_info.h"
#include "state/tables/blueprint_storage.h"
#include "ui/framework/gui_util.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/views/view_states.h"

COMPONENT(MySocialInfoWidget, ProfileScreen, (),
    (OnChangeGreeting, OnClickEditName, OnSubmitNickName, OnClickNameChange, OnClickPictureMenu, OnClickTakePicture,
        OnClickCameraAlbum, OnClickRemovePicture, OnClickEmpty, OnClickRoseManager, OnClickShortcutToEquipmentBoost,
        OnClickCopyID, OnClickAvatarShare))

static MyAvatarData& Me() { return *DataManager::Instance().MyAvatar; }
static std::string MyFriendCode() { return DataHelper::ChangeLongToBase32(GameManager->Account->UserID()); }

void MySocialInfoWidget::OnSetupView() {
    userGreeting->kind = TextInput::Kind::AutoCorrect;
    userGreeting->selectsAllOnFocus = false;
    // OnChangeGreeting and SubmitGreeting both read the limit back from the field, so this is the
    // one place to change it.
    userGreeting->characterLimit = BlueprintStorage::GetConstantInt(Blueprint::ConstantType::GreetingLengthMax);
    ProfileScreen::OnSetupView();
}

void MySocialInfoWidget::ShowBaseInfo() {
    ProfileScreen::ShowBaseInfo();
    ShowFame(Me().FameRefID);
    famePoint->text = ToNumberString(Me().FamePoint.Get());
    ShowCreditStanding(Me().PenaltyPoint);
    ShowExperience();
    friendCode->text = Format("ID : {0}", MyFriendCode());
    bool isAtHome = DataManager::Instance().IsInMyTown();
    userGreeting->defaultText = isAtHome ? StringUtil::GetUIString("Profile_GreetingHint") : "";
    bool hasUnsent = isAtHome && !Me().UnsentGreeting.empty();
    // UnsentGreeting is shown as it is, because it was stored as typed. Unescaping it too could
    // alter what the player wrote.
    userGreeting->Set(hasUnsent ? Me().UnsentGreeting : UnescapeMarkup(Preview()->Greeting));
    if (hasUnsent) WidgetManager::Instance().Alert(AlertMessageType::Info, "Profile_GreetingUnsent");
    userGreeting->object->Get<TouchBox>()->SetEnabled(isAtHome);
    for (auto& pen : {greetingPen, namePen}) pen->SetActive(isAtHome);
    protection->SetActive(Me().IsParentControlMode());
    ResetPictureMenu();
    counters->Show();
}

void MySocialInfoWidget::ShowExperience() {
    auto& stat = *Me().Stat;
    // With no experience, the division is skipped, so a MaxExp of 0 does no harm there. 150 of 200
    // fills the bar to 0.75, and 250 of 200 is capped at 1, though the label still reads
    // "250/200".
    exp->value = stat.Exp() == 0 ? 0 : std::min(float(stat.Exp()) / float(stat.MaxExp), 1.f);
    expRate->text = ToNumberString(stat.Exp()) + "/" + ToNumberString(stat.MaxExp);
}

void MySocialInfoWidget::UpdateGuildInfo() {
    auto mine = Me().Guild;
    // Without a guild, mine->Guild isn't touched, and ShowGuild gets empty values instead.
    if (!mine->HasJoinGuild()) return ShowGuild(0, "", 0, nullptr);
    ShowGuild(mine->Guild->GuildId, mine->Guild->Name, mine->Guild->GuildLv, mine->Guild->Emblem);
}

// ---- greeting

void MySocialInfoWidget::OnChangeGreeting() {
    greetingLength->text = ToNumberString(StringUtil::GetUtf16Length(userGreeting->value)) + "/" +
                           ToNumberString(userGreeting->characterLimit);
    if (auto line = GUIUtil::ReplaceEnterKeyString(userGreeting->value, 1); line != userGreeting->value)
        userGreeting->Set(line);
}

// Checks the greeting and sends it, even after the screen has closed. If it is refused, or lost while the player is
// travelling to another town, the profile shows it again the next time it opens.
static Routine CheckAndSend(Ref<Orvo::AvatarPreview> preview, std::string greeting, bool isSecondTry) {
    // The avatar is held from the start, so after a switch of accounts the text is still compared
    // with its writer's, and IsMe then prevents sending it under the other account.
    auto writer = DataManager::Instance().MyAvatar;
    // For spam, the service doesn't call back, so the code stays ForbiddenWords.
    int64_t code = greeting.empty() ? 0 : StringUtil::ForbiddenWords;
    YIELD(StringUtil::FilterText(greeting, [&](int64_t verdict, std::string) { code = verdict; }, /*isStop=*/true));
    if (writer->UnsentGreeting != greeting) co_return; // the player has written another one in the meantime
    bool isAccepted = false;
    if (!StringUtil::AlertIfForbiddenWords(code) && IsMe(writer->ID)) {
        auto request = NetworkHelper::SendAvatarGreetingChange(greeting);
        YIELD(request->ToRoutine());
        isAccepted = request->HasSucceeded();
    }
    if (isAccepted) preview->Greeting = EscapeMarkup(greeting);
    // A first failure leaves the text in place, so that ShowBaseInfo offers it once more; a second
    // one drops it. The text is compared again because the player may have written another
    // greeting during the request.
    if ((isAccepted || isSecondTry) && writer->UnsentGreeting == greeting) writer->UnsentGreeting = "";
}

void MySocialInfoWidget::SubmitGreeting() {
    auto preview = Preview();
    std::string greeting = userGreeting->value;
    if (!preview || !DataManager::Instance().IsInMyTown() ||
        StringUtil::GetUtf16Length(greeting) > userGreeting->characterLimit)
        return;
    bool isChanged = greeting != UnescapeMarkup(preview->Greeting);
    // An unchanged greeting clears the unsent one. Otherwise the previous value tells whether this
    // is a second try: "Hi" is refused and stays unsent, the profile shows it again, and closing
    // with "Hi" still there finds it equal to `before`.
    auto before = std::exchange(Me().UnsentGreeting, isChanged ? greeting : "");
    if (isChanged)
        GameManager->Tools->StartRoutine(CheckAndSend(preview, greeting, /*isSecondTry=*/greeting == before));
}

// ---- other buttons
// The buttons that lead to other screens hide the profile first, because it may be in front of another screen.

void MySocialInfoWidget::OnClickEmpty() {
    pictureTooltip->SetActive(false);
    editNameTooltip->SetActive(false);
    // nameCheck is null until a name has been checked.
    if (nameCheck) nameCheck->Stop(); // the player no longer wants to change the name
    counters->HideTip();
}

void MySocialInfoWidget::OnClickRoseManager() {
    Hide();
    UIManager::Instance().ChangeToGUIView("Rose Info Widget", GUIViewOption::Default);
}

void MySocialInfoWidget::OnClickShortcutToEquipmentBoost() {
    Hide();
    UIManager::Instance().ChangeToGUIView<EquipmentCategoryWidget>(GUIViewOption::Default);
}

void MySocialInfoWidget::OnClickCopyID() {
    // Copies the bare code, without the "ID : " that the label puts in front.
    TNativeCalls::CopyToClipboard(MyFriendCode());
    WidgetManager::Instance().Alert(AlertMessageType::Info, "Friend_ID_Copied");
}

void MySocialInfoWidget::OnClickAvatarShare() {
    Hide();
    UIManager::Instance().DeselectObject();
    UIManager::Instance().ChangeState(New<UIStateScreenShot>(/*isNameCardMode=*/true));
}
