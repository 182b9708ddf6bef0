#include "characters/dialogs/talk/bubble_widget.h"
#include "characters/attachments/character_widget_holder.h"
#include "characters/base/character_base.h"
#include "characters/dialogs/talk/dialog_widget.h"
#include "characters/players/player_character.h"
#include "core/events/world_event_manager.h"
#include "engine/object/component_type.h"
#include "engine/tween/tween.h"
#include "features/main_hud/locators/friend_locator_widget.h"
#include "ui/framework/gui_util.h"
#include "ui/framework/layout/above_head.h"
#include "ui/framework/widget_base_ex.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"

COMPONENT(BubbleWidget, WidgetBase, (minPadding, minScale, labelOffset, hideTail, enableHideFX))
COMPONENT(HidesSpeech, Component)

namespace {
std::string WithLineBreaks(std::string text) {
    for (size_t at = 0; (at = text.find("\\n", at)) != text.npos;) text.replace(at, 2, "\n");
    return text;
}
}

void BubbleWidget::OnUpdateView() {
    WidgetBase::OnUpdateView();
    initialPivot = pivot;
    startTime = Time::now;
    hadSpeaker = bool(attachTo);
    // The player's own bubbles let touches through, because the player may want to keep tapping the object that the
    // bubble is about.
    const bool isPlayersOwn = attachTo && attachTo->Get<PlayerCharacter>();
    words->thing = isPlayersOwn ? nullptr : attachTo;
    isShown = true;
    UpdateLayout();
    Reposition();
}

void BubbleWidget::AfterUpdate() {
    WidgetBase::AfterUpdate();
    if (!isShown) return;
    if (timeOut > 0 && Time::now >= startTime + timeOut) return Hide();
    Reposition();
    const bool isTalkOpen = hadSpeaker && WidgetManager::Instance().IsActive(DialogWidget::Id);
    // How many more seconds a bubble stays hidden once its speaker can be seen again. Without this delay, it would
    // flicker while the speaker passes behind the HUD's buttons.
    constexpr float calm = 0.5f;
    const bool mayBeHidden = isRemark || UIManager::Instance().IsCinematicModeSet();
    if (mayBeHidden && !IsSpeakerVisible()) unseenUntil = Time::now + calm;
    content->SetActive(!isTalkOpen && !OverlapsWidget() && Time::now >= unseenUntil);
}

bool BubbleWidget::OverlapsWidget() const {
    for (auto& screen : WidgetManager::Instance().ToEnumerable()) {
        if (!screen->Get<HidesSpeech>() || !screen->Get<WidgetBaseEx>()->IsExpanded()) continue;
        Bounds box = GUIUtil::GetBoundsOnScreen(screen);
        Vec3 apart = object->position - box.Center(), reach = (box.Size() + headSprite->size) / 2;
        if (std::abs(apart.x) < reach.x && std::abs(apart.y) < reach.y + tailSprite->size.y) return true;
    }
    return false;
}

bool BubbleWidget::IsSpeakerVisible() const {
    if (!attachTo || !GUIUtil::IsInScreen(SpeakerNeckPosition())) return false;
    const Vec2 face = GUIUtil::TownWorldToUIScreenPoint(SpeakerNeckPosition());
    return std::ranges::none_of(HudTouchAreas(), [=](auto& box) { return box.Has(face.x, face.y); });
}

bool BubbleWidget::OnHide() { // doesn't call the base function, because the bubble may shrink first
    constexpr float shrunk = 0.01f, shrinkTime = 0.25f;
    if (enableHideFX)
        Tween::Scale(object, {shrunk, shrunk, shrunk}, shrinkTime, TweenType::easeInExpo, [SELF] {
            ForceHide();
        }).RealTime();
    else
        WorldEventManager::Instance().SendEvent(E_WIDGET_EVENT::NPC_SPEAK_CLOSE);
    return !enableHideFX;
}

void BubbleWidget::UpdateLayout() {
    label->plain = isWrittenByPlayer;
    label->text = isWrittenByPlayer ? text : WithLineBreaks(text);
    label->object->position = {labelOffset.x, labelOffset.y, 0};
    auto& sprite = headSprite->Data();
    auto &border = sprite.border, &padding = sprite.padding;
    Vec3 printed = label->TextSize();
    Vec2 size{
        std::max({border.left + padding.left + border.right + padding.right, printed.x + 2 * minPadding.x, minScale.x}),
        std::max(
            {border.top + padding.top + border.bottom + padding.bottom, printed.y + 2 * minPadding.y, minScale.y})};
    headSprite->size = {std::trunc(size.x), std::trunc(size.y), 0};
    headSprite->color = tailSprite->color = tintColor;
    PlaceTail(size);
}

