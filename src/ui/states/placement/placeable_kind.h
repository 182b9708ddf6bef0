// What the catalogue and the outdoor placing states need to know about a kind of object. They contain no code for
// individual kinds: every kind is defined in a file SUBJECT_placing.cpp, beside the code of its subject.
// docs/placing.md has a complete example.
#pragma once
#include "core/game/instance_id.h"
#include "ui/states/placement/catalogue_card.h"
#include "world/objects/outdoor_grid_object_controller.h"
#include <memory>
#include <optional>

class NetMessageContext;

// The tab Deco shows what is in storage, and ArtifactShop sells decorations.
NAMED_ENUM(CatalogueTab, Moving, Deco, FarmTree, Ranch, Factory, Building, Facility, ArtifactShop)
NAMED_ENUM(CatalogueCategory, All, Specialty, Floor, Prop, Fence, Deco, Plant, Building, NamePlate, Facility)

// Where the player has put an object, in the format that requests need.
struct PlaceSpot {
    Ref<Orvo::GrPos> pos;
    Blueprint::Direction dir = {};
    GridRect rect; // the cells that it covers
};

// A kind of object that the player places in the town, such as trees. Each kind has only one instance, which all games
// share, so it must not keep any state. `refId` is the ID of a row in the kind's table, and `no` is the server's number
// for an object. Only Describe, SpawnPreview, DespawnPreview and Find must be overridden; PlaceableThing and
// PlaceableBuilding already override the last three.
class PlaceableKind {
public:
    struct Traits {
        IdentifierType type;
        std::optional<CatalogueTab> tab = {}; // the catalogue's tab that sells such objects
        bool turns = true;
        bool comesInSeries = false; // once one is placed, the next is offered beside it
        bool hasDropSound = true;   // makes a sound when it is first dropped
        bool canChangeArea = true;  // it can be marked for moving to another area of the town
    };
    explicit PlaceableKind(Traits traits) : traits(traits) {}
    virtual ~PlaceableKind() = default;
    const Traits traits;

    static const PlaceableKind* Of(IdentifierType type); // null: such objects aren't placed outdoors
    static std::vector<const PlaceableKind*> All();      // in the order of their types

    // ---- in the catalogue
    // PropManageData has the catalogue's entries.
    virtual void Describe(CatalogueCard& card) const = 0; // sets name, picture, price and limits for card.refId
    virtual bool IsListed(int32_t /*refId*/) const { return true; } // whether the catalogue shows it to this player
    // How many are in storage. Those are listed on the Deco tab, and are free.
    virtual int32_t StoredCount(int32_t /*refId*/) const { return 0; }
    virtual CatalogueCategory Category(int32_t /*refId*/) const { return CatalogueCategory::All; } // on the Deco tab
    virtual IdentifierType PlacedAs(int32_t /*refId*/) const { return traits.type; } // the type of the placed object

    // ---- a new object in the player's hand
    // The preview has the number 0, faces South and is loaded.
    virtual Ref<GridObjectController> SpawnPreview(int32_t refId, GridPos cell) const = 0;
    virtual void DespawnPreview() const = 0; // does nothing if there is no preview
    // False: the preview is removed before the request is sent. True: it stays, and the response's job turns it into
    // the real object.
    virtual bool KeepsPreview() const { return false; }
    virtual bool CanTurn(int32_t /*refId*/) const { return traits.turns; }
    virtual bool ComesInSeries(int32_t /*refId*/) const { return traits.comesInSeries; }
    // Returns true if the player may have more such objects than the town has, so that the series continues.
    virtual bool AllowsAnother(int32_t refId) const;
    virtual std::string LimitText(int32_t refId) const; // tells the player why the town can't have another one now

    // False for objects placed inside others instead of on the land, such as animals. Their kinds also override
    // CellOfNext, which returns where the next one of a series is placed.
    virtual bool StandsOnLand() const { return true; }
    virtual GridPos CellOfNext(int32_t /*refId*/, GridPos last) const { return last; }
    virtual bool Fits(int32_t refId, GridRect rect) const; // true: the area is free, and on the player's land
    virtual const char* ObstacleText() const { return "Move_NoRoom"; } // the text shown where the object doesn't fit
    // Marks the possible places with overlays, which the caller must destroy. If there are none, shows an alert.
    virtual std::vector<Ptr<SceneObject>> ShowWhereItFits(int32_t /*refId*/) const { return {}; }
    virtual std::optional<GridPos> FirstPlaceThatFits(int32_t /*refId*/) const { return {}; } // used by tutorials

