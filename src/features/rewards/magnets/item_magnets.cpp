/*
 * Flies the icons of earned items to the place where they are counted: a HUD button, the house, a
 * signpost or the list of catches. The setters choose the image, the description and whether the
 * item is special, and Start then shows the result and leaves the sequence to Magnet::Play. Play
 * calls FindTarget once, then Appear, and Destination in each frame of the flight. A kind that
 * flies into the world remembers its target in FindTargetOnHud, and its Destination has to read
 * the same field.
 */
#include "features/rewards/magnets/item_magnets.h"
#include "core/game/game_manager.h"
#include "core/locale/number_extensions.h"
#include "core/locale/string_util.h"
#include "core/resources/resource_helper.h"
#include "engine/object/component_type.h"
#include "engine/tween/tween_player.h"
#include "engine/ui/controls.h"
#include "engine/ui/layer_panel.h"
#include "engine/ui/ui_touches.h"
#include "features/rewards/floating_pond_message.h"
#include "features/rewards/storage_info_widget.h"
#include "protocol/avatar.h"
#include "protocol/factory.h"
#include "protocol/interior.h"
#include "protocol/lookup.h"
#include "protocol/money.h"
#include "state/data_manager.h"
#include "ui/framework/gui_util.h"
#include "ui/framework/hud_places.h"
#include "ui/framework/landing_place.h"
#include "ui/framework/widget_manager.h"
#include "world/buildings/building_manager.h"
#include "world/buildings/house_controller.h"
#include "world/cached_scene_objects.h"
#include "world/landmarks/dweller_signs.h"
#include "world/scene/ground.h"

COMPONENT(ItemMagnet, Magnet, (), (OnClickReward))
COMPONENT(MagnetItem, ItemMagnet)
COMPONENT(MagnetFish, MagnetItem)
COMPONENT(MagnetEquipment, ItemMagnet)
COMPONENT(MagnetFieldDeco, ItemMagnet)
COMPONENT(MagnetFurniture, ItemMagnet)
COMPONENT(MagnetTicket, ItemMagnet)

static constexpr float ShowOffSeconds = 3.2f, DescriptionSeconds = 1.5f;

// The label and the two backgrounds are set only here, so the setters must have run before. A
// value that changes later isn't shown. Magnet::Start comes last, because it launches the routine
// that makes the magnet appear.
void ItemMagnet::Start() {
    count->text = "+" + ToNumberString(value);
    count->SetActive(ShowsCount());
    flash->SetActive(!rewardEffect);
    rays->SetActive(rewardEffect);
    Magnet::Start();
}

// Pauses for `seconds`, or until the player taps the magnet. At other times, the magnet can't be tapped, because goods
// that fly over a field mustn't interrupt the harvest.
Routine ItemMagnet::Hold(float seconds) {
    touchable->SetActive(true);
    // stopEffect is never reset, so a tap ends this pause and would end a later one at once.
    for (float held = 0; !stopEffect && held < seconds; held += Time::delta) YIELD();
    touchable->SetActive(false);
}

Routine ItemMagnet::HighlightIfSpecial() {
    if (!rewardEffect) co_return;
    auto pulse = Get<ScaleTween>();
    pulse->SetEnabled(true);
    sparkles->SetActive(true);
    YIELD(Hold(ShowOffSeconds));
    pulse->SetEnabled(false);
    sparkles->SetActive(false);
    // The pulse can be switched off in the middle of a swing. Without this reset, the magnet would
    // fly on at whatever size the pulse had left.
    object->scale = {1, 1, 1};
}

Routine ItemMagnet::Appear() {
    YIELD(Intro());
    YIELD(HighlightIfSpecial());
}

