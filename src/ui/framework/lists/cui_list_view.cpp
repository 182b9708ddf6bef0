/*
 * Shows a long list with a fixed number of objects, which move from one end to the other as the
 * view scrolls. Init needs the view, the template and both callbacks; it measures the template,
 * collects the objects and calls Reset. From then on, the panel calls Update when its clipping
 * area moves. `m_listItem` stays sorted by index without gaps, and lines are placed from the ends
 * of their neighbours. Extra heights become known only when items are shown, so the contents size,
 * the scrollbar and the focus count unseen items as being as tall as the template.
 */
#include "ui/framework/lists/cui_list_view.h"
#include "engine/object/template.h"
#include "engine/ui/controls.h"
#include "engine/ui/scroll_view.h"
#include <algorithm>
#include <cmath>
#include <numeric>
#include <stdexcept>

Ref<CUIListView> CUIListView::Of(Ptr<SceneObject> view, Ref<Template> item, Ptr<ScrollBar> scrollBar) {
    constexpr int mostInView = 10;
    auto list = New<CUIListView>();
    list->m_scItemList = view;
    list->m_Scrollbar = scrollBar;
    for (int i = 0; i < mostInView; ++i) {
        list->m_goCreatedItem.push_back(Instantiate(item, view));
        list->m_goCreatedItem.back()->SetActive(false);
    }
    // One more instance, which Init measures, hides and clones if the ten items aren't enough.
    list->m_pfItem = Instantiate(item, view);
    return list;
}

void CUIListView::Clear() {
    // Destroys only the clones, which follow the existing items in the pool. The size of
    // `m_goCreatedItem` marks where they begin, so it must not change between Init and Clear.
    for (size_t i = m_goCreatedItem.size(); i < pool.size(); ++i)
        if (pool[i]) Destroy(pool[i]);
    pool.clear();
    m_listItem.clear();
}

void CUIListView::Init() {
    Clear();
    if (!m_scItemList || !m_pfItem) return;
    m_ScrollView = m_scItemList->Get<ScrollView>();
    m_Panel = m_ScrollView->Panel();
    // The panel can outlive the list, so the handler checks its pointer first.
    m_Panel->onClipMove = [me = Ptr(this)](Ptr<LayerPanel>) {
        if (me) me->Update();
    };
    m_pfItem->SetActive(false);
    Vec3 size = WidgetBounds(m_pfItem, true).Size();
    m_TotalItemSize = Vec2{size.x, size.y} + m_ItemPadding;
    if (m_TotalItemSize.x <= 0 || m_TotalItemSize.y <= 0) throw std::runtime_error("the item of a list has no size");
    // A view 600 high with items of 90 gives 7 rows, and 9 with two added lines. The minimum of 1
    // keeps PerLine from being 0, since other methods divide by it.
    m_columnCount = std::max(1, int(std::lround(m_Panel->size.x / m_TotalItemSize.x)));
    m_rowCount = std::max(1, int(std::lround(m_Panel->size.y / m_TotalItemSize.y)));
    m_bHorizontal = m_ScrollView->movement == ScrollView::Movement::Horizontal;
    (m_bHorizontal ? m_columnCount : m_rowCount) += m_AddRowORColumn;
    for (size_t i = 0; i < size_t(m_rowCount * m_columnCount); ++i) {
        pool.push_back(i < m_goCreatedItem.size() ? m_goCreatedItem[i] : Clone(m_pfItem, m_scItemList));
        m_listItem.push_back({int(i), pool.back()});
    }
    Reset();
}

// ---- measures
float CUIListView::ViewLength() const { return m_bHorizontal ? m_Panel->size.x : m_Panel->size.y; }

// How far the view has moved from the start of the list. Moving down lowers y, hence the minus
// sign.
float CUIListView::ViewStart() const { return m_bHorizontal ? m_Panel->ClipShift().x : -m_Panel->ClipShift().y; }

