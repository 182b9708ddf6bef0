#pragma once
#include "engine/ui/controls.h"
#include "engine/ui/element.h"
#include "engine/ui/grid_layout.h"
#include "features/shops/prop_store/theme_draw.h"
#include "ui/framework/items/t_item_view.h"
#include "ui/framework/widget_base.h"

class PropStoreThemePick;

// Shows the prizes of a draw, first one by one and then all together, with buttons for drawing again. A touch skips to
// the next step.
class PropThemePickWidget final : public WidgetBase {
public:
    static constexpr char Id[] = "Prop Theme Pick Widget";
    ThemeDraw draw;
    Action<> finishAction; // ends the animation and destroys this screen

    void SetPickSceneObject(Ptr<PropStoreThemePick> stage);
    void AnnounceItem(bool isRare);
    void RevealItem(const Blueprint::ThemeShopPickSet& prize, int count);
    void ShowAllRewards(ThemePrizes prizes);
    static Vec3 CalcPosByRewardCount(int total, int index); // returns the reward's place on an arc

    void OnTouchForSkip();                           // also called by the back key
    void OnClickPickButton(Ptr<SceneObject> button); // the button is named after the grade of the draw
    void OnClickCompleteButton();

    void Start() override;
    void Hide() override;

private:
    Routine AllRewardsEffect(ThemePrizes prizes);
    Routine LayOut(ThemePrizes prizes);
    void ShowButtons();
    void Finish();

    Ptr<PropStoreThemePick> pickObject;
    bool isAllRewardSkip = false; // the remaining prizes appear immediately
    bool isAllReward = false;     // all prizes are visible

    Child<TextureView> scene{"Child/Scene"};
    Child<SceneObject> item{"Child/Item"}, info{"Child/Info"}, all{"Child/All"}, exchange{"Child/Buttons/3"};
    Child<SceneObject> close{"Child/Close"}; // a touch anywhere closes the screen, but players look for a button
    Child<TItemView> itemView{"Child/Item"};
    Child<TextLabel> name{"Child/Info/Name"}, desc{"Child/Info/Desc"}, rate{"Child/Info/Gauge/Rate"};
    Child<SlideBar> gauge{"Child/Info/Gauge"};
    Child<GridLayout> buttons{"Child/Buttons"};
};