// Returns the button at `point`, or the nearest one within `reach` below it. When the player buys something, its magnet
// appears on the button that they tapped, or just above it.
static Ptr<SceneObject> ButtonAtOrBelow(Vec3 point, float reach) {
    constexpr float step = 30;
    // Probes downwards from the point itself. A reach of 100 tests 0, 30, 60 and 90 units below
    // it, and the first hit is the nearest button.
    for (float way = 0; way < reach; way += step) {
        auto touched = UITouches->At(GUIUtil::UIScreenPointToScreen({point.x, point.y - way}));
        // The touched object must have a PushButton itself. Anything else is passed over, and the
        // search goes on below it.
        if (touched && touched->Get<PushButton>()) return touched;
    }
    return nullptr;
}

// Works out the room that the magnet needs, centred on it, and then either places it by the button
// that it would cover or just keeps it on the screen. Example: a text of 300 x 40 whose centre is
// 100 below the magnet gives a plate of 344 x 56, a reach of 128 and a room of 344 x 256. For a
// special item that grows to 498.8 x 371.2, and the HUD margin makes it 758.8 wide.
void ItemMagnet::MoveOffButton() {
    constexpr float HalfOfIcon = 75, LargestWhileShownOff = 1.45f;
    constexpr Vec2 ButtonsOfHud = {2 * 130, 0}; // room for one of the HUD's buttons on each side
    constexpr Vec2 LineOverButton = {0, 2 * 24};
    constexpr Vec3 Margins{44, 16, 0};
    const bool isDescribed = !description->text.empty();
    plate->size = isDescribed ? description->TextSize() + Margins : Vec3();
    // The distance from the magnet's centre to the far edge of the plate. It is doubled below,
    // because the room extends equally far up and down. The absolute value lets the description be
    // above or below the icon.
    float reach = isDescribed ? std::abs(description->object->position.y) + plate->size.y / 2 : HalfOfIcon;
    Vec2 room = Vec2{plate->size.x, 2 * reach} * (rewardEffect ? LargestWhileShownOff : 1) + ButtonsOfHud;
    // Half the room's height is how far the magnet extends below its centre. In the example that
    // is 185.6, so seven points are probed, from 0 to 180.
    if (auto button = ButtonAtOrBelow(object->position, room.y / 2))
        object->SetWorldPosition(GUIUtil::GetOptimalPosition(button, room + LineOverButton));
    else
        object->position = GUIUtil::ClampToScreen(object->position, room);
}

Routine ItemMagnet::ShowDescription() {
    // Sizes the plate for the text before the text is shown. It also changes the position from
    // which Fly starts later.
    MoveOffButton();
    description->SetActive(!description->text.empty());
    // A special item is held for 3.2 seconds and another for 1.5, even if it has no description. A
    // tap shortens both.
    YIELD(rewardEffect ? HighlightIfSpecial() : Hold(DescriptionSeconds));
    description->SetActive(false);
    YIELD(Intro());
}

// ---- goods

void MagnetItem::SetItemTexture(Ref<gfx::Image> texture, Blueprint::StuffType type, Blueprint::StuffRare rare) {
    // The qualified name is needed, because the overload with three parameters hides the one in
    // Magnet.
    Magnet::SetItemTexture(texture);
    stuffType = type;
    rewardEffect = rare != Blueprint::StuffRare::Undefined;
}

void MagnetItem::SetStuff(int stuffRefID, bool showsRarity) {
    auto row = OrNew(Row<Blueprint::Stuff>(stuffRefID));
    // Without showsRarity, the item is treated as an ordinary one, whatever its row says, and so
    // isn't highlighted.
    auto rare = showsRarity ? row->Rare : Blueprint::StuffRare::Undefined;
    SetItemTexture(ResourceHelper::GetStuffIconTextureById(stuffRefID), row->Type, rare);
}

void MagnetItem::ShowStorageGauge() {
    if (stuffType == Blueprint::StuffType::Undefined) return;
    // The gauge gets fxID, so this must run before Release sets the ID to 0. FindTarget is early
    // enough.
    StorageInfoWidget::FindOrShow()->AddFX(stuffType == Blueprint::StuffType::Silo, fxID);
}

bool MagnetItem::FindTarget() {
    // The gauge appears even if targetObj replaces the HUD button. storageButton then stays null,
    // and the gauge isn't aligned.
    ShowStorageGauge();
    return ItemMagnet::FindTarget();
}

