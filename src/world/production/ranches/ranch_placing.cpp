// How ranches and their animals are bought and moved.
#include "core/audio/sound_manager.h"
#include "core/game/game_manager.h"
#include "core/game/server_clock.h"
#include "core/locale/string_util.h"
#include "core/resources/resource_helper.h"
#include "foundation/math/math_functions.h"
#include "protocol/lookup.h"
#include "protocol/ranch.h"
#include "requests/production/ranch_requests.h"
#include "state/data_helper.h"
#include "state/tables/blueprint_storage.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/placement/placeable_kind.h"
#include "world/cached_scene_objects.h"
#include "world/grid/grid_overlays.h"
#include "world/production/ranches/livestock_manager.h"
#include "world/production/ranches/ranch_manager.h"

namespace {
// Buys, moves and removes ranches. Unlike an animal, a ranch stands on its own cells and can face
// several ways, so its requests carry both position and direction. While it is being carried its
// animals are hidden, and they come back when it is put back.
class RanchPlacing final : public PlaceableThing<RanchManager> {
public:
    RanchPlacing() : PlaceableThing({.type = IdentifierType::Ranch, .tab = CatalogueTab::Ranch}) {}

    void Describe(CatalogueCard& card) const override {
        auto row = Row<Blueprint::Ranch>(card.refId);
        card.name = L10N(row)->ExtName;
        card.picture = ResourceHelper::GetPropIconTextureByName(row->BundleNumber, row->Exterior);
        card.SetLevelPriceOPenType(BlueprintStorage::GetRanchOpenValue(row->ID));
    }
    bool IsListed(int32_t refId) const override { return IsRevealed(Row<Blueprint::Ranch>(refId)->LevLimit1); }

    Ref<NetMessageContext> SendAdd(int32_t refId, PlaceSpot spot) const override {
        return NetworkHelper::SendRanchAdd(refId, spot.pos, spot.dir);
    }
    Ref<NetMessageContext> SendMove(int64_t no, PlaceSpot spot) const override {
        return NetworkHelper::SendRanchMove(int(no), spot.pos, spot.dir);
    }
    std::string RemovalTextPrefix() const override { return "RemoveProp_Ranch"; }
    void SendRemove(int64_t no, int32_t refId) const override { NetworkHelper::SendRanchRemove(int(no), refId); }

    void OnPickedUp(OutdoorGridObjectController& thing) const override {
        PlaceableThing::OnPickedUp(thing);
        // The cast isn't checked at run time, so `thing` has to be a ranch.
        static_cast<RanchController&>(thing).HideLivestocks();
    }
    void OnPutBack(OutdoorGridObjectController& thing) const override {
        PlaceableThing::OnPutBack(thing);
        // The animals get free cells chosen anew, so they may stand elsewhere in the pen than
        // before the ranch was picked up.
        static_cast<RanchController&>(thing).ShowLivestocks();
    }

private:
    Ref<RanchData> NewPreviewModel(int32_t refId, int32_t townRefID) const override {
        auto ranch = New<RanchData>();
        // The preview has no number from the server yet, so it uses Placeholder in its place.
        ranch->Set(RanchManager::Placeholder, refId, townRefID);
        ranch->SetState(Orvo::RanchState::Normal, ServerClock->Now());
        return ranch;
    }
};

// Buys animals. An animal goes into a ranch and not onto land, so the cell under the preview
// serves to choose the ranch: HomeAt finds the one around that cell, and FirstHome finds any other
// with room. Both rely on CanTake, so the highlights, the check of the cell and the purchase
// follow the same conditions.
class LivestockPlacing final : public PlaceableKind {
public:
    LivestockPlacing()
        : PlaceableKind({.type = IdentifierType::Livestock,
              .tab = CatalogueTab::Ranch,
              .turns = false,
              .comesInSeries = true,
              .hasDropSound = false,
              .canChangeArea = false}) {}

    void Describe(CatalogueCard& card) const override {
        auto row = Row<Blueprint::Livestock>(card.refId);
        card.name = L10N(row)->ExtName;
        card.picture = ResourceHelper::GetItemIconTextureByName(row->Name);
        // The coin price is calculated when the card is filled in, while the level is read
        // straight from the row.
        card.SetLevelPrice(row->LevLimit, {.coin = DataHelper::CalcCurrentLivestockPrice(row)});
    }
    bool IsListed(int32_t refId) const override { return IsRevealed(Row<Blueprint::Livestock>(refId)->LevLimit); }

    Ref<GridObjectController> SpawnPreview(int32_t refId, GridPos cell) const override {
        auto animal = New<LivestockData>();
        // The numbers 0 stand for an animal that isn't bought and has no ranch. As its produce is
        // due a day from now, it has none ready while the player is choosing a place.
        animal->Set(/*animalNo=*/0, refId, /*ranchNo=*/0, /*produceAt=*/ServerClock->Now() + Days(1));
        animal->GridPos = cell;
        return LivestockManager::Instance().Spawn(animal);
    }
    void DespawnPreview() const override { LivestockManager::Instance().DespawnDummy(); }
    Ref<OutdoorGridObjectController> Find(int64_t no) const override {
        // `no` is the number of an animal, but the result is a ranch: RanchManager::Find answers a
        // Livestock ID with the ranch that has the animal.
        return RanchManager::Instance().Find(InstanceID{IdentifierType::Livestock, no});
    }

