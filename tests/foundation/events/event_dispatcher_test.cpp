/*
 * Checks a static event bus that routes a named event to the listeners added under that name. The
 * fixture makes listeners that append a letter to one shared string, so the string read after a
 * trigger shows who was called and in what order. Other listeners are members of an object that
 * counts what it hears, which covers targets and argument types. The later tests change the bus
 * while a trigger is running, or destroy targets before it, and then look at the router and the
 * pool of channels.
 */
#include "foundation/events/event_dispatcher.h"

#include "foundation/events/event_exception.h"
#include "foundation/events/event_names.h"
#include "platform/core/pool.h"
#include "support/allocations.h"
#include "support/game_test.h"

namespace {
using platform::Action, test::Lines, testing::ElementsAre;
using Bus = EventDispatcher;

constexpr const char* Mismatch = "Listener arguments differ";

// The unique_ptr deletes the copy constructor, so a bus that copied its arguments would not
// compile with this type.
struct Record {
  std::unique_ptr<int> uncopyable;
  int seen = 0;
};
// Converts to Record under the language's own rules, which makes it the test of whether the bus
// compares argument types exactly.
struct DerivedRecord : Record {};

struct Ear : platform::Object {
  void Hear(int number) { sum += number; }
  void ByView(int number, std::string_view text) { sum += number + text.size(); }
  void ByReference(const int& number, const std::string& text) { ByView(number, text); }
  // Since C++17 noexcept belongs to the function's type, so this form has to be accepted as a
  // template argument as well.
  void ByValue(int number, std::string text) noexcept { ByView(number, text); }
  // Const, so that a const Ear can be a target; the result therefore goes out through the pointer.
  void Mark(const Record&, Record* record) const { ++record->seen; }

  int sum = 0;
};

// Adds 10 where Mark adds 1, so the sum tells which of the two was called.
void MarkFreely(const Record&, Record* record) { record->seen += 10; }

struct EventBus : test::GameTest {
  // The letter is written before then runs, so whatever a nested trigger tells comes after it.
  Action<int> Teller(
      char letter, std::function<void()> then = [] {}) {
    return Action<int>::Unowned([=, this](int) {
      story += letter;
      then();
    });
  }
  void Add(std::string_view name, std::initializer_list<Action<int>> listeners) {
    for (const Action<int>& listener : listeners) Bus::AddEventListener(name, listener);
  }
  // Empties the story as it returns it, so each call yields the letters of its own trigger.
  std::string Trigger(std::string_view name) {
    Bus::TriggerEvent(name, 1);
    return std::exchange(story, "");
  }
  static bool Has(std::string_view name) { return Bus::Instance().ContainsEvent(name); }
  // The pointer owns nothing; the tests use it to see whether two names got the same channel
  // object.
  static const GameEventBase* ChannelOf(std::string_view name) { return Bus::TheRouter().at(name).get(); }

