/*
 * Draws one box of the board, or one line of the prize history, from the protocol's data. Both
 * kinds of slot turn the item type and count into a TItem with ItemOf and choose the background by
 * grade. The light of a box is a sprite of its own, and its alpha is the only state that the light
 * methods change.
 */
#include "features/gacha/gacha_slot.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "engine/tween/tween.h"
#include "features/gacha/gacha_widget.h"
#include "foundation/text/format.h"
#include "protocol/gacha.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/screens/avatar_info.h"

COMPONENT(GachaSlot, Component)
COMPONENT(GachaHistorySlot, Component, (), (OnClickUserName))

TItem ItemOf(Blueprint::GachaItemType type, int32_t itemRef, int32_t count) { // both enums use the same names
    TItemType kind = TItemType::None;
    // Converts by name, so a value that is renamed in just one of the enums no longer matches, and
    // the compiler doesn't notice.
    Parse(Name(type), kind);
    return {kind, itemRef, count};
}

static std::string SpriteOfGrade(int grade) { return Format("RandomBox{0:00}", grade); }

void GachaSlot::UpdateSlot(const Orvo::GachaBox& box) {
    const bool isClosed = box.BoxState == Orvo::GachaBoxState::Closed;
    // Drawn boxes share this sprite number, so their own grade no longer shows.
    constexpr int picked = 7;
    prize->SetItem(ItemOf(box.ItemType, box.ItemRef, box.ItemCount));
    back->spriteName = SpriteOfGrade(isClosed ? picked : box.DisplayGrade);
    icon->gray = isClosed ? 1 : 0;
    quantity->SetActive(!isClosed);
    mark->SetActive(isClosed);
}

void GachaSlot::Light(float strength) {
    // A fade that is still running would go on lowering the alpha that is set here.
    Tween::CancelAll(light->object);
    light->color.a = strength;
}

void GachaSlot::FadeLight(float seconds) { Tween::Alpha(light->object, 0, seconds, TweenType::linear); }

void GachaSlot::Flash(float seconds, float strength) {
    Light(strength);
    FadeLight(seconds);
}

static std::string WithGradeColor(int grade, const std::string& prize) {
    // Grades 4 to 6 get a colour tag and its closing tag; with grade 3 the name stays as it is.
    const char* color = grade == 4 ? "[00A038]" : grade == 5 ? "[1488D0]" : grade == 6 ? "[D040C8]" : nullptr;
    return color ? color + prize + "[-]" : prize;
}

void GachaHistorySlot::UpdateSlot(const Orvo::GachaChangePick& pick) {
    avatarId = pick.AvatarId;
    const TItem item = ItemOf(pick.ItemType, pick.ItemRef, pick.ItemCount);
    prize->SetItem(item);
    back->spriteName = SpriteOfGrade(pick.DisplayGrade);
    text->text = StringUtil::GetUIString(
        "Gacha_Result_Text", "[00b080]" + pick.Nickname + "[-]", WithGradeColor(pick.DisplayGrade, item.Name()));
}

void GachaHistorySlot::OnClickUserName() {
    auto screen = WidgetManager::Instance().Get<GachaWidget>();
    // While the light runs, a click on a name does nothing, so the draw isn't interrupted by
    // another screen.
    if (screen && !screen->IsRunning()) Screens::ShowAvatarInfo(avatarId);
}
