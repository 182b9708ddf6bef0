#pragma once
#include "engine/math/vec2.h"
#include "engine/object/scene_object.h"
#include <deque>
#include <map>

class LayerPanel;
class ScrollBar;
class ScrollView;

// A recycling list whose items can have different heights, such as chat messages. Its screen owns it, provides the
// number of items, and fills them one at a time. Only long text in "Child/Text" makes an item taller than the template.
//   list->m_scItemList = view;  list->m_pfItem = row;
//   list->OnGetItemCount = [screen = Ptr(this)] { return int(screen->messages.size()); }; // SELF would make a cycle
//   list->OnUpdateItem = [screen = Ptr(this)](int i, Ptr<SceneObject> item) { screen->Fill(item, i); };   list->Init();
class CUIListView final : public Obj {
public:
    Ptr<SceneObject> m_scItemList;                 // has the scroll view and becomes the parent of the items
    Ptr<SceneObject> m_pfItem;                     // the template, which gets deactivated
    std::vector<Ptr<SceneObject>> m_goCreatedItem; // items that already exist in the screen; they are used first
    int m_AddRowORColumn = 2;                      // lines to create beyond those that fit into the view
    Vec2 m_ItemPadding;
    Ptr<ScrollBar> m_Scrollbar;
    float textHeight = 24; // an item is taller than the template only if its text is taller than this
    Action<int, Ptr<SceneObject>> OnUpdateItem;
    Fn<int()> OnGetItemCount;
    Ptr<LayerPanel> m_Panel; // Init sets m_Panel and m_ScrollView
    Ptr<ScrollView> m_ScrollView;

    // Creates enough items from the template to fill the view. Use this for items with handlers: Init can only clone
    // m_pfItem, and a clone calls its original's handlers.
    static Ref<CUIListView> Of(Ptr<SceneObject> view, Ref<Template> item, Ptr<ScrollBar> scrollBar);
    ~CUIListView() override { Clear(); }
    void Init();
    void Reset();                  // fills all items again and scrolls to the start
    void Refresh(int selectIndex); // fills one item again and moves those after it
    void Clear();
    // Call this when there is a new first item. Scrolls to it, unless the player has scrolled away from the start.
    void InsertFirst();
    void SetFocus(int index);         // scrolls the item's line to the start of the view
    void SetFocusOnCenter(int index); // scrolls the item's line to the middle of the view
    float GetContentsSize() const;
    float GetContentsSizeMinusOne() const;

private:
    struct CListViewItem {
        int m_Index;
        Ptr<SceneObject> m_SceneObject;
        float start = 0, length = 0; // the item's position along the list, and its size in that direction
        float End() const { return start + length; }
    };
    float LengthAlong(Vec2 size) const { return m_bHorizontal ? size.x : size.y; }
    float LineLength() const { return LengthAlong(m_TotalItemSize); } // the length of a line without extra heights
    int PerLine() const { return m_bHorizontal ? m_rowCount : m_columnCount; }
    float ViewLength() const;
    float ViewStart() const;
    float ContentsSize(int count) const;

    void Fill(CListViewItem& item, int index);
    void Measure(CListViewItem& item);
    void PlaceAt(CListViewItem& item, float start);
    void Update(); // called after the view has moved
    bool MoveFirstLineToEnd();
    bool MoveLastLineToStart();
    void UpdateScrollbar();
    void SpringTo(int index, float viewPart);

    std::vector<Ptr<SceneObject>> pool;   // all item objects: those in m_goCreatedItem, then the clones
    std::deque<CListViewItem> m_listItem; // in their order on the screen
    std::map<int, float> extraHeights;    // keyed by index, for the items shown so far; 0: as tall as the template
    Vec2 m_TotalItemSize;                 // the size of an item, including the padding
    int m_rowCount = 0, m_columnCount = 0;
    bool m_bHorizontal = false;
};
