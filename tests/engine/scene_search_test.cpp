// Finding objects and components, the order of siblings, layers, and time.
#include "engine/object/component_type.h"
#include "engine/object/layers.h"
#include "game_test.h"

namespace {
// Isn't a Component, so that a search for it has to reach an interface beside Box's component
// base.
struct Shape {
    virtual ~Shape() = default;
};

struct Box : Component, Shape {
    int steps = 0, pings = 0;

    void FixedUpdate() override { ++steps; }

    void Ping() { ++pings; }
};

struct SmallBox : Box {};
COMPONENT(Box, Component, (), (Ping))

class SceneSearchTest : public GameTest {
protected:
    // The tree is root with the children a_root and b, and b_root below a_root. The declaration
    // order matters: a and b need root, and deep needs a.
    Ptr<SceneObject> root = SceneObject::Create("root"), a = SceneObject::Create("a_root", root),
                     b = SceneObject::Create("b", root), deep = SceneObject::Create("b_root", a);
};

Texts NamesOf(const std::vector<Ref<SceneObject>>& all) {
    Texts names;
    for (auto& o : all) names.push_back(o->name);
    return names;
}
}

TEST_F(SceneSearchTest, ObjectsAreFoundByNameTagAndAnyCondition) {
    EXPECT_EQ(root->First([](auto& o) { return o.name.ends_with("_root"); }), a);
    EXPECT_EQ(root->First([](auto& o) { return o.name == "b_root"; }), deep);
    EXPECT_EQ(deep->Path(), "root/a_root/b_root");
    // The result lists deep before b: the search goes down through a_root before it turns to
    // root's next child.
    b->tag = deep->tag = "Warp";
    EXPECT_EQ(Scene::ObjectsWithTag("Warp"), (std::vector{deep, b}));
    // Only a is switched off, but deep below it drops out of the searches as well.
    a->SetActive(false);
    EXPECT_EQ(Scene::ObjectsWithTag("Warp"), std::vector{b});
    EXPECT_EQ(Scene::Find("b_root"), nullptr);
    EXPECT_EQ(Scene::Find("b"), b);
    root->ForEach([&](auto& o) { // the tree may change during the loop
        if (&o == a.get()) DestroyNow(b);
    });
    EXPECT_EQ(root->Children().size(), 1u);
}

TEST_F(SceneSearchTest, ComponentsAreFoundByBaseAndInterface) {
    auto small = deep->Add<SmallBox>();
    auto second = deep->Add<Box>();
    EXPECT_EQ(root->GetInChildren<Shape>().get(), small.get());
    EXPECT_EQ(deep->GetAll<Box>(), (std::vector<Ptr<Box>>{small, second}));
    EXPECT_EQ(SceneObject::Create("leaf", deep)->GetInParents<Box>(), Ptr<Box>(small));
    // Deactivating a makes deep inactive too. Without an argument the searches still find its
    // boxes, while true limits them to active objects.
    a->SetActive(false);
    EXPECT_EQ(root->GetAllInChildren<Shape>().size(), 2u);
    EXPECT_EQ(root->GetAllInChildren<Shape>(true).size(), 0u);
    EXPECT_EQ(root->GetInChildren<Box>(true), nullptr);
    EXPECT_EQ(deep->GetInParents<Box>(true), nullptr);
}

TEST_F(SceneSearchTest, SiblingsKeepTheOrderTheyAreGiven) {
    for (auto name : {"2", "10", "1"}) SceneObject::Create(name, root);
    // An index past the end means the last place: of five children, b gets 4.
    b->SetSiblingIndex(99);
    root->Find("1")->SetSiblingIndex(0);
    EXPECT_EQ(NamesOf(root->Children()), (Texts{"1", "a_root", "2", "10", "b"}));
    EXPECT_EQ(b->SiblingIndex(), 4u);
    // The index counts the list without the moved object: 1, 2, 10, b with a_root put at 3 gives
    // 1, 2, 10, a_root, b.
    a->SetSiblingIndex(3);
    EXPECT_EQ(NamesOf(root->Children()), (Texts{"1", "2", "10", "a_root", "b"}));
    root->SortChildren([](auto& x, auto& y) { return x.name > y.name; });
    EXPECT_EQ(NamesOf(root->Children()), (Texts{"b", "a_root", "2", "10", "1"}));
}

TEST_F(SceneSearchTest, LayersHaveNames) {
    EXPECT_EQ(Layers::Name(Layers::Number("Water")), "Water");
    EXPECT_EQ(Layers::Mask({"Ground", "Water"}),
        Layers::Mask(Layers::Number("Ground")) | Layers::Mask(Layers::Number("Water")));
    EXPECT_EQ(Layers::Number("no such layer"), -1);
    // The number -1 of an unknown name still gives a mask, with bit 31 alone, and not an empty
    // one.
    EXPECT_EQ(Layers::Mask({"no such layer"}), 1u << 31);
}

TEST_F(SceneSearchTest, FixedStepsAndDelaysFollowTheTimeOfTheFrames) {
    auto box = b->Add<Box>();
    Texts seen;
    // The later timer is added first, and both fall due in the long frame, so the order in seen
    // comes from the delays.
    box->After(1, [&] { seen.push_back("second"); });
    box->After(0.5f, [&] { seen.push_back("first"); });
    a->Add<Box>()->After(0.1f, [&] { seen.push_back("dead"); });
    DestroyNow(a);
    RunFrames(1, 0.05f);
    // With a fixed step of 0.02, for example, 0.05 seconds give 2 steps and leave 0.01; the next
    // 0.05 make it 0.06, so 3 more.
    EXPECT_EQ(box->steps, 2);
    RunFrames(1, 0.05f);
    EXPECT_EQ(box->steps, 5);
    RunFrames(1, 100); // a long pause isn't simulated completely
    EXPECT_LE(box->steps, 5 + 17);
    EXPECT_EQ(seen, (Texts{"first", "second"}));
    Destroy(b, 1);
    RunFrames(1, 0.5f);
    EXPECT_TRUE(b);
    RunFrames(1, 0.5f);
    EXPECT_FALSE(b);
}

TEST_F(SceneSearchTest, AMissingReceiverIsReportedOnlyIfItIsRequired) {
    auto box = b->Add<Box>();
    EXPECT_TRUE(b->Send("Ping"));
    EXPECT_FALSE(b->Send("Pong"));
    b->SendRequired("Ping");
    EXPECT_EQ(box->pings, 2);
    b->SendRequired("Pong");
    EXPECT_EQ(TakeErrors(), Texts{"root/b has no receiver for Pong"});
}