void BubbleWidget::PlaceTail(Vec2 headSize) {
    constexpr float overlap = 2;
    Vec2 side{PivotOffset(pivot).x * 2 - 1, PivotOffset(pivot).y * 2 - 1}; // each -1, 0 or 1
    auto tail = tailSprite->object;
    tail->SetActive(pivot != Pivot::Center && !hideTail);
    if (side.y == 0) {
        tail->position = {side.x * (headSize.x / 2 - overlap), 0, 0};
        tail->SetAngles({0, 0, side.x * 90});
    } else {
        float x = pivot == Pivot::Bottom ? overlap : side.x * headSize.x / 5;
        tail->position = {x, side.y * (headSize.y / 2 - overlap), 0};
        tail->SetAngles({0, 0, side.y > 0 ? 180.f : 0.f});
    }
}

Vec3 BubbleWidget::SpeakerNeckPosition() const {
    auto character = attachTo->Get<CharacterBase>();
    auto neck = character ? character->GetNeckTransform() : nullptr;
    return (neck ? neck : attachTo)->WorldPosition();
}

// Returns the height for the bubble's lower edge: above the speaker's head, or above the name if another player speaks.
float BubbleWidget::TailTipHeight(float atHead) const {
    auto widgets = attachTo->Get<CharacterWidgetHolder>();
    auto name = widgets ? widgets->GetUI2D(FriendLocatorWidget::Id) : nullptr;
    auto top = name ? name->Get<FriendLocatorWidget>()->Top() : std::nullopt;
    return top ? std::max(atHead, *top + tailSprite->size.y) : atHead;
}

void BubbleWidget::Reposition() {
    if (!hadSpeaker) {
        object->position = offset;
        return;
    }
    if (!attachTo || (attachTo->Get<PhysicalObject>() && !attachTo->Active())) return Hide();
    constexpr Vec3 aboveNeck{0, 1, 0};
    Vec2 head{headSprite->size.x, headSprite->size.y};
    Vec2 place = GUIUtil::TownWorldToUIScreenPoint(SpeakerNeckPosition() + aboveNeck + offset);
    place.y = TailTipHeight(place.y) + head.y / 2;
    const float wanted = place.y;

    auto allowed = WidgetManager::Instance().GetSafeRect(head);
    allowed.y += tailSprite->size.y;
    allowed.h -= tailSprite->size.y;
    Pivot before = pivot;
    if (allowed.Has(place.x, place.y))
        pivot = initialPivot;
    else
        place = PlaceAtEdge(place, allowed);
    const Vec2 room{head.x, head.y + 2 * tailSprite->size.y}, onScreen = place;
    place = PointClearOfHud(onScreen, room);
    // A bubble that would cover the speaker's face hangs below the face instead. It returns only when it fits
    // completely above, because it would otherwise jump up and down while the speaker breathes.
    const float overlap = before == Pivot::Top ? 0 : tailSprite->size.y;
    const float tailSide = PivotOffset(pivot).y; // 0: the tail is below the bubble, 0.5: beside it, 1: above it
    if (tailSide != 0.5f && place.y < wanted - overlap) {
        if (tailSide == 0) pivot = Pivot::Top;
        const float below = GUIUtil::TownWorldToUIScreenPoint(SpeakerNeckPosition()).y - room.y / 2;
        place = PointClearOfHud({onScreen.x, std::min(onScreen.y, below)}, room);
        place.y = std::min(place.y, below);
    }
    object->position = {place.x, place.y, 0};
    if (pivot != before) PlaceTail(head);
}

// Returns a position at the edge of the screen and sets the pivot so that the tail points to `wanted`.
Vec2 BubbleWidget::PlaceAtEdge(Vec2 wanted, gfx::Rect allowed) {
    auto sideOf = [](float value, float lowest, float highest) {
        return value < lowest ? -1 : value > highest ? 1 : 0;
    };
    float right = allowed.x + allowed.w, top = allowed.y + allowed.h, halfHead = headSprite->size.x / 2;
    int across = sideOf(wanted.x, allowed.x - halfHead, right + halfHead), up = sideOf(wanted.y, allowed.y, top);
    if (across == 0 && up == 0) { // the speaker is on the screen, but the bubble would stick out at one side
        across = sideOf(wanted.x, allowed.x, right);
        up = -1;
    }
    pivot = Pivot((1 - up) * 3 + across + 1); // pivots are numbered row by row

    Vec2 place{std::max(allowed.x, std::min(wanted.x, right)), std::max(allowed.y, std::min(wanted.y, top))};
    if (up > 0) place.y -= tailSprite->size.y;
    if (up == 0) place.x -= float(across) * tailSprite->size.y;
    return place;
}
