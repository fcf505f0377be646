#include "engine/core/entity/entity_property_manager.h"

#include "support/allocations.h"
#include "support/world_test.h"

namespace {
using Listener = EntityPropertyManager::VOID_VOID;

struct Bar : platform::Object {
  void Redraw() { ++redraws; }
  int redraws = 0;
};

struct PropertyListeners : test::WorldTest {
  Listener Teller(
      char letter, std::function<void()> then = [] {}) {
    return Listener::Unowned([=, this] {
      story += letter;
      then();
    });
  }
  void WatchHp(std::initializer_list<Listener> listeners) {
    for (const Listener& listener : listeners) manager.AddEventListener(1, "hp", listener);
  }
  std::string Trigger(EntityPropertyManager::EntityId entity = 1, std::string_view property = "hp") {
    manager.TriggerEvent(entity, property);
    return std::exchange(story, "");
  }

  EntityPropertyManager& manager = EntityPropertyManager::Instance();
  std::string story;
};

TEST_F(PropertyListeners, HearOnePropertyOfOneEntityUntilItIsDestroyed) {
  WatchHp({Teller('a')});
  manager.AddEventListener(1, "mp", Teller('m'));
  manager.AddEventListener(0, "hp", Teller('z'));
  manager.AddEventListener(std::nullopt, "hp", Teller('n'));
  EXPECT_EQ(Trigger(), "a");
  EXPECT_EQ(Trigger(std::nullopt), "");

  manager.OnDestroyEntity(std::nullopt);
  manager.OnDestroyEntity(1);
  EXPECT_EQ(Trigger() + Trigger(1, "mp"), "");
  EXPECT_EQ(Trigger(0), "z");
}

TEST_F(PropertyListeners, MayBeThereTwiceAndTheYoungestGoes) {
  const Listener a = Teller('a');
  WatchHp({a, Teller('b'), a});
  manager.RemoveEventListener(1, "hp", Teller('x'));
  manager.RemoveEventListener(2, "hp", a);
  EXPECT_EQ(Trigger(), "aba");
  manager.RemoveEventListener(1, "hp", a);
  EXPECT_EQ(Trigger(), "ab");
}

TEST_F(PropertyListeners, ATriggerKeepsItsListEvenIfTheEntityIsDestroyed) {
  const Listener b = Teller('b', [&] {
    manager.OnDestroyEntity(1);
    WatchHp({Teller('n')});
  });
  WatchHp({Teller('a', [&] { manager.RemoveEventListener(1, "hp", b); }), b, Teller('c')});
  EXPECT_EQ(Trigger(), "abc");
  EXPECT_EQ(Trigger(), "n");
}

TEST_F(PropertyListeners, AFailureEndsTheTriggerAndGoesToTheCaller) {
  WatchHp({Teller('a', [] { throw platform::Error("deaf"); }), Teller('b')});
  EXPECT_THAT([&] { Trigger(); }, test::Raises("deaf"));
  EXPECT_EQ(story, "a");
}

TEST_F(PropertyListeners, WhatALeaverHasCapturedMayDestroyTheEntity) {
  auto bar = std::make_unique<Bar>();
  std::shared_ptr<void> guard(nullptr, [&](void*) { manager.OnDestroyEntity(1); });
  WatchHp({Listener::Of(*bar, [guard = std::move(guard)] {})});
  bar.reset();
  WatchHp({Teller('a')});
  EXPECT_EQ(Trigger(), "");
}

TEST_F(PropertyListeners, ATriggerAllocatesNothing) {
  constexpr std::string_view Property = "a_property_with_a_long_name";
  Bar bar;
  manager.AddEventListener<&Bar::Redraw>(1, Property, &bar);
  EXPECT_EQ(test::CountAllocations([&] { manager.TriggerEvent(1, Property); }), 0u);
  manager.RemoveEventListener<&Bar::Redraw>(1, Property, &bar);
  manager.TriggerEvent(1, Property);
  EXPECT_EQ(bar.redraws, 1);
}
}  // namespace
