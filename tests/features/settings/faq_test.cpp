/*
 * Opens the FAQ at a given player level and group, then reads the selected tab and the listed
 * questions from the scene. Open comes first in a test, as the two readers and the clicks use the
 * screen that it stores.
 */
#include "features/settings/faq_widget.h"
#include "screen_test.h"
#include "ui/framework/buttons/tab_button.h"

namespace {
struct FAQTest : ScreenTest {
    Ptr<SceneObject> screen;

    void Open(int level, int group) {
        // A second Open in the same test starts from a new screen, so no selection is carried over
        // from the last one.
        if (screen) DestroyNow(screen);
        me->Level = level;
        auto widget = WidgetManager::Instance().Show<FAQWidget>([=](auto faq) { faq->faqGroupID = group; });
        Run(0.6f);
        screen = widget->object;
    }
    Texts Questions() {
        Texts titles;
        for (auto& shown : screen->Find("Child/Contents/View/Table")->Children())
            titles.push_back(TextOf(shown->Find("Title")));
        return titles;
    }
    // Joins the labels of the tabs that are switched on. None gives an empty string, and two at
    // once would give a joined name that matches no expectation.
    std::string CurrentTab() {
        std::string current;
        for (auto& tab : screen->GetAllInChildren<TabButton>())
            if (tab->object->Find("On")->ActiveSelf()) current += TextOf(tab->object->Find("On/Label"));
        return current;
    }
};
}

TEST_F(FAQTest, OpensTheRequestedGroupAndShowsWhatTheLevelAllows) {
    Open(/*level=*/1, /*group=*/0);
    EXPECT_EQ(CurrentTab(), "First steps");
    EXPECT_EQ(Questions().size(), 6u);
    // An unknown group falls back to the first tab. The higher level adds two questions to the six
    // seen before.
    Open(/*level=*/8, /*group=*/77); // there is no such group
    EXPECT_EQ(CurrentTab(), "First steps");
    EXPECT_EQ(Questions().size(), 8u);
    Open(/*level=*/1, /*group=*/4036);
    EXPECT_EQ(CurrentTab(), "Willow's orders");
    EXPECT_EQ(Questions(), Texts{"Who is Willow?"});
    Open(/*level=*/4, /*group=*/19); // found by the last digits of its ID
    EXPECT_EQ(CurrentTab(), "Barn and silo");
    EXPECT_EQ(Questions().size(), 3u);

    Click(screen->Find("Child/Tabs/View/Grid/1/Off"));
    EXPECT_EQ(CurrentTab(), "Willow's orders");
    EXPECT_EQ(Questions(), Texts{"Who is Willow?"});
}

TEST_F(FAQTest, ShowsAMessageIfThereAreNoAnswersYet) {
    // At level 0 the group has nothing to show, so no tab is selected and the message takes the
    // place of the list.
    Open(/*level=*/0, /*group=*/3012);
    EXPECT_EQ(CurrentTab(), "");
    EXPECT_TRUE(screen->Find("Child/Contents/Empty")->Active());
}