    std::string LimitText(int32_t refId) const override {
        return StringUtil::GetUIString("Ranch_Alert_NeedsRoom", NameOfHome(refId));
    }
    bool StandsOnLand() const override { return false; }
    GridPos CellOfNext(int32_t refId, GridPos last) const override { // avoids other animals and full ranches
        // A series goes on in the ranch where the last animal was put. The rectangle is that
        // single cell: for the cell (12, 7) it is {12, 12, 7, 7}. When that ranch is full, the
        // first one with room takes over, and when there is none, the preview stays at `last`.
        auto home = HomeAt(refId, {last.gridX, last.gridX, last.gridY, last.gridY});
        if (!home) home = FirstHome(refId);
        // The new animal isn't in a pen yet. InvalidID matches none of those that are, so the
        // position keeps its distance from all of them.
        return home ? GridPos(home->GetEmptyGridPos(InstanceID::InvalidID)) : last;
    }
    bool Fits(int32_t refId, GridRect rect) const override { return bool(HomeAt(refId, rect)); }
    const char* ObstacleText() const override { return "Move_NotHere"; }
    std::vector<Ptr<SceneObject>> ShowWhereItFits(int32_t refId) const override {
        std::vector<Ptr<SceneObject>> overlays;
        // The same test as for a purchase decides which ranches light up. If none does, the player
        // is told which kind of ranch is needed.
        for (auto& [no, ranch] : RanchManager::Instance().Ctrls)
            if (CanTake(*ranch, refId)) overlays.push_back(Highlight(*ranch));
        if (overlays.empty()) WidgetManager::Instance().AlertWithString(AlertMessageType::Info, LimitText(refId));
        return overlays;
    }
    std::optional<GridPos> FirstPlaceThatFits(int32_t refId) const override {
        auto home = FirstHome(refId);
        // This is the position of the ranch itself, not a free cell in it.
        return home ? std::optional(home->Placement.GridPos) : std::nullopt;
    }

    Ref<NetMessageContext> SendAdd(int32_t refId, PlaceSpot spot) const override {
        // The ranch is looked up again at the moment of purchase, because it may have filled up
        // since the preview was last checked. Null means that no request has been sent.
        auto home = HomeAt(refId, spot.rect);
        if (!home) return nullptr;
        auto& voice = LivestockSpecies::Of(*Row<Blueprint::Livestock>(refId)).voice;
        // The voice is heard at once, without waiting for the response. The scene object exists
        // here, because IsInRectRanchId passes over ranches without one.
        SoundManager::Instance().PlayPosition(-1, voice, 0.7f, /*loop=*/false, home->GetSceneObject()->WorldPosition());
        // The request names the ranch but not the cell, so the position of the preview isn't sent.
        return NetworkHelper::SendLivestockBuy(refId, int(home->Data->RanchID));
    }

private:
    static std::string NameOfHome(int32_t livestockRef) {
        auto type = Row<Blueprint::Livestock>(livestockRef)->Type;
        // Several ranch rows may have the same type. The first of them provides the name.
        return L10N(FindRow<Blueprint::Ranch>([=](auto& ranch) { return ranch.Type == type; }))->ExtName;
    }

    static bool CanTake(const RanchController& ranch, int32_t livestockRef) {
        auto& data = *ranch.Data;
        // Loaded comes first because callers such as Highlight go on to use the scene object. A
        // ranch of the right type is still refused while its state isn't Normal or when it is
        // full.
        return ranch.Loaded && data.RanchRef->Type == Row<Blueprint::Livestock>(livestockRef)->Type &&
               data.RanchState == Orvo::RanchState::Normal && !data.IsFull();
    }

    // Returns the first ranch that has room for such an animal, or null if there is none.
    static Ref<RanchController> FirstHome(int32_t livestockRef) {
        return RanchManager::Instance().Find([=](auto& ranch) { return CanTake(*ranch, livestockRef); });
    }

    // Returns the ranch that would take such an animal on these cells, or null if there is none.
    static Ref<RanchController> HomeAt(int32_t livestockRef, GridRect rect) {
        auto& ranches = RanchManager::Instance();
        // IsInRectRanchId looks at type and area but not at room or state, so CanTake has to
        // follow. If the ranch found there is full, the result is null, and no other ranch is
        // tried.
        auto ranch =
            ranches.Ctrls.GetOrNull(ranches.IsInRectRanchId(rect, Row<Blueprint::Livestock>(livestockRef)->Type));
        return ranch && CanTake(*ranch, livestockRef) ? ranch : nullptr;
    }

    static Ptr<SceneObject> Highlight(const RanchController& ranch) {
        constexpr float AboveFloor = 0.03f; // otherwise the floor would hide the cells near the camera
        auto overlay =
            ResourceHelper::SpawnTemplate(E_BUNDLE_TYPE::FX, "FX_RanchRegionGrid", GameManager->Scene->FXGroup);
        // The height is added to the template's own. For a ranch at height 2, the overlay rises by
        // 2.03.
        overlay->position.y += ranch.GetSceneObject()->WorldPosition().y + AboveFloor;
        auto grid = overlay->Get<RanchRegionGrid>();
        grid->gridOccupant = GridOccupants::Ranch;
        grid->gridRect = ranch.Placement.Cells();
        return overlay;
    }
};
}
PLACEABLE_KIND(RanchPlacing)
PLACEABLE_KIND(LivestockPlacing)
