#include "engine/core/entity/entity_property_manager.h"

#include "net/entity/entity.h"
#include "support/allocations.h"
#include "support/world_test.h"

namespace {
using Listener = EntityPropertyManager::VOID_VOID;

struct Bar : platform::Object {
  void Redraw() { ++redraws; }
  int redraws = 0;
};

struct PropertyListeners : test::WorldTest {
  PropertyListeners() { hero.id = 1; }

  Listener Teller(
      char letter, std::function<void()> then = [] {}) {
    return Listener::Unowned([=, this] {
      story += letter;
      then();
    });
  }
  void WatchHp(std::initializer_list<Listener> listeners) {
    for (const Listener& listener : listeners) manager.AddEventListener(hero, "hp", listener);
  }
  std::string Trigger() { return Trigger(hero); }
  std::string Trigger(EntityPropertyManager::Watched entity, std::string_view property = "hp") {
    manager.TriggerEvent(entity, property);
    return std::exchange(story, "");
  }

  EntityPropertyManager& manager = EntityPropertyManager::Instance();
  Entity hero;
  Entity other;
  std::string story;
};

TEST_F(PropertyListeners, HearOnePropertyOfOneEntityUntilItIsDestroyed) {
  WatchHp({Teller('a')});
  manager.AddEventListener(hero, "mp", Teller('m'));
  manager.AddEventListener(other, "hp", Teller('z'));
  manager.AddEventListener(nullptr, "hp", Teller('n'));
  EXPECT_EQ(Trigger(), "a");
  EXPECT_EQ(Trigger(nullptr), "");

  manager.OnDestroyEntity(nullptr);
  manager.OnDestroyEntity(hero);
  EXPECT_EQ(Trigger() + Trigger(hero, "mp"), "");
  EXPECT_EQ(Trigger(other), "z");
}

TEST_F(PropertyListeners, MayBeThereTwiceAndTheYoungestGoes) {
  const Listener a = Teller('a');
  WatchHp({a, Teller('b'), a});
  manager.RemoveEventListener(hero, "hp", Teller('x'));
  manager.RemoveEventListener(other, "hp", a);
  EXPECT_EQ(Trigger(), "aba");
  manager.RemoveEventListener(hero, "hp", a);
  EXPECT_EQ(Trigger(), "ab");
}

TEST_F(PropertyListeners, ATriggerKeepsItsListEvenIfTheEntityIsDestroyed) {
  const Listener b = Teller('b', [&] {
    manager.OnDestroyEntity(hero);
    WatchHp({Teller('n')});
  });
  WatchHp({Teller('a', [&] { manager.RemoveEventListener(hero, "hp", b); }), b, Teller('c')});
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
  std::shared_ptr<void> guard(nullptr, [&](void*) { manager.OnDestroyEntity(hero); });
  WatchHp({Listener::Of(*bar, [guard = std::move(guard)] {})});
  bar.reset();
  WatchHp({Teller('a')});
  EXPECT_EQ(Trigger(), "");
}

TEST_F(PropertyListeners, ATriggerAllocatesNothing) {
  constexpr std::string_view Property = "a_property_with_a_long_name";
  Bar bar;
  manager.AddEventListener<&Bar::Redraw>(hero, Property, &bar);
  EXPECT_EQ(test::CountAllocations([&] { manager.TriggerEvent(hero, Property); }), 0u);
  manager.RemoveEventListener<&Bar::Redraw>(hero, Property, &bar);
  manager.TriggerEvent(hero, Property);
  EXPECT_EQ(bar.redraws, 1);
}
}  // namespace
