#pragma once
#include "core/events/event_manager.h"
#include "features/main_hud/hud_group.h"
#include "features/main_hud/hud_owner_card.h"
#include "features/main_hud/hud_view_button.h"
#include "protocol/names.h"
#include "ui/framework/widget_base.h"

class HUDBadge;
class MainHUDEventMenu;
class MainHUDLSideMenu;
class MainHUDMoney;
class MainHUDMultiTownMenu;
class MainHUDRSideMenu;
class MainHUDStats;
class MainHUDSubMenu;
class MainHUDTopMenu;
class TipIconGrid;

enum class HudMenuType { MenuBar, FieldDeco, HomeDeco };

// The HUD in front of the town: the player's level and money, and the buttons that open the other screens. It lasts
// until the player leaves the game. The UI's states slide its groups in and out. Code that changes what it shows marks
// it as dirty.
//   MainHUDWidget::SetDirtyNewIcon();
//   WidgetManager::Instance().TryWith<MainHUDWidget>([](auto hud) { ShowArrowAt(hud->GetFieldDecoTarget()); });
// Its functions are spread over several .cpp files, which the headings below name.
class MainHUDWidget final : public WidgetBase, public EventListener {
public:
    static constexpr char Id[] = "Main HUD Widget";

    // ---- the view: main_hud_widget.cpp
    // SetDirty... marks something as changed. The HUD updates it in its next frame. The HUD doesn't need to exist yet.
    static void SetDirtyView();      // everything; also closes the menu
    static void SetDirtyNewIcon();   // the badges
    static void SetDirtySubMenu();   // which buttons the menu has
    static void SetDirtyMultiTown(); // which areas the town has
    static void PreloadImages();     // loads the images in advance, because loading them delays a frame

    void UpdateView();
    void UpdateNewIconButtons();
    void UpdateCompass() { viewButton->UpdateCompass(); }
    void UpdateFameIcon();
    void SetHUDComponentsEnabled(bool enabled); // the HUD is disabled during a change of scene

    void Awake() override;
    void Update() override;
    void OnDestroy() override;
    bool OnMessage(Ref<EventBase> msg) override;

    Ptr<MainHUDStats> GetStats() const;
    Ptr<MainHUDMoney> GetMoney() const;
    Ptr<MainHUDTopMenu> GetTopMenu() const;
    Ptr<MainHUDLSideMenu> GetLSideMenu() const;
    Ptr<MainHUDRSideMenu> GetRSideMenu() const;
    Ptr<MainHUDSubMenu> GetSubMenu() const;
    Ptr<MainHUDEventMenu> GetEventMenu() const;
    Ptr<MainHUDMultiTownMenu> GetMultiTownMenu() const;
    Ptr<TipIconGrid> GetTipIconGrid() const;

    // The targets for flying rewards and for arrows. The menus have more.
    Ptr<SceneObject> GetProfileTarget() const { return OwnerCard()->object; }
    Ptr<SceneObject> GetAvatarPicTarget() const { return OwnerCard()->picture->object; }
    Ptr<SceneObject> GetResidentFavorTarget() const { return residentProfile->favor; }
    Ptr<SceneObject> GetViewButtonTarget() const { return viewButton->object; }
    Ptr<SceneObject> GetCompassTarget() const { return viewButton->needle; }
    Ptr<SceneObject> GetDecoFXTarget() const { return decoFX->object; }
    Ptr<SceneObject> GetPropStoreTarget() const { return propShop; }
    Ptr<SceneObject> GetFieldDecoTarget() const { return fieldDeco; }
    Ptr<SceneObject> GetHomeDecoTarget() const { return homeDeco; }
    Ptr<SceneObject> GetBackMyTownTarget() const { return myTown; }
    Ptr<SceneObject> GetLBTarget() const { return lb->object; }
    Ptr<SceneObject> GetMenuBarTarget() const { return menuBar; }
    Ptr<SceneObject> GetEditTarget() const;
    Ptr<SceneObject> GetMultiTownTarget(int townRefID) const;
    Ptr<SceneObject> GetMenu(HudMenuType menuType) const; // the button that opens this menu

    // ---- sliding out (Shrink) and in (Expand): main_hud_slides.cpp
    void Show() override { ExpandAll(); } // doesn't call the base function
    void Hide() override;                 // like HideAll: the widget itself stays active, unless autoDestruct is set
    void ExpandAll();
    void ShrinkAll() { ShrinkGroups(/*noTween=*/false); }
    void HideAll() { ShrinkGroups(/*noTween=*/true); }
    void ExpandBottom(); // also shows the groups on the left and right
    void ShrinkBottom(bool expandOthers);
    void ShrinkExceptBottomAll(bool expandOthers);
    void ShrinkExceptTop(bool expandOthers, bool expandChat); // "Top" is only the group in the middle of the upper edge
    void ShowShopButton() { ExpandLB(/*fxMode=*/false); }
    void ShowBackMyTownButton() { ExpandLB(/*fxMode=*/false); }
    void ShowSocialButton() { ExpandRB(); }

