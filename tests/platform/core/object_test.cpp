#include "platform/core/object.h"

#include <thread>

#include "support/world_test.h"

namespace platform {
namespace {
using Objects = test::WorldTest;

TEST_F(Objects, ARefNeverNamesTheNextObjectInItsPlaceNotEvenInTheNextWorld) {
  auto first = std::make_unique<Object>();
  const Ref<Object> reference = *first;
  const uint64_t id = reference.Id();
  first.reset();
  Restart();

  Object second;
  ASSERT_EQ(second.GetHandle().index, reference.GetHandle().index);
  EXPECT_EQ(reference, nullptr);
  EXPECT_THROW(reference->IsAlive(), NullRef);
  EXPECT_EQ(reference.Id(), id);
  EXPECT_NE(Ref(second).Id(), id);
}

TEST_F(Objects, ARetiredOneIsGoneAtOnceAndFreedByTheFrame) {
  struct Parent : Object {
    ~Parent() override { Retire(std::move(child)); }
    std::unique_ptr<Object> child = std::make_unique<Object>();
  };
  Step();
  const size_t before = Object::Count();
  auto parent = std::make_unique<Parent>();
  const Ref<Parent> reference = *parent;

  Retire(std::move(parent));
  EXPECT_FALSE(reference);
  EXPECT_EQ(Object::Count(), before + 2);
  Step();
  EXPECT_EQ(Object::Count(), before);
}

TEST(ObjectDeathTest, OtherThreadsMayNeitherMakeNorFollow) {
  GTEST_FLAG_SET(death_test_style, "threadsafe");
  EXPECT_DEATH(std::jthread([] { Object object; }), "IsMainThread");
  EXPECT_DEATH(std::jthread([] { Ref<Object>().Get(); }), "IsMainThread");
}
}  // namespace
}  // namespace platform
