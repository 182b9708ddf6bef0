// Objects, the two kinds of pointers to them, and callbacks.
#include "engine/assets/files.h"
#include "game_test.h"
#include <stdexcept>

namespace {
// This interface isn't derived from Component, so a pointer to it has to notice the end of an
// object whose type it doesn't know.
struct IClickable {
    virtual ~IClickable() = default;
    virtual int Clicks() = 0;
};

struct Clickable : Component, IClickable {
    int Clicks() override { return 7; }
};

TEST_F(GameTest, APointerToADestroyedObjectIsFalseAndThrowsWhenUsed) {
    auto o = SceneObject::Create("a");
    auto c = o->Add<Clickable>();
    Ptr<IClickable> i = c;
    EXPECT_EQ(i->Clicks(), 7);
    EXPECT_EQ(ClassName(*c), "Clickable") << "even in an anonymous namespace";
    // Destroy only marks the object: c is still true right after it and turns false, like o and i,
    // in the next frame.
    Destroy(o);
    EXPECT_TRUE(c);
    Scene::RunFrame(0.1f);
    EXPECT_FALSE(c || o || i);
    try {
        c->Clicks();
        FAIL();
    } catch (const NullReference& e) {
        // The message has to name the type of the missing object, because several pointers may be
        // used in the same line.
        EXPECT_NE(std::string(e.what()).find("Clickable"), std::string::npos);
    }
}

TEST_F(GameTest, TheErrorOfANullReferenceLeadsToTheLineThatUsedIt) {
    std::string error;
    try {
        Ptr<SceneObject>()->SetActive(true);
    } catch (const NullReference& e) {
        error = e.what();
    }
    // The addresses reach from the first 0x to the first colon of the whole message, so no colon
    // may come before them.
    size_t first = error.find("0x");
    std::string addresses = error.substr(first, error.find(':') - first);
    // The link is resolved here because in the process of addr2line it would lead to addr2line
    // itself.
    std::string program = std::filesystem::read_symlink("/proc/self/exe");
    const std::string file = Application::DataFolder() + "/lines";
    // With -s, addr2line prints file names without folders, and with -i also the callers of
    // inlined functions, so the test's own line is found even if the operator was inlined.
    ASSERT_EQ(std::system(("addr2line -ise '" + program + "' " + addresses + " > '" + file + "'").c_str()), 0);
    EXPECT_PRED_FORMAT2(testing::IsSubstring, "obj_test.cpp:", ReadFile(file).value());
}

TEST_F(GameTest, AnObjectCanBeDestroyedByItsOwnFunction) {
    struct Leaving : Component {
        std::string text = "a long text that lives on the heap";
        size_t* length;

        void Update() override {
            // The component is gone for the game after this, but its memory has to last until
            // Update returns. The text has 34 characters, too many to be stored inside the string
            // itself, so a destructor that ran too early would have freed it.
            DestroyNow(object);
            *length = text.size();
        }
    };

    size_t length = 0;
    SceneObject::Create("s")->Add<Leaving>()->length = &length;
    Scene::RunFrame(0.1f);
    EXPECT_EQ(length, 34u);

    struct Thing : Obj { // the same test for an object that lives as long as its references
        std::string text = "a long text that lives on the heap";

        // The owner is passed by reference, so that clearing it drops the caller's only Ref while
        // this function is still running.
        size_t Leave(Ref<Thing>& owner) {
            owner = nullptr;
            return text.size();
        }
    };

    auto owner = New<Thing>();
    Ptr<Thing> p = owner;
    EXPECT_EQ(p->Leave(owner), 34u);
    EXPECT_FALSE(p);
}

TEST_F(GameTest, AnObjectCanReferToItselfInItsConstructor) {
    struct Early : Obj {
        int n = 0;

        // The callback takes a reference before New has returned one. Giving it back must not
        // delete the half-built object, and afterwards only the reference of e may be counted.
        Early() {
            Action<> f = [SELF] { ++n; };
            f();
        }
    };

    auto e = New<Early>();
    EXPECT_EQ(e->n, 1);
    EXPECT_EQ(e->Refs(), 1u);
}

TEST_F(GameTest, ACallbackKeepsItsOwnersMemoryUntilCyclesAreBroken) {
    struct Screen : Component {
        Action<> own;
        int n = 0;
        int* gone;

        ~Screen() override { ++*gone; }

        Action<> Later() {
            // SELF keeps the memory of the component, so the callback may still change n after the
            // object has been destroyed.
            return [SELF] { ++n; };
        }
    };

    int gone = 0;
    auto s = SceneObject::Create("a")->Add<Screen>();
    s->gone = &gone;
    auto later = s->Later();
    // This closes a cycle: the component holds the callback, and the callback holds the component.
    // Dropping the other callback therefore isn't enough to free it.
    s->own = s->Later();
    DestroyNow(s->object);
    Scene::RunFrame(0.1f);
    later();
    later = nullptr;
    Scene::RunFrame(0.1f);
    EXPECT_EQ(gone, 0) << "its own field still refers to it";
    // After this long frame the cycle has been broken: the destructor has run once, and one error
    // has been reported, which TakeErrors has to fetch.
    Scene::RunFrame(61);
    EXPECT_EQ(gone, 1);
    EXPECT_EQ(TakeErrors().size(), 1u);
}
}
