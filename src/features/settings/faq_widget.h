#pragma once
#include "protocol/names.h"
#include "ui/framework/lists/scroll_grid.h"
#include "ui/framework/popups/popup_base_type1.h"

// Shows frequently asked questions in groups. Questions above the player's level are left out.
class FAQWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "FAQ Widget";
    int32_t faqGroupID = 0; // last three digits of the GroupID to show first; 0 or not found: the highest GroupID

    void ActivateTab(int index);

protected:
    void OnSetupView() override;
    void OnUpdateView() override;

private:
    struct FAQGroup {
        int32_t GroupID;
        std::string Name;
        std::vector<Ref<Blueprint::FAQ>> Contents;
    };
    void UpdateContentView(const FAQGroup& group);
    int InitialTab() const;

    std::vector<FAQGroup> faqGroups; // sorted by GroupID, highest first
    Child<ScrollGrid> tabs{"Child/Tabs"};
    Child<TableLayout> table{"Child/Contents/View/Table"};
    Child<ScrollBar> bar{"Child/Contents/Bar"};
    Child<SceneObject> empty{"Child/Contents/Empty"};
};

// A question with its answer, and with an image if it has one. The height fits the content.
class FAQContentSlot final : public Component {
public:
    void UpdateView(Ref<Blueprint::FAQ> question);

private:
    Child<Element> back{"Back"};
    Child<TextLabel> subTitle{"Title"}, info{"Info"};
    Child<TextureView> image{"Image"};
};