  std::string story;
};

TEST_F(EventBus, AListenerIsItsFunctionAndItsTarget) {
  Ear a, b;
  // The second &a repeats function and target of the first, so it is logged and not added.
  for (Ear* ear : {&a, &b, &a}) Bus::AddEventListener<&Ear::Hear>("e", ear);
  EXPECT_THAT(TakeLog(), ElementsAre(testing::ContainsRegex(
                             "重复添加事件监听  EventType: e EventTarget: .*Ear EventListener: .*Hear")));
  Bus::TriggerEvent("e", 1);
  // An Action made anew equals the stored one, because function and target are what is compared.
  // The two removals after it find nothing and do no harm, so a stays at 1 and b reaches 1 + 10 =
  // 11.
  Bus::RemoveEventListener("e", Action<int>::Of<&Ear::Hear>(&a));
  Bus::RemoveEventListener<&Ear::Hear>("e", &a);
  Bus::RemoveEventListener<&Ear::Hear>("unknown", &b);
  Bus::TriggerEvent("e", 10);
  EXPECT_EQ(a.sum, 1);
  EXPECT_EQ(b.sum, 11);

  // With its last listener the name itself leaves the router.
  Bus::RemoveEventListener<&Ear::Hear>("e", platform::Ref(b));
  EXPECT_THAT(Bus::TheRouter(), testing::IsEmpty());
}

TEST_F(EventBus, EveryFormOfTextReachesEveryFormOfParameter) {
  Ear ear;
  Bus::AddEventListener<&Ear::ByView>("e", &ear);
  Bus::AddEventListener<&Ear::ByValue>("e", &ear);
  Bus::AddEventListener<&Ear::ByReference>("e", &ear);
  Bus::TriggerEvent("e", 100, "a");
  // The view ends before the third b, so the length must travel with the text and not be found by
  // a terminator.
  Bus::TriggerEvent("e", 100, std::string_view("bbb", 2));
  Bus::TriggerEvent("e", 100, std::string("cccc"));
  // Each listener adds 100 + 1, 100 + 2 and 100 + 4, which makes 307, and there are three of them.
  EXPECT_EQ(ear.sum, 3 * 307);
}

TEST_F(EventBus, RecordsAreNotCopiedAndChangeThroughAPointer) {
  const Ear ear;
  Record record;
  Bus::AddEventListener<&Ear::Mark>("e", &ear);
  Bus::AddEventListener<&MarkFreely>("e");
  Bus::TriggerEvent("e", record, &record);
  Bus::RemoveEventListener<&MarkFreely>("e");
  Bus::TriggerEvent("e", record, &record);
  // The first trigger adds 1 + 10, the second only the 1 of Mark.
  EXPECT_EQ(record.seen, 12);

  DerivedRecord derived;
  // A derived record is refused by reference and by pointer alike, though C++ would convert both.
  Bus::TriggerEvent("e", derived, &record);
  Bus::TriggerEvent("e", record, &derived);
  EXPECT_THAT(TakeLog(), Lines(Mismatch, Mismatch));
}

// The first listener sets hp to 0 in the middle of the trigger. The second still hears 5, so the
// number has to be fixed when the trigger begins.
TEST_F(EventBus, AllHearTheSameNumberEvenIfThePostersChanges) {
  Ear ear;
  int hp = 5;
  Add("e", {Teller('a', [&] { hp = 0; }), Action<int>::Of<&Ear::Hear>(&ear)});
  Bus::TriggerEvent("e", hp);
  EXPECT_EQ(ear.sum, 5);
}

// The first listener fixes the channel's types to one int. Adding or removing with another type
// throws, whereas triggering with other arguments only logs. The final single "a" shows both that
// nobody was called before and that the listener is still there.
TEST_F(EventBus, OtherArgumentTypesChangeNothingAndCallNobody) {
  Add("e", {Teller('a')});
  const auto other = Action<uint32_t>::Unowned([](uint32_t) {});
  EXPECT_THROW(Bus::AddEventListener("e", other), EventException);
  EXPECT_THROW(Bus::RemoveEventListener("e", other), EventException);
  Bus::TriggerEvent("e");
  Bus::TriggerEvent("e", 1u);
  Bus::TriggerEvent("e", 1, 1);
  EXPECT_THAT(TakeLog(), Lines(Mismatch, Mismatch, Mismatch));
  EXPECT_EQ(Trigger("e"), "a");
}

TEST_F(EventBus, AFailureIsLoggedAndEndsOnlyThatTrigger) {
  std::function<void()> fail = [] { throw platform::Error("deaf"); };
  // The listener calls fail through a reference, so assigning fail later changes what the added
  // listener does.
  Add("e", {Teller('a'), Teller('b', [&] { fail(); }), Teller('c')});
  EXPECT_EQ(Trigger("e"), "ab");
  // An int is no std::exception, so it takes the path that can only report an unknown exception.
  fail = [] { throw 7; };
  EXPECT_EQ(Trigger("e"), "ab");
  fail = [] {};
  EXPECT_EQ(Trigger("e"), "abc");
  EXPECT_THAT(TakeLog(), Lines("deaf", "unknown exception"));
}

TEST_F(EventBus, ATriggerWalksTheLiveList) {
  // The exchange empties the test's own copy. Once this statement ends, the running function lives
  // only as long as the trigger keeps it.
  Action<int> leaver = Teller('a', [&] { Bus::RemoveEventListener("e", std::exchange(leaver, nullptr)); });
  const auto addMany = [&] {
    for (char letter : std::string_view("defghijk")) Add("e", {Teller(letter)});
  };
  Add("e", {leaver, Teller('b'), Teller('c', addMany)});
  // When a leaves, b moves to the first place and the walk goes on at the second, where c now
  // stands, so b is skipped this time. The eight listeners that c appends are still reached, even
  // if the list had to grow for them.
  EXPECT_EQ(Trigger("e"), "acdefghijk");
}

TEST_F(EventBus, AnEmptiedChannelServesTheNextNameOfItsTypes) {
  const auto a = Teller('a');
  Add("old", {a});
  // The pointer is read again after the name is gone, which works because an emptied channel is
  // kept for reuse instead of being destroyed.
  const GameEventBase* channel = ChannelOf("old");
  Bus::RemoveEventListener("old", a);
  EXPECT_EQ(channel->GetName(), "");
  Add("new", {Teller('b')});
  EXPECT_EQ(ChannelOf("new"), channel);
  EXPECT_EQ(channel->GetName(), "new");
  EXPECT_EQ(Trigger("old") + Trigger("new"), "b");
}

TEST_F(EventBus, AChannelIsNotPooledWhileAnyTriggerWalksIt) {
  // The outer call finds "a" and triggers again; the nested call finds "aa", removes a and fills
  // "e" anew. Had either Add been given the channel still being walked, the walks would go on to c
  // or y, and the story would be longer than "aa".
  const Action<int> a = Teller('a', [&] {
    if (story == "a") {
      Bus::TriggerEvent("e", 1);
      Add("other", {Teller('x'), Teller('y')});
    } else {
      Bus::RemoveEventListener("e", a);
      EXPECT_FALSE(Has("e"));
      Add("e", {Teller('b'), Teller('c')});
    }
  });
  Add("e", {a});
  const GameEventBase* channel = ChannelOf("e");
  EXPECT_EQ(Trigger("e"), "aa");
  EXPECT_EQ(Trigger("e"), "bc");
  // Once the outermost trigger has ended, the old channel is in the pool and is the one handed out
  // next.
  EXPECT_EQ(GameEventPool<int>::Get("next").get(), channel);
}

TEST_F(EventBus, CleanupSparesPermanentNamesAndTheRunningTrigger) {
  Bus::MarkAsPermanent("kept");
  Add("kept", {Teller('k')});
  Add("idle", {Teller('i')});
  // Cleanup runs while "e" is being triggered, yet b is still called. What b adds goes to a new
  // channel, so n is silent in this trigger and alone in the next.
  Add("e", {Teller('a', Bus::Cleanup), Teller('b', [&] { Add("e", {Teller('n')}); })});
  EXPECT_EQ(Trigger("e"), "ab");
  EXPECT_FALSE(Has("idle"));
  EXPECT_EQ(Trigger("e"), "n");
  EXPECT_EQ(Trigger("kept"), "k");
}

TEST_F(EventBus, TheDeadKeepTheirPlaceUntilTheOutermostTriggerEnds) {
  auto ear = std::make_unique<Ear>();
  const auto killAndNest = [&] {
    // The exchange destroys the Ear at the end of this condition. The nested call of the same
    // listener finds null and returns, which ends the recursion.
    if (!std::exchange(ear, nullptr)) return;
    Add("e", {Teller('c')});
    Bus::TriggerEvent("e", 1);
  };
  Add("e", {Action<int>::Of<&Ear::Hear>(ear.get()), Teller('a', killAndNest), Teller('b')});
  // The nested trigger tells a, b, c and the outer one goes on with b, c. Had the nested one taken
  // out the dead first entry, the outer walk would have stepped over b.
  EXPECT_EQ(Trigger("e"), "aabcbc");
  EXPECT_EQ(ChannelOf("e")->GetListenerCount(), 3u);
}

TEST_F(EventBus, ANameWhoseListenersAreAllGoneIsFree) {
  auto ear = std::make_unique<Ear>();
  // Each name is freed in a different way: by a matching trigger, by one with other arguments, and
  // by a new listener whose types differ from those of the dead ones.
  for (const char* name : {"triggered", "mistyped", "taken"})
    Bus::AddEventListener<&Ear::ByView>(name, ear.get());
  ear.reset();
  Bus::TriggerEvent("triggered", 1, "text");
  Bus::TriggerEvent("mistyped");
  EXPECT_FALSE(Has("triggered") || Has("mistyped"));
  Add("taken", {Teller('a')});
  EXPECT_EQ(Trigger("taken"), "a");
}

TEST_F(EventBus, WhatALeavingListenerHasCapturedMayUseTheBus) {
  const std::function<void()> waysToLeave[] = {[&] { Trigger("e"); }, Bus::Cleanup};
  for (const auto& leave : waysToLeave) {
    auto ear = std::make_unique<Ear>();
    // A shared_ptr made from null still runs its deleter when the last owner goes. Here that is
    // when the bus drops the dead listener, so the deleter enters the bus again from inside the
    // trigger or the cleanup.
    std::shared_ptr<void> guard(nullptr, [&](void*) {
      Bus::Cleanup();
      Add("e", {Teller('n')});
    });
    Add("e", {Action<int>::Of(*ear, [guard = std::move(guard)](int) {})});
    ear.reset();
    leave();
    EXPECT_EQ(Trigger("e"), "n");
  }
}

TEST_F(EventBus, ATriggerAllocatesNothing) {
  // Longer than the buffer inside a std::string, so a string built from the name or the text would
  // show up as an allocation.
  constexpr const char* Long = "a text that is too long to lie inside a string";
  Ear ear;
  Bus::AddEventListener<&Ear::ByView>(Long, &ear);
  const std::string text = Long;
  const auto trigger = [&] {
    Bus::TriggerEvent(Long, 0, Long);
    Bus::TriggerEvent(Long, 0, text);
    Bus::TriggerEvent("a name that nobody listens to", text);
  };
  EXPECT_EQ(test::CountAllocations(trigger), 0u);
  EXPECT_EQ(ear.sum, 2 * std::ssize(text));
}

using EventBusThreads = EventBus;

TEST_F(EventBusThreads, APoolThreadMayAddBesideListenersWithTargets) {
  Ear first, second;
  // The name is spelled out here and taken from ChatEvents below, so the test also pins the text
  // behind that constant.
  Bus::AddEventListener<&Ear::Hear>("ChatEvents_SDK_VOICE_VOLUME", &first);
  platform::Pool::Run([ear = platform::Ref(second)] {
    Bus::AddEventListener<&Ear::Hear>(ChatEvents::Instance().SDK_VOICE_VOLUME, ear);
  });
  Settle();
  Bus::TriggerEvent(ChatEvents::Instance().SDK_VOICE_VOLUME, 3);
  EXPECT_EQ(first.sum + second.sum, 6);
}
}  // namespace