    // Buys an object or takes it from storage. The caller has checked that the player can pay and that the object fits.
    // Returns null if nothing was sent.
    virtual Ref<NetMessageContext> SendAdd(int32_t /*refId*/, PlaceSpot) const { return nullptr; }
    // For kinds whose SendAdd only takes objects from storage: buys one into storage. SendAdd is called right
    // afterwards, without waiting for the response. Returns null if nothing needs to be bought.
    virtual Ref<NetMessageContext> SendPurchase(int32_t /*refId*/) const { return nullptr; }

    // ---- an object that is already in the town
    // If the server refuses a request, the placing state puts the object back.
    // Find returns the object to pick up: the one with that number, or for an animal its ranch. Null if it isn't on
    // screen.
    virtual Ref<OutdoorGridObjectController> Find(int64_t no) const = 0;
    virtual bool CanPickUp(int64_t /*no*/) const { return true; }
    virtual void OnPickedUp(OutdoorGridObjectController& thing) const; // sends the object's workers away
    // Called when the object is back where it was. Calls its workers back.
    virtual void OnPutBack(OutdoorGridObjectController& thing) const;
    // Moves the object within this area, or from another area to this one. Returns null if nothing was sent.
    virtual Ref<NetMessageContext> SendMove(int64_t /*no*/, PlaceSpot) const { return nullptr; }
    virtual void OnEditMode(bool /*on*/) const {} // called when the mode for picking up objects begins or ends

    // Putting an object into storage, without asking the player.
    virtual bool CanStore(int64_t /*no*/) const { return false; } // true: the button for storing the object is shown
    virtual std::string WhyNotStore(int64_t /*no*/) const { return ""; } // the key of an alert; empty: it can be stored
    virtual void SendStore(int64_t /*no*/) const {}
    virtual void OnStoring(OutdoorGridObjectController&) const {} // called right after the object has left its cells
    // True: the player can store all objects with the same refId at once, and is asked first.
    virtual bool CanStoreAll() const { return false; }
    virtual void SendStoreAll(int32_t /*refId*/) const {}

    // Removing an object for good, after asking the player. With the prefix "RemoveProp_Farm", the question's texts are
    // RemoveProp_Farm_Title and RemoveProp_Farm_Msg.
    virtual std::string RemovalTextPrefix() const { return ""; } // empty: such objects can't be removed
    virtual void SendRemove(int64_t /*no*/, int32_t /*refId*/) const {}

protected:
    // Returns whether the catalogue shows an object that is unlocked at `levelLimit`. Beginners see only the objects of
    // the first few levels.
    static bool IsRevealed(int32_t levelLimit);
    static int32_t CurrentTownRefID(); // the ID of the area on screen, where previews appear
};

// A kind whose manager is a ProductionManager.
template<class Manager> class PlaceableThing : public PlaceableKind {
public:
    using PlaceableKind::PlaceableKind;
    using Model = typename Manager::Model;

    Ref<GridObjectController> SpawnPreview(int32_t refId, GridPos cell) const override {
        Ref<Model> data = NewPreviewModel(refId, CurrentTownRefID());
        data->GridPos = cell;
        if constexpr (requires { data->Direction; }) data->Direction = Blueprint::Direction::South;
        auto ctrl = Manager::Instance().Spawn(data);
        ctrl->Spawn();
        return ctrl;
    }
    void DespawnPreview() const override { Manager::Instance().Despawn(Manager::Placeholder); }
    Ref<OutdoorGridObjectController> Find(int64_t no) const override { return Manager::Instance().Ctrls.GetOrNull(no); }

protected:
    // Returns the data of an object in its finished state, with the number 0.
    virtual Ref<Model> NewPreviewModel(int32_t refId, int32_t townRefID) const = 0;
};

struct RegisteredPlaceableKind {
    explicit RegisteredPlaceableKind(std::unique_ptr<const PlaceableKind> kind);
};

#define PLACEABLE_KIND(Class) static const RegisteredPlaceableKind registered##Class(std::make_unique<Class>());
