#pragma once
#include "ui/framework/buttons/drop_down.h"
#include "ui/framework/buttons/tab_bar.h"
#include "ui/framework/items/t_item.h"
#include "ui/framework/lists/scroll_grid.h"
#include "ui/framework/popups/popup_base_type1.h"

class PortraitView;
class StateMarks;
class TItemGrid;
class TTimer;

// A row in the gallery's list of orders. It shows how to build a row from the blocks.
class GalleryOrderRow final : public Component {
public:
    struct Order {
        TItems needs, rewards;
        DateTime endsAt;
        bool isDone = false;
    };
    void Show(const Order& order);

private:
    Child<PortraitView> customer{"Customer"};
    Child<TItemGrid> needs{"Needs"}, rewards{"Rewards"};
    Child<TTimer> timer{"Timer"};
    Child<StateMarks> state{"State"};
};

// Shows most blocks with sample content: ./run --template "Block Gallery"
class BlockGallery final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "Block Gallery";
    enum Page { Items, Orders, Motion, Words };

    Page firstPage = Items;
    std::vector<GalleryOrderRow::Order> orders;

    void OnTabChanged();
    void OnFilterChanged();

protected:
    void OnSetupView() override;

private:
    void FillItems();
    void FillMotion();
    void FillWords();

    Child<TabBar> tabs{"Child/Tab"};
    Child<SceneObject> itemsPage{"Child/Items"}, ordersPage{"Child/Orders"};
    Child<SceneObject> motionPage{"Child/Motion"}, wordsPage{"Child/Words"};
    Child<DropDown> filter{"Child/Orders/Filter"};
    Child<ScrollGrid> list{"Child/Orders/List"};
};
