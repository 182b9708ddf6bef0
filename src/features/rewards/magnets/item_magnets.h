// The magnets that carry items: goods, fish, clothes, decorations, furniture and tickets.
#pragma once
#include "engine/ui/element.h"
#include "features/rewards/magnets/magnet.h"
#include "protocol/names.h"

class CallDweller;
class LandingPlace;

// Base of the magnets for items, which fly to where they are counted. Shows the number of items, and pauses to
// highlight a special item. A tap ends the pause.
class ItemMagnet : public Magnet {
public:
    int value = 0;             // the count
    bool rewardEffect = false; // the item is special
    void OnClickReward() { stopEffect = true; }

    void Start() override;

protected:
    Routine Appear() override;    // pops up, then highlights a special item
    Routine HighlightIfSpecial(); // does nothing unless the item is special
    Routine ShowDescription();    // shows the description during the highlight or a pause, and then pops up
    virtual bool ShowsCount() const { return value > 1; }

    Child<TextLabel> description{"Child/Desc"};

private:
    Routine Hold(float seconds);
    void MoveOffButton(); // moves aside, so that the player can read the description and tap the button below again

    Child<SpriteView> plate{"Child/Desc/Plate"}; // keeps the text readable in front of any screen
    Child<TextLabel> count{"Child/Label"};
    Child<SceneObject> flash{"Child/Sprite"}, rays{"Child/SpriteReward"}, sparkles{"Child/SpriteReward/Particle"};
    Child<SceneObject> touchable{"Child/Touch"};
    bool stopEffect = false;
};

// Goods for the barn or the silo. The gauge of that storage is shown during the flight.
class MagnetItem : public ItemMagnet {
public:
    static constexpr char Id[] = "Magnet Item";
    void SetItemTexture(Ref<gfx::Image> texture, Blueprint::StuffType type, Blueprint::StuffRare rare);
    void SetStuff(int stuffRefID, bool showsRarity); // sets the image, the type and the rarity from the table row

protected:
    bool FindTarget() override;
    bool FindTargetOnHud(HUDPlaces& hud) override;
    bool ShowsCount() const override { return true; }
    std::optional<Vec2> Destination() override;
    void ShowStorageGauge();

private:
    void AlignGaugeWithButton() const;

    Blueprint::StuffType stuffType = {};
    Ptr<SceneObject> storageButton; // the HUD's button that the goods fly to
};

// A fish caught in the pond contest. It flies to its position among the best catches. `value` is its weight in grams.
class MagnetFish final : public MagnetItem {
public:
    static constexpr char Id[] = "Magnet Fish";

protected:
    bool FindTarget() override;
    bool ShowsCount() const override { return false; }
    std::optional<Vec2> Destination() override;
    void OnLanded() override;
    void OnFinished() override; // prepares the next cast

private:
    Ptr<LandingPlace> bestCatches;
};

class MagnetEquipment final : public ItemMagnet {
public:
    static constexpr char Id[] = "Magnet Equipment";
    void SetEquipmentTexture(Ref<gfx::Image> texture, Blueprint::EquipmentGrade equipmentGrade);
    void SetEquipment(int equipmentRefID); // sets the image and the grade from the table row

protected:
    bool FindTargetOnHud(HUDPlaces& hud) override;
    Routine Appear() override;

private:
    Child<SpriteView> grade{"Child/Grade"};
};

// An artifact or a specialty.
class MagnetFieldDeco final : public ItemMagnet {
public:
    static constexpr char Id[] = "Magnet FieldDeco";
    void SetFieldDecoTexture(Ref<gfx::Image> texture) { SetItemTexture(texture); }

protected:
    bool FindTargetOnHud(HUDPlaces& hud) override;
    bool ShowsCount() const override { return value > 0; }
};

// A piece of furniture. Inside the player's own house it flies to the furnishing button, in their own town to the
// house, and elsewhere to the storage button.
class MagnetFurniture final : public ItemMagnet {
public:
    static constexpr char Id[] = "Magnet Furniture";
    void SetFurnitureInfo(int furnitureId);

protected:
    bool FindTargetOnHud(HUDPlaces& hud) override;
    Routine Appear() override { return ShowDescription(); }
    std::optional<Vec2> Destination() override;

private:
    bool isMyTownOutdoor = false;
};

// A ticket, which flies to where its type is kept or used. Designs and invitations for dwellers are special items.
class MagnetTicket final : public ItemMagnet {
public:
    static constexpr char Id[] = "Magnet Ticket";
    void SetItemTexture(Ref<gfx::Image> texture, Blueprint::TicketType type);
    void SetTicket(int ticketRefID); // sets the image and the type from the table row

protected:
    bool FindTargetOnHud(HUDPlaces& hud) override;
    Routine Appear() override { return ShowDescription(); }
    bool ShowsCount() const override { return true; }
    std::optional<Vec2> Destination() override;

private:
    // The backgrounds of the icon, for tickets that are craft designs.
    Child<SceneObject> paper{"Child/Icon/BG"}, paperOfClothes{"Child/Icon/BG_E"};
    Ptr<CallDweller> sign; // the destination of an invitation; null: the storage button
    Blueprint::TicketType ticketType = {};
};