bool MagnetItem::FindTargetOnHud(HUDPlaces& hud) {
    // Kept here as well, because the button that Magnet remembers is private to it.
    storageButton = hud.At(HUDPlace::Storage);
    return RaiseHudButton(hud, HUDPlace::Storage);
}

std::optional<Vec2> MagnetItem::Destination() {
    AlignGaugeWithButton();
    return ItemMagnet::Destination();
}

// Called every frame, because the button moves if the HUD returns during the flight.
void MagnetItem::AlignGaugeWithButton() const {
    auto gauge = WidgetManager::Instance().Get<StorageInfoWidget>();
    if (!gauge || !storageButton || stuffType == Blueprint::StuffType::Undefined) return;
    Vec3 place = gauge->object->WorldPosition();
    // Only x is copied, so the gauge keeps its own height. The depth below comes from the button's
    // panel, so that the gauge is as far in front as the raised button.
    place.x = storageButton->WorldPosition().x;
    gauge->object->SetWorldPosition(place);
    gauge->Get<LayerPanel>()->depth = storageButton->GetInParents<LayerPanel>()->depth;
}

// ---- fish

bool MagnetFish::FindTarget() { // doesn't call the base function, because the fish doesn't fly to the HUD
    ShowStorageGauge();
    bestCatches = WidgetManager::Instance().Get<LandingPlace>("Pond Fishing Best Widget");
    // Without the widget, Play skips the pop-up and the flight and goes straight to DoFinalize, so
    // OnFinished still prepares the next cast.
    return bool(bestCatches);
}

std::optional<Vec2> MagnetFish::Destination() {
    if (!bestCatches) return std::nullopt;
    return ScreenPointOf(bestCatches->PlaceFor(value));
}

void MagnetFish::OnLanded() {
    // The base function calls the finalize handler, so that handler has run before the list hears
    // of the landing.
    MagnetItem::OnLanded();
    if (bestCatches) bestCatches->OnRewardLanded();
}

void MagnetFish::OnFinished() {
    // Runs after the magnet has landed and been destroyed. If the prompt is gone, there is no next
    // cast to prepare.
    auto prompt = WidgetManager::Instance().Get<FloatingPondMessage>();
    if (!prompt) return;
    if (prompt->IsAutoMode())
        prompt->AutoPondFishing();
    else
        prompt->AskForManualCast();
}

// ---- clothes

void MagnetEquipment::SetEquipmentTexture(Ref<gfx::Image> texture, Blueprint::EquipmentGrade equipmentGrade) {
    // The grade changes only its own sprite. rewardEffect stays as it was, so the caller must set
    // it for a highlight.
    SetItemTexture(texture);
    GUIUtil::SetEquipmentGrade(grade, equipmentGrade);
}

void MagnetEquipment::SetEquipment(int equipmentRefID) {
    auto row = OrNew(Row<Blueprint::Equipment>(equipmentRefID));
    SetEquipmentTexture(ResourceHelper::GetEquipmentIconTextureById(equipmentRefID), row->Grade);
}

bool MagnetEquipment::FindTargetOnHud(HUDPlaces& hud) { return RaiseHudButton(hud, HUDPlace::ClothBag); }

Routine MagnetEquipment::Appear() { // doesn't call the base function, because clothes pop up last
    YIELD(HighlightIfSpecial());
    YIELD(Intro());
}

// ---- decorations and furniture

bool MagnetFieldDeco::FindTargetOnHud(HUDPlaces& hud) { return RaiseHudButton(hud, HUDPlace::FieldDeco); }

void MagnetFurniture::SetFurnitureInfo(int furnitureId) {
    SetItemTexture(ResourceHelper::GetFurnitureIconTextureById(furnitureId));
    // Without a row the description stays empty, and ShowDescription pauses without showing any
    // text.
    if (auto row = Row<Blueprint::Furniture>(furnitureId))
        description->text = StringUtil::GetUIString("Funiture_Effect_Desc", L10N(row)->ExtName);
}

