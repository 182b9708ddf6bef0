/*
 * Fills and closes the tooltips that consist of a few words or buttons. Each UpdateView stores its
 * content and, in the classes based on Tooltip, calls FillFor, after which OnUpdateView writes the
 * labels, fits the frame to them and places it beside the target. TooltipMessage can also refresh
 * its second line from a routine and close after a time limit. The guild race bubble is a plain
 * component instead, which moves itself to the height of its target and runs its own timer.
 */
#include "ui/framework/tooltips/text_tooltips.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "engine/ui/controls.h"
#include "features/guild/guild_info_widget.h"
#include "features/guild/my_guild_info_widget.h"
#include "platform/text/text_service.h"
#include "state/guild/guild_data.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/screens/avatar_info.h"

COMPONENT(TooltipMessage, Tooltip)
COMPONENT(TooltipChat, Tooltip, (), (OnClickInfo, OnClickTranslate, OnClickReport, OnClickVisitTown))
COMPONENT(TooltipCollection, Tooltip)
COMPONENT(TooltipGuildRaceItem, Component, (), (OnClickGuildInfo))

void TooltipMessage::UpdateViewByText(std::string message, Ptr<SceneObject> pressed, float seconds) {
    text = std::move(message);
    autoCloseInSec = seconds;
    // Unscaled time keeps the limit in real seconds even if the game is slowed down or paused.
    showTime = Time::unscaled;
    FillFor(pressed);
    // Ends the refresh loop of the previous message. Otherwise two loops would write the second
    // line in turn.
    StopAllRoutines();
    if (updateHandler) StartRoutine(KeepSecondLineUpToDate());
}

void TooltipMessage::UpdateView(const std::string& stringID, Ptr<SceneObject> pressed, float seconds) {
    // The empty line and the null handler clear what an earlier message may have left behind.
    UpdateView(stringID, "", pressed, seconds, nullptr);
}

void TooltipMessage::UpdateView(const std::string& stringID, std::string second, Ptr<SceneObject> pressed,
    float seconds, Fn<std::string()> handler) {
    // The line and the handler must be in place before UpdateViewByText, which decides by the
    // handler whether to start the refresh loop.
    subMessage = std::move(second);
    updateHandler = std::move(handler);
    UpdateViewByText(StringUtil::GetUIString(stringID), pressed, seconds);
}

Routine TooltipMessage::KeepSecondLineUpToDate() {
    while (true) {
        subMessage = updateHandler();
        // The frame is measured and placed again, since a new text can have another width. While
        // the tooltip isn't expanded, the text is only stored, and OnUpdateView shows it later.
        if (target && IsExpanded()) ShowLines();
        YIELD(WaitForSeconds(1));
    }
}

void TooltipMessage::OnUpdateView() {
    if (HasTargetOrHide()) ShowLines();
}

// The order matters: FitFrame measures the labels as they are now, and PlaceBesideTarget needs the
// size that it gives the frame.
void TooltipMessage::ShowLines() {
    firstLine->text = text;
    secondLine->text = subMessage;
    secondLine->SetActive(!subMessage.empty());
    FitFrame(frame, viewTransform, {48, 36});
    PlaceBesideTarget(frame);
}

void TooltipMessage::OnUpdateState() {
    // Each update during a press restarts the limit, so it runs from the release. With a limit of
    // 2, a press from second 10 to 13 keeps the tooltip open until second 15.
    if (IsTargetPressed()) showTime = Time::unscaled;
    // Dropping the target is enough, as the check below then hides the tooltip.
    if (autoCloseInSec > 0 && showTime + autoCloseInSec < Time::unscaled) target = nullptr;
    IsTargetInPlaceOrHide();
}

void TooltipChat::UpdateView(Ptr<SceneObject> line, int64_t speakerID) {
    avatarID = speakerID;
    FillFor(line);
}

void TooltipChat::OnUpdateView() {
    if (!HasTargetOrHide()) return;
    translate->SetActive(StringUtil::CanTranslate());
    FitFrame(frame, viewTransform, {32, 24});
    PlaceBesideTarget(frame);
    HideAfter(HideTime);
}

void TooltipChat::OnClickInfo() {
    Hide();
    Screens::ShowAvatarInfo(avatarID);
}

void TooltipChat::PassToMessage(std::string_view method) {
    Hide();
    // Calls the method by name, so the tooltip needn't know the type of the message. The message
    // may have gone while the tooltip was open, hence the check.
    if (target) target->Send(method);
}

void TooltipCollection::UpdateView(Ptr<SceneObject> pressed, std::string name, bool) {
    title = std::move(name);
    FillFor(pressed);
}

void TooltipCollection::OnUpdateView() {
    if (!HasTargetOrHide()) return;
    label->text = title;
    FitFrame(frame, viewTransform, {48, 36});
    PlaceBesideTarget(frame);
}

void TooltipGuildRaceItem::Awake() {
    Component::Awake();
    infoButton->Get<PushButton>()->onClick = [SELF] { OnClickGuildInfo(); };
}

void TooltipGuildRaceItem::UpdateView(int64_t guildID, const std::string& guildName, Ptr<SceneObject> target) {
    GuildID = guildID;
    title->text = guildName;
    // Only the height follows the target; the bubble keeps its horizontal position.
    bubble->SetWorldPosition({bubble->WorldPosition().x, target->WorldPosition().y, 0});
    // Gives a newly chosen guild the full time. Otherwise the timer of the previous one would hide
    // it early.
    StopAllRoutines();
    StartRoutine(HideAfterDelay());
}

Routine TooltipGuildRaceItem::HideAfterDelay() {
    YIELD(WaitForSeconds(Tooltip::HideTime));
    SetActive(false);
}

void TooltipGuildRaceItem::OnClickGuildInfo() {
    auto& ui = UIManager::Instance();
    // An ID of 0 means that no guild is set, and the click then does nothing. The player's own
    // guild has a separate screen.
    if (GuildID != 0 && GuildID == GuildData::Mine()->Id())
        ui.ChangeToGUIView<MyGuildInfoWidget>(GUIViewOption::Default);
    else if (GuildID != 0)
        ui.ChangeToGUIView<GuildInfoWidget>(
            GUIViewOption::Default, [id = GuildID](auto screen) { screen->guildID = id; });
}