// Rounds up to whole lines and drops the padding after the last one: 7 items at 3 per line make 3
// lines, so with lines of 100 and a padding of 10 the size is 290.
float CUIListView::ContentsSize(int count) const {
    return float((count + PerLine() - 1) / PerLine()) * LineLength() - LengthAlong(m_ItemPadding);
}

float CUIListView::GetContentsSize() const {
    auto add = [](float sum, auto& extra) { return sum + extra.second; };
    return std::accumulate(extraHeights.begin(), extraHeights.end(), ContentsSize(OnGetItemCount()), add);
}

float CUIListView::GetContentsSizeMinusOne() const { return ContentsSize(OnGetItemCount() - 1); }

// Only an active item in a vertical list with one column can be longer than a line. With a
// `textHeight` of 24, a text 60 high adds 36.
void CUIListView::Measure(CListViewItem& item) {
    item.length = LineLength();
    auto text = item.m_SceneObject->Find("Child/Text");
    if (PerLine() > 1 || m_bHorizontal || !text || !item.m_SceneObject->ActiveSelf()) return;
    float extra = std::max(0.f, std::nearbyint(WidgetBounds(text).Size().y) - textHeight);
    extraHeights[item.m_Index] = extra;
    item.length += extra;
}

// ---- items
void CUIListView::Fill(CListViewItem& item, int index) {
    item.m_Index = index;
    item.m_SceneObject->name = std::to_string(index);
    // An item past the end is hidden but keeps its index and place, so the last line is complete
    // and the indices have no gaps.
    bool exists = index < OnGetItemCount();
    if (exists) OnUpdateItem(index, item.m_SceneObject);
    item.m_SceneObject->SetActive(exists);
    // Has to come last, because the length depends on the new text and Measure skips the text of
    // inactive items.
    Measure(item);
}

void CUIListView::PlaceAt(CListViewItem& item, float start) {
    item.start = start;
    // Uses the template's length, not the item's, so extra height only extends the item downwards.
    // `aside` counts from the middle of the line: at 3 per line, items 3, 4 and 5 get -1, 0 and 1.
    float middle = start + LineLength() / 2, aside = float(item.m_Index % PerLine()) - float(PerLine() - 1) / 2;
    Vec3 corner = m_Panel->center + Vec3{-m_Panel->size.x, m_Panel->size.y, 0} * 0.5f;
    Vec3 at = m_bHorizontal ? Vec3{corner.x + middle, m_Panel->center.y - aside * m_TotalItemSize.y, 0}
                            : Vec3{m_Panel->center.x + aside * m_TotalItemSize.x, corner.y - middle, 0};
    item.m_SceneObject->position = {std::round(at.x), std::round(at.y), 0};
}

void CUIListView::Reset() {
    extraHeights.clear();
    float start = 0;
    for (int i = 0; auto& item : m_listItem) {
        Fill(item, i++);
        PlaceAt(item, start);
        // `i` is already the next index here, so `start` advances only after the last item of a
        // line.
        if (i % PerLine() == 0) start = item.End();
    }
    m_ScrollView->InvalidateContentBounds();
    m_ScrollView->SetEnabled(true);
    m_ScrollView->ResetPosition();
    m_ScrollView->SetEnabled(ViewLength() <= GetContentsSize()); // a short list can't be dragged
    UpdateScrollbar();
}

void CUIListView::InsertFirst() {
    // Read first, because Reset scrolls to the start. The length of the new item is added later,
    // to keep the same items in view.
    const float before = ViewStart();
    Reset();
    if (before < LineLength()) return; // the player could see the start
    m_ScrollView->ScrollTo({0, before + m_listItem.front().length, 0});
    m_ScrollView->RestrictWithinBounds(/*instant=*/true, /*horizontal=*/false);
}