    // Single groups, named after their side: Left, Right, Top, Bottom.
    void ExpandLTVert() { ltVert->Expand(); }
    void ExpandLTHoriz();
    void ExpandLTHButton() { lthButton->Expand(); }
    void ExpandRT();
    void ExpandLB(bool fxMode); // fxMode: shows the group only for a decoration that flies there
    void ExpandRB();
    void ExpandT() { top->Expand(); }
    void ExpandB(); // does nothing unless a contest is running at the pond
    void ExpandL();
    void ExpandR();
    void ShrinkLTVert(bool noTween) { ltVert->Shrink(noTween); }
    void ShrinkLTHoriz(bool noTween) { ltHoriz->Shrink(noTween); }
    void ShrinkLTHButton(bool noTween); // does nothing while the player is fishing in a contest
    void ShrinkRT(bool noTween);
    void ShrinkLB(bool noTween, Action<> onComplete = nullptr);
    void ShrinkRB(bool noTween);
    void ShrinkT(bool noTween) { top->Shrink(noTween); }
    void ShrinkB(bool noTween) { bottom->Shrink(noTween); }
    void ShrinkL(bool noTween) { left->Shrink(noTween); }
    void ShrinkR(bool noTween);

    // While decorations fly to the lower left corner, it stays visible, and most of its buttons do nothing. Each
    // AttachDecoFX needs one DetachDecoFX.
    void AttachDecoFX();
    void DetachDecoFX();
    bool IsDecoFXMode() const { return decoFxAttachCount > 0; }

    // ---- the buttons: main_hud_buttons.cpp
    // Most of them do nothing outside normal play.
    void OnToggleMenu(Ptr<SceneObject> menu); // `menu`: one of the buttons that GetMenu returns
    void ToggleMenu(HudMenuType menuType);
    bool IsMenuOpen(HudMenuType menuType) const;
    void HideSocialMenu(); // closes the menu bar
    bool CloseMenu();      // closes the menu bar or the row of areas; false: neither is open
    void OnToggleMultiTownMenu();
    static void OnClickMultiTown(Ptr<SceneObject> button); // the button's name is the ID of its area's row
    void OnClickAddMultiTown();

    void OnClickPropStore();
    void OnClickPlaceMode();
    void OnClickBackToMyTown();
    void OnClickProfile();
    void OnClickLevel();
    void OnClickAddFriend();
    void OnClickDelFriend();
    void OnClickChatting();
    void OnClickEmotion();
    void OnClickSetting();
    void OnClickSurvey();
    void OnClickRanking();
    void OnClickLoginEvent();
    void OnClickMissionCenter();
    void OnClickRandomBox();
    void OnClickKeepnet();
    void OnClickPondFishing();
    void OnClickMailBox();
    void OnClickNotice();
    void OnClickFriend();
    void OnClickCostume();
    void OnClickCollection();
    void OnClickStorage();
    void OnClickAchieve();
    void OnClickRoseInfo();
    void OnClickFameInfo();
    void OnClickSkill();
    void OnClickAddHeart();
    void OnClickAddCoin();
    void OnClickAddCrystal();
    void OnClickScreenShotShare();
    void OnClickFactoryCollect();
    void OnClickFarmCollect();

    // Each of these opens a tip, unless one is already open.
    void OnClickHeart();
    void OnClickFieldPoint();
    void OnClickInteriorPoint();
    void OnClickWatering();
    void OnClicTreeFertilize();
    void OnClickSpecialty();
    void OnClickFeed();
    void OnClickLetter();
    void OnClickRose();
    void OnClickPackage();
    void OnClickDailyGift();
    void OnClickLemurGame();
    void OnClickArtifactMixer();

private:
    void SetMyTownView();
    void SetNpcTownView();
    void SetResidentTownView();
    void UpdateAvatarPic();
    void UpdateFriendButtons(); // updates the buttons that add the town's owner as a friend, or remove them
    void UpdateCornerButtons();
    void UpdateNewIconOnMenu(HudMenuType menuType, bool active, int newCount);
    Ptr<HUDBadge> BadgeOf(HudMenuType menuType) const;
    Ptr<HUDOwnerCard> OwnerCard() const;

    void ShrinkGroups(bool noTween);
    void ShrinkCorners(bool noTween); // hides the groups in the upper two corners
    void ExpandCorners();
    void CheckPointIconTransition();
    Routine FlipPointIcon(Ptr<SceneObject> icon);
    bool ShowsDecoButton() const { return fieldDeco->ActiveSelf() || homeDeco->ActiveSelf(); }
    void SetDecoNormal();

    Child<HUDGroup> ltVert{"LT/V"}, ltHoriz{"LT/H"}, lthButton{"LT/HButton"}, rt{"RT/V"}, rth{"RT/H"}, lb{"LB/H"};
    Child<HUDGroup> rb{"RBSafe/H"}, top{"T/V"}, bottom{"B/V"}, left{"L/H"}, right{"RSafe/H"};
    Child<HUDOwnerCard> profile{"LT/H/Profile"}, residentProfile{"LT/H/ResidentProfile"};
    Child<SceneObject> addFriend{"LT/H/AddFriend"}, delFriend{"LT/H/DelFriend"};
    Child<HUDViewButton> viewButton{"RT/V/ViewButton"};
    Child<SceneObject> propShop{"LB/H/PropShop"}, fieldDeco{"LB/H/FieldDeco"}, homeDeco{"LB/H/HomeDeco"};
    Child<SceneObject> myTown{"LB/H/MyTown"}, menuBar{"RBSafe/H/MenuBar"};
    Child<Element> decoFX{"LB/H/DecoFX"};

    bool hudEnabled = true;
    bool dirtyPointIcon = true; // the icon of the field or interior points hasn't flipped yet, which it does once
    bool lbActive = false;      // the lower left group is shown; false if it is only there for a flying decoration
    int decoFxAttachCount = 0;
    int decoTweenID = 0;
};
