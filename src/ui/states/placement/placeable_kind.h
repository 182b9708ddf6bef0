// What the catalogue and the outdoor placing states need to know of a kind of thing. They know no kind themselves: each
// says it once, in a file SUBJECT_placing.cpp of its own folder. docs/placing.md shows a whole one.
#pragma once
#include "core/game/instance_id.h"
#include "ui/states/placement/catalogue_card.h"
#include "world/objects/outdoor_grid_object_controller.h"
#include <memory>
#include <optional>

class NetMessageContext;

NAMED_ENUM(CatalogueTab, Moving, Deco, FarmTree, Ranch, Factory, Building, Facility, ArtifactShop)
NAMED_ENUM(CatalogueCategory, All, Specialty, Floor, Prop, Fence, Deco, Plant, Building, NamePlate, Facility)

// Where the player has put a thing down, as requests want it.
struct PlaceSpot {
    Ref<Orvo::GrPos> pos;
    Blueprint::Direction dir = {};
    GridRect rect; // the cells that it covers
};

// One object serves all games, so a kind keeps no state. `refId` is a row of the kind's table, `no` the server's number of
// a thing. Only Describe, SpawnPreview, DespawnPreview and Find must be given; PlaceableThing and PlaceableBuilding give
// the last three.
class PlaceableKind {
public:
    struct Traits {
        IdentifierType type;
        std::optional<CatalogueTab> tab = {}; // that sells it
        bool turns = true;
        bool comesInSeries = false; // after each one the next is offered beside it
        bool thuds = true;          // when it is first dropped
        bool travels = true;        // it may be marked for moving to another area of the town
    };
    explicit PlaceableKind(Traits traits) : traits(traits) {}
    virtual ~PlaceableKind() = default;
    const Traits traits;

    static const PlaceableKind* Of(IdentifierType type); // null: such things are not placed outdoors
    static std::vector<const PlaceableKind*> All();      // in the order of their types

    // ---- in the catalogue. Its entries are those of PropManageData.
    virtual void Describe(CatalogueCard& card) const = 0;            // name, picture, price and locks of card.refId
    virtual bool IsListed(int32_t /*refId*/) const { return true; }  // on its tab, for this player
    virtual int32_t HeldCount(int32_t /*refId*/) const { return 0; } // in storage: listed on the tab Deco, and free
    virtual CatalogueCategory Category(int32_t /*refId*/) const { return CatalogueCategory::All; } // on that tab
    virtual IdentifierType PlacedAs(int32_t /*refId*/) const { return traits.type; } // the kind that takes over

    // ---- a new one in the player's hand. The preview has the number 0, faces South and is loaded.
    virtual Ref<GridObjectController> SpawnPreview(int32_t refId, GridPos cell) const = 0;
    virtual void DespawnPreview() const = 0; // does nothing when there is none
    // False: it goes before the request is sent. True: it stays, and the answer's job makes it the real one.
    virtual bool KeepsPreview() const { return false; }
    virtual bool CanTurn(int32_t /*refId*/) const { return traits.turns; }
    virtual bool ComesInSeries(int32_t /*refId*/) const { return traits.comesInSeries; }
    virtual bool AllowsAnother(int32_t refId) const; // the series goes on: the level allows more than the town has
    // What the thing in hand costs, where that may differ from what the catalogue said.
    virtual std::optional<PlacePrice> CurrentPrice(int32_t /*refId*/) const { return {}; }

    // For what stands within other things and not on the land, as animals do. They say where the next of a series stands.
    virtual bool StandsOnLand() const { return true; }
    virtual GridPos CellOfNext(int32_t /*refId*/, GridPos last) const { return last; }
    virtual bool Fits(int32_t refId, GridRect rect) const;         // all of it is free estate
    virtual const char* Obstacle() const { return "Move_NoRoom"; } // the text that says why it doesn't
    // Marks the places with overlays, which the caller destroys; or tells the player that there is none.
    virtual std::vector<Ptr<SceneObject>> ShowWhereItFits(int32_t /*refId*/) const { return {}; }
    virtual std::optional<GridPos> FirstPlaceThatFits(int32_t /*refId*/) const { return {}; } // for a tutorial

    // Buys one or takes it from storage. The player can pay, and it fits. Null: nothing was sent.
    virtual Ref<NetMessageContext> SendAdd(int32_t /*refId*/, PlaceSpot) const { return nullptr; }
    // Buys into storage what SendAdd only takes from there; that is sent after the answer. Null: nothing need be bought.
    virtual Ref<NetMessageContext> SendPurchase(int32_t /*refId*/) const { return nullptr; }

    // ---- one that stands in the town. A thing whose request is refused comes back by itself.
    // What is picked up by it: itself, or of an animal its ranch. Null: none on screen.
    virtual Ref<OutdoorGridObjectController> Find(int64_t no) const = 0;
    virtual bool CanPickUp(int64_t /*no*/) const { return true; }
    virtual void OnPickedUp(OutdoorGridObjectController& thing) const; // sends its workers away
    virtual void OnPutBack(OutdoorGridObjectController& thing) const;  // where it stood: calls them back
    // Moves it, also into this area from another. Null: nothing was sent.
    virtual Ref<NetMessageContext> SendMove(int64_t /*no*/, PlaceSpot) const { return nullptr; }
    virtual void OnEditMode(bool /*on*/) const {} // the mode in which things are picked up

    // Into storage, without a question.
    virtual bool CanStore(int64_t /*no*/) const { return false; }        // it has the button
    virtual std::string WhyNotStore(int64_t /*no*/) const { return ""; } // the key of an alert; empty: it may go
    virtual void SendStore(int64_t /*no*/) const {}
    virtual void OnStoring(OutdoorGridObjectController&) const {} // it has just left its cells
    virtual bool CanStoreAll() const { return false; }            // of one row, after a question
    virtual void SendStoreAll(int32_t /*refId*/) const {}

    // For good, after a question. "RemoveProp_Farm" names the texts RemoveProp_Farm_Title and RemoveProp_Farm_Msg.
    virtual std::string RemovalTexts() const { return ""; } // empty: it can't be removed
    virtual void SendRemove(int64_t /*no*/, int32_t /*refId*/) const {}

protected:
    // For IsListed: a beginner is not shown what opens only after the first few levels.
    static bool IsInSight(int32_t levelLimit);
    static int32_t AreaOnScreen(); // the TownRefID of a preview
};

// A kind whose manager is a ProductionManager.
template<class Manager> class PlaceableThing : public PlaceableKind {
public:
    using PlaceableKind::PlaceableKind;
    using Model = typename Manager::Model;

    Ref<GridObjectController> SpawnPreview(int32_t refId, GridPos cell) const override {
        Ref<Model> data = NewPreviewModel(refId, AreaOnScreen());
        data->GridPos = cell;
        if constexpr (requires { data->Direction; }) data->Direction = Blueprint::Direction::South;
        auto ctrl = Manager::Instance().Spawn(data);
        ctrl->Spawn();
        return ctrl;
    }
    void DespawnPreview() const override { Manager::Instance().Despawn(Manager::Placeholder); }
    Ref<OutdoorGridObjectController> Find(int64_t no) const override { return Manager::Instance().Ctrls.GetOrNull(no); }

protected:
    virtual Ref<Model> NewPreviewModel(int32_t refId, int32_t townRefID) const = 0; // number 0, as a finished one looks
};

struct RegisteredPlaceableKind {
    explicit RegisteredPlaceableKind(std::unique_ptr<const PlaceableKind> kind);
};

#define PLACEABLE_KIND(Class) static const RegisteredPlaceableKind registered##Class(std::make_unique<Class>());
