#pragma once
#include "engine/math/vec2.h"
#include "engine/object/scene_object.h"
#include <deque>
#include <map>

class LayerPanel;
class ScrollBar;
class ScrollView;

// A recycling list whose items may be of different heights, such as the messages of a chat. Its screen keeps it, says how
// many items there are, and fills one at a time. What makes an item higher than its template is its child "Child/Text".
//   list->m_scItemList = view;  list->m_pfItem = row;
//   list->OnGetItemCount = [screen = Ptr(this)] { return int(screen->messages.size()); }; // no SELF: it owns the list
//   list->OnUpdateItem = [screen = Ptr(this)](int i, Ptr<SceneObject> item) { screen->Fill(item, i); };   list->Init();
class CUIListView final : public Obj {
public:
    Ptr<SceneObject> m_scItemList;                 // has the scroll view, and becomes the parent of the items
    Ptr<SceneObject> m_pfItem;                     // the template, which is switched off
    std::vector<Ptr<SceneObject>> m_goCreatedItem; // stand in the screen already, and are used first
    int m_AddRowORColumn = 2;                      // lines beyond those that the view has room for
    Vec2 m_ItemPadding;
    Ptr<ScrollBar> m_Scrollbar;
    float textHeight = 24; // of a text with which an item is as high as its template
    Action<int, Ptr<SceneObject>> OnUpdateItem;
    Fn<int()> OnGetItemCount;
    Ptr<LayerPanel> m_Panel; // these two from Init on
    Ptr<ScrollView> m_ScrollView;

    // For items with handlers: makes as many as the view shows from the template. Init could only clone m_pfItem, and a
    // clone calls the handlers of its original.
    static Ref<CUIListView> Of(Ptr<SceneObject> view, Ref<Template> item, Ptr<ScrollBar> scrollBar);
    ~CUIListView() override { Clear(); }
    void Init();
    void Reset();                  // all items have changed: back to the start
    void Refresh(int selectIndex); // one has: those after it make room
    void Clear();
    void SetFocus(int index);         // its line comes to the start of the view
    void SetFocusOnCenter(int index); // or to the middle
    float GetContentsSize() const;
    float GetContentsSizeMinusOne() const;

private:
    struct CListViewItem {
        int m_Index;
        Ptr<SceneObject> m_SceneObject;
        float start = 0, length = 0; // along the list, from its first item on
        float End() const { return start + length; }
    };
    float Along(Vec2 size) const { return m_bHorizontal ? size.x : size.y; }
    float Step() const { return Along(m_TotalItemSize); } // of an item as high as the template
    int PerLine() const { return m_bHorizontal ? m_rowCount : m_columnCount; }
    float ViewLength() const;
    float ViewStart() const;
    float ContentsSize(int count) const;

    void Fill(CListViewItem& item, int index);
    void Measure(CListViewItem& item);
    void PlaceAt(CListViewItem& item, float start);
    void Update(); // the view has moved
    bool MoveFirstLineToEnd();
    bool MoveLastLineToStart();
    void ShowScrollbar();
    void SpringTo(int index, float viewPart);

    std::vector<Ptr<SceneObject>> pool;   // all objects; those after the screen's own are ours
    std::deque<CListViewItem> m_listItem; // in the order in which they are seen
    std::map<int, float> extraHeights;    // of the items seen so far that are higher than the template
    Vec2 m_TotalItemSize;                 // with what is between them
    int m_rowCount = 0, m_columnCount = 0;
    bool m_bHorizontal = false;
};
