// The magnets that carry things: goods, fish, clothes, decorations, furniture and tickets.
#pragma once
#include "engine/ui/element.h"
#include "features/rewards/magnets/magnet.h"
#include "protocol/names.h"

class CallDweller;
class LandingPlace;

// What they share: a count, and a pause in which a special one shows itself off. A tap ends the pause.
class ItemMagnet : public Magnet {
public:
    int value = 0;             // how many
    bool rewardEffect = false; // it is special
    void OnClickReward() { stopEffect = true; }

    void Start() override;

protected:
    Routine Appear() override; // pops up; then a special one shows itself off
    Routine ShowOff();         // only a special one
    Routine Describe();        // shows itself off, or just stays for a moment, with its description; then pops up
    virtual bool ShowsCount() const { return value > 1; }

    Child<TextLabel> description{"Child/Desc"};

private:
    Routine Hold(float seconds);
    void StepAside(); // so that its description can be read, and a button below it be tapped again

    Child<SpriteView> plate{"Child/Desc/Plate"}; // it may fly over any screen
    Child<TextLabel> count{"Child/Label"};
    Child<SceneObject> flash{"Child/Sprite"}, rays{"Child/SpriteReward"}, sparkles{"Child/SpriteReward/Particle"};
    Child<SceneObject> touchable{"Child/Touch"};
    bool stopEffect = false;
};

// Goods for the barn or the silo, whose gauge comes up meanwhile.
class MagnetItem : public ItemMagnet {
public:
    static constexpr char Id[] = "Magnet Item";
    void SetItemTexture(Ref<gfx::Image> texture, Blueprint::StuffType type, Blueprint::StuffRare rare);
    void SetStuff(int stuffRefID, bool showsRarity); // the same, from its row

protected:
    bool SetUp() override;
    bool SetUpOn(HUDPlaces& hud) override;
    bool ShowsCount() const override { return true; }
    std::optional<Vec2> Destination() override;
    void ShowStorageGauge();

private:
    void KeepGaugeAboveButton() const;

    Blueprint::StuffType stuffType = {};
    Ptr<SceneObject> storageButton; // of the HUD
};

// A catch in the pond's contest, which flies to its place among the best. Its value is its size.
class MagnetFish final : public MagnetItem {
public:
    static constexpr char Id[] = "Magnet Fish";

protected:
    bool SetUp() override;
    bool ShowsCount() const override { return false; }
    std::optional<Vec2> Destination() override;
    void OnLanded() override;
    void OnGone() override; // the next cast

private:
    Ptr<LandingPlace> bestCatches;
};

class MagnetEquipment final : public ItemMagnet {
public:
    static constexpr char Id[] = "Magnet Equipment";
    void SetEquipmentTexture(Ref<gfx::Image> texture, Blueprint::EquipmentGrade equipmentGrade);
    void SetEquipment(int equipmentRefID); // the same, from its row

protected:
    bool SetUpOn(HUDPlaces& hud) override;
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
    bool SetUpOn(HUDPlaces& hud) override;
    bool ShowsCount() const override { return value > 0; }
};

// At home it flies to the button for furnishing, before the own house into the house, and elsewhere to the stores.
class MagnetFurniture final : public ItemMagnet {
public:
    static constexpr char Id[] = "Magnet Furniture";
    void SetFurnitureInfo(int furnitureId);

protected:
    bool SetUpOn(HUDPlaces& hud) override;
    Routine Appear() override { return Describe(); }
    std::optional<Vec2> Destination() override;

private:
    bool isMyTownOutdoor = false;
};

// It flies to where its kind is used. Designs and invitations for dwellers are special.
class MagnetTicket final : public ItemMagnet {
public:
    static constexpr char Id[] = "Magnet Ticket";
    void SetItemTexture(Ref<gfx::Image> texture, Blueprint::TicketType type);
    void SetTicket(int ticketRefID); // the same, from its row

protected:
    bool SetUpOn(HUDPlaces& hud) override;
    Routine Appear() override { return Describe(); }
    bool ShowsCount() const override { return true; }
    std::optional<Vec2> Destination() override;

private:
    Child<SceneObject> paper{"Child/Icon/BG"}, paperOfClothes{"Child/Icon/BG_E"}; // behind a design
    Ptr<CallDweller> sign; // to which an invitation flies; null: to the storage
    Blueprint::TicketType ticketType = {};
};