// Items before `selectIndex` stay where they are, and an index before the first held item needs no
// work. If the refilled item grows by 36, the items in the lines after it move down by 36.
void CUIListView::Refresh(int selectIndex) {
    if (m_listItem.empty() || selectIndex < m_listItem.front().m_Index) return;
    float start = 0;
    for (auto& item : m_listItem) {
        if (item.m_Index == selectIndex)
            Fill(item, selectIndex);
        else if (item.m_Index > selectIndex) {
            Measure(item);
            PlaceAt(item, start);
        }
        start = (item.m_Index + 1) % PerLine() ? item.start : item.End();
    }
    if (ViewLength() <= GetContentsSize()) m_ScrollView->SetEnabled(true); // the item may have grown
    m_ScrollView->InvalidateContentBounds();
    UpdateScrollbar();
}

// ---- scrolling
// Lines that have left the view at one end are reused at the other.
void CUIListView::Update() {
    if (m_listItem.empty()) return;
    float middle = ViewStart() + ViewLength() / 2;
    // With 9 items of 100 in a view of 600 that starts at 1000, the middle is 1300 and the reach
    // 450, so the items should cover 850 to 1750. The loops below also stop when the list has no
    // more lines on that side.
    float reach = float(m_listItem.size()) / float(PerLine()) * LineLength() / 2; // how far items reach to each side
    while (m_listItem.back().End() < middle + reach && MoveFirstLineToEnd()) {}
    while (m_listItem.front().start > middle - reach && MoveLastLineToStart()) {}
    m_ScrollView->InvalidateContentBounds();
    UpdateScrollbar();
}

bool CUIListView::MoveFirstLineToEnd() {
    // Taken before the loop, since the whole line shares this start while the last item changes.
    float start = m_listItem.back().End();
    if (m_listItem.back().m_Index + 1 >= OnGetItemCount()) return false;
    for (int i = 0; i < PerLine(); ++i) {
        auto item = m_listItem.front();
        m_listItem.pop_front();
        Fill(item, m_listItem.back().m_Index + 1);
        PlaceAt(item, start);
        m_listItem.push_back(item);
    }
    return true;
}

// Fills the line from its last item to its first, which keeps the indices in order. Fill must run
// before PlaceAt here, because the start is found by subtracting the measured length from the end.
bool CUIListView::MoveLastLineToStart() {
    float end = m_listItem.front().start;
    if (m_listItem.front().m_Index == 0) return false;
    for (int i = 0; i < PerLine(); ++i) {
        auto item = m_listItem.back();
        m_listItem.pop_back();
        Fill(item, m_listItem.front().m_Index - 1);
        PlaceAt(item, end - item.length);
        m_listItem.push_front(item);
    }
    return true;
}

void CUIListView::UpdateScrollbar() {
    if (!m_Scrollbar) return;
    float all = GetContentsSize(), view = ViewLength(), before = ViewStart();
    // Passes the lengths before, after and inside the view: 100, 300 and 600 for contents of 1000
    // scrolled by 100.
    m_Scrollbar->Show(before, all - view - before, view);
    m_Scrollbar->SetAlpha(all > view ? 1 : 0);
}

// ---- focus
void CUIListView::SetFocus(int index) { SpringTo(index, 0); }

void CUIListView::SetFocusOnCenter(int index) { SpringTo(index, 0.5f); }

// `viewPart` is the share of the free space left before the line. With lines of 100 and a view of
// 600, item 10 in a single column starts at 1000; a part of 0.5 puts the view at 750, so both
// middles are at 1050. The clamp keeps the view within the contents.
void CUIListView::SpringTo(int index, float viewPart) {
    if (index < 0 || index >= OnGetItemCount()) return;
    float start = float(index / PerLine()) * LineLength(), view = ViewLength();
    // Stops before `index`, since the item's own extra height doesn't move its start.
    for (auto it = extraHeights.begin(); it != extraHeights.lower_bound(index); ++it) start += it->second;
    float maxStart = std::max(0.f, GetContentsSize() - view);
    float distance = std::clamp(start - (view - LineLength()) * viewPart, 0.f, maxStart) - ViewStart();
    PanelSpring::Begin(
        m_scItemList, m_scItemList->position + (m_bHorizontal ? Vec3{-distance, 0, 0} : Vec3{0, distance, 0}), 8);
}