bool MagnetFurniture::FindTargetOnHud(HUDPlaces& hud) {
    auto& data = DataManager::Instance();
    // Follows the button without raising it, so its depth in the HUD doesn't change.
    if (data.IsInMyTown() && data.IsInHome()) return Follow(hud.At(HUDPlace::HomeDeco));
    // Remembered for Destination, because this path sets no target in Magnet. It stays false if
    // targetObj is set, and the base function then supplies the point.
    isMyTownOutdoor = data.IsInMyTown() && data.IsOutdoor();
    if (!isMyTownOutdoor) return RaiseHudButton(hud, HUDPlace::Storage);
    if (auto house = BuildingManager::Instance().FindHouse()) house->ShowHouseLocator();
    // True even without a house. Destination then returns nullopt, so the magnet shows its
    // description and lands where it is.
    return true;
}

std::optional<Vec2> MagnetFurniture::Destination() {
    if (!isMyTownOutdoor) return ItemMagnet::Destination();
    auto house = BuildingManager::Instance().FindHouse();
    Vec3 locator = house ? house->GetHolderPos() : Vec3();
    // A zero position counts as no locator, whether the house is missing or has none to offer.
    if (locator == Vec3()) return std::nullopt;
    return GUIUtil::UIWorldToUIScreenPoint(locator);
}

// ---- tickets

void MagnetTicket::SetItemTexture(Ref<gfx::Image> texture, Blueprint::TicketType type) {
    using enum Blueprint::TicketType;
    Magnet::SetItemTexture(texture);
    ticketType = type;
    bool isDesign = type == CraftDesign_A || type == CraftDesign_F || type == CraftDesign_E;
    // Designs of type A and F get the plain paper, and E gets the other one. Other tickets hide
    // both.
    paper->SetActive(isDesign && type != CraftDesign_E);
    paperOfClothes->SetActive(type == CraftDesign_E);
    rewardEffect = isDesign || type == Dweller;
    if (isDesign) description->text = StringUtil::GetUIString("Craft_Shop_GetDesignDesc");
    if (type == Dweller) description->text = StringUtil::GetUIString("Dweller_Effect_Desc");
}

void MagnetTicket::SetTicket(int ticketRefID) {
    auto row = OrNew(Row<Blueprint::Ticket>(ticketRefID));
    SetItemTexture(ResourceHelper::GetTicketIconTextureById(ticketRefID), row->Type);
}

// Returns null unless the player is outdoors in a town of their own that has the signpost.
static Ptr<CallDweller> SignpostOfDwellers() {
    auto& data = DataManager::Instance();
    auto ground = data.IsInMyTown() && data.IsOutdoor() ? GameManager->Scene->GetGround() : nullptr;
    return ground && ground->callDweller ? ground->callDweller->Get<CallDweller>() : nullptr;
}

bool MagnetTicket::FindTargetOnHud(HUDPlaces& hud) {
    sign = ticketType == Blueprint::TicketType::Dweller ? SignpostOfDwellers() : nullptr;
    // No HUD button is raised on this path. Destination computes the point from the signpost
    // instead.
    if (sign) {
        sign->UpdateActionMark();
        return true;
    }
    // An invitation without a signpost also gets here and takes the default, the storage button.
    switch (ticketType) {
    case Blueprint::TicketType::RandomBox: return RaiseHudButton(hud, HUDPlace::RandomBox);
    case Blueprint::TicketType::Rose: return RaiseHudButton(hud, HUDPlace::Roses);
    default: return RaiseHudButton(hud, HUDPlace::Storage);
    }
}

std::optional<Vec2> MagnetTicket::Destination() {
    if (!sign) return ItemMagnet::Destination();
    Vec3 marker = sign->GetHolderPos();
    // As with furniture, a zero position means that there is no marker, and the ticket lands where
    // it is.
    return marker == Vec3() ? std::nullopt : std::optional(GUIUtil::UIWorldToUIScreenPoint(marker));
}
