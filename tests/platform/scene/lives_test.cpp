/*
 * Checks which hooks a component gets as its object is activated, disabled, moved and destroyed,
 * and what can still be reached meanwhile. The fixture builds a small inactive tree; Wake
 * activates it and drops the words of that. Actions hung on a hook with Once change the tree in
 * the middle of its calls, and the story shows which calls still followed. Destroy hides things at
 * once and leaves their last calls to the next step, while DestroyNow makes those calls before it
 * returns.
 */
#include "platform/scene/teller.h"

namespace platform {
namespace {
using test::Raises, test::Teller;

struct Releaser : Teller {
  static constexpr bool kAlwaysDestroyed = true;
};

// P with the components a and b, and its child C with c. All is new and inactive.
struct Lives : test::SceneTest {
  void Wake() {
    parent->SetActive(true);
    TakeStory();
  }

  // The order of these members matters: each initializer uses members declared above it.
  Ref<Teller> a = Make("a", nullptr, false);
  Ref<SceneObject> parent = a->GetOwner();
  Ref<Teller> b = AddTo(*parent, "b");
  Ref<Teller> c = Make("c", parent);
  Ref<SceneObject> child = c->GetOwner();
};

TEST_F(Lives, CallsFollowActivation) {
  EXPECT_EQ(StepAndTake(), "");
  // The whole tree is already active when the first hook runs, though c gets its own calls last.
  a->Once("+", [&] { EXPECT_TRUE(child->IsActiveInTree()); });
  parent->SetActive(true);
  EXPECT_EQ(TakeStory(), "a+ a.on b+ b.on c+ c.on");
  EXPECT_EQ(StepAndTake(), "a.first b.first c.first a.frame b.frame c.frame a.late b.late c.late");
  parent->SetActive(false);
  EXPECT_EQ(TakeStory(), "a.off b.off c.off");
  EXPECT_TRUE(child->IsActive());
  // Leaving the inactive parent makes the child active again. c was created before, so it gets
  // "on" without a second "+".
  child->SetParent(nullptr, Keep::Local);
  child->Add<Teller>();
  EXPECT_EQ(TakeStory(), "c.on ?+ ?.on");
}

TEST_F(Lives, FlagsAreReadAgainBeforeEachCall) {
  // a disables itself before its "on" and b is destroyed before its "+", so neither call comes.
  a->Once("+", [&] {
    a->SetEnabled(false);
    Destroy(b);
  });
  // Switching off and on inside "+" leaves no trace: "on" comes once, after the hook has returned.
  c->Once("+", [&] {
    child->SetActive(false);
    child->SetActive(true);
    Tell("still-in-c+");
  });
  parent->SetActive(true);
  EXPECT_EQ(TakeStory(), "a+ c+ still-in-c+ c.on");
}

TEST_F(Lives, ADestroyedTreeIsGoneAtOnceAndBackOnlyForItsOwnLastCalls) {
  Wake();
  const Ref<Teller> other = Make("other");
  other->quiet = true;
  parent->SetParent(other->GetOwner(), Keep::Local);
  other->GetTransform().SetPosition({1, 2, 3});

  // During the last calls of the tree its references work again, including the way up to its
  // former parent, but a search of the scenes does not find it.
  a->Once("off", [&] {
    EXPECT_EQ(parent->GetInChildren<Teller>(), a);
    EXPECT_EQ(parent->FindChild("c")->Get<Teller>(), c);
    EXPECT_EQ(c->GetTransform().GetPosition(), (Vector3{1, 2, 3}));
    EXPECT_EQ(parent->GetParent()->GetName(), "other");
    EXPECT_FALSE(Scenes::Find("c"));
  });
  other->Once("-", [&] { EXPECT_FALSE(parent || c); });

  Destroy(parent);
  // The second call changes nothing; each last call still comes once.
  Destroy(parent);
  EXPECT_FALSE(parent || child || a || c || Scenes::Find("c") || other->GetOwner().GetChildCount());
  Destroy(other);
  TakeStory();
  EXPECT_EQ(StepAndTake(), "a.off b.off c.off a- b- c-");
  EXPECT_FALSE(parent || child || a || c);
}

TEST_F(Lives, LastCallsComeInTheOrderOfTheDestroyCalls) {
  Wake();
  const Ref<Teller> first = Make("first"), third = Make("third");
  b->SetEnabled(false);
  // third is destroyed while a Step is carrying out last calls. It is served in the same Step,
  // after all that waited before it.
  a->Once("-", [&] { Destroy(third->GetOwner()); });
  Destroy(first);
  Destroy(parent);
  third->quiet = true;
  third->Once("-", [] { Tell("third-"); });
  TakeStory();
  EXPECT_EQ(StepAndTake(), "first.off first- a.off c.off a- b- c- third-");
}

TEST_F(Lives, AComponentDestroyedBeforeItsObjectCanStillUseIt) {
  Wake();
  // The parent is already destroyed when this runs, yet b can still reach it and its child,
  // because b was destroyed first.
  b->Once("-", [&] { Tell(b->GetOwner().FindChild("c")->GetName() + "-of-" + parent->GetName()); });
  Destroy(b);
  Destroy(parent);
  EXPECT_EQ(StepAndTake(), "b.off b- c-of-a a.off c.off a- c-");
}

TEST_F(Lives, AComponentWhoseLastCallsDestroyItsObjectCanStillUseIt) {
  Wake();
  b->Once("off", [&] { Destroy(parent); });
  b->Once("-", [&] { Tell("on-" + parent->GetName()); });
  // c waits for a Step, but its object ends right away, so c gets its last calls together with it.
  Destroy(c);
  DestroyNow(child);
  EXPECT_EQ(TakeStory(), "c.off c-") << "it does not wait beyond the end of its object";
  Destroy(b);
  EXPECT_THAT(StepAndTake(), testing::EndsWith("b.off b- on-a a.off a-"));
}

TEST_F(Lives, DestroyNowCallsInsideAlsoFromTheObjectsOwnHook) {
  a->Once("on", [&] {
    // The plain reference is taken first because a is empty after DestroyNow. The component itself
    // must last until its running hook returns. b and c had no hook yet and get none.
    Teller& self = *a;
    DestroyNow(parent);
    Tell(self.name + "-is-still-there");
  });
  parent->SetActive(true);
  EXPECT_EQ(TakeStory(), "a+ a.on a.off a- a-is-still-there");
  EXPECT_EQ(StepAndTake(), "");
}

TEST_F(Lives, WhatWasNeverActiveGetsNoCallUnlessItsClassAsksForTheLast) {
  // Releaser asks for the last call even if it was never active, but a component in a template
  // does not get it either way.
  AddTo<Releaser>(*child, "releaser");
  const Ref<SceneObject> model = SceneObject::CreateTemplate("model");
  AddTo<Releaser>(*model, "template");
  Destroy(parent);
  DestroyNow(model);
  EXPECT_EQ(StepAndTake(), "releaser-");
}

TEST_F(Lives, ImpossibleChangesRaiseAndChangeNothing) {
  Wake();
  const Ref<SceneObject> outside = SceneObject::Create("outside"),
                         model = SceneObject::CreateTemplate("model");
  EXPECT_THAT([&] { parent->SetParent(child, Keep::Local); }, Raises("below itself"));
  EXPECT_THAT([&] { model->SetParent(parent, Keep::Local); }, Raises("between template and scene"));
  EXPECT_THAT([&] { model->SetParent(nullptr, Keep::Local); }, Raises("between template and scene"));
  EXPECT_THAT([&] { child->SetParent(model, Keep::Local); }, Raises("between template and scene"));
  EXPECT_THAT([&] { Destroy(child->GetTransform()); }, Raises("only with its object"));
  EXPECT_THAT([&] { child->SetLayer(32); }, Raises("layer 32"));
  EXPECT_THAT([&] { child->Add("Transform"); }, Raises("cannot be added"));
  EXPECT_THAT([&] { child->Add("Vector3"); }, Raises("Vector3 is no Component"));

  // An object in its last calls takes in nothing new. Moving it out raises no error but has no
  // effect, as the size of 1 for outside shows at the end.
  c->Once("-", [&] {
    EXPECT_THAT([&] { child->Add<Teller>(); }, Raises("being destroyed"));
    EXPECT_THAT([&] { SceneObject::Create("new", child); }, Raises("being destroyed"));
    EXPECT_THAT([&] { SceneObject::Copy(*outside, child); }, Raises("being destroyed"));
    EXPECT_THAT([&] { outside->SetParent(child, Keep::Local); }, Raises("being destroyed"));
    child->SetParent(outside, Keep::Local);
    Tell("checked");
  });
  DestroyNow(parent);
  // The word comes last in the hook, so it proves that the checks inside were reached.
  EXPECT_THAT(TakeStory(), testing::EndsWith("checked"));
  EXPECT_EQ(outside->GetTreeSize(), 1);
}
}  // namespace
}  // namespace platform
