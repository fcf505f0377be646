#include "platform/core/engine_log.h"

#include "support/world_test.h"

namespace platform {
// Not in the unnamed namespace: there a stack text would have no class name.
struct Deep {
  [[gnu::noinline]] static void Fail() { throw Error("too {}", "deep"); }

  static Caller Plain(int) { return CallerName(); }
  static std::vector<std::pair<int, Caller>> Wrapped() {
    return {{0, [] { return CallerName(); }()}};
  }
};
template <class T> struct Boxed {
  template <class U> static const Caller* Open(U) {
    static const Caller caller = CallerName();
    return &caller;
  }
};

namespace {
using test::Lines;
using EngineLogs = test::WorldTest;

TEST_F(EngineLogs, AnExceptionComesWithTheStackOfItsThrow) {
  std::string stack;
  const auto listener =
      EngineLog::Listener::Unowned([&](std::string_view, const StackTrace& trace, LogKind kind) {
        if (kind == LogKind::Exception) stack = trace.Text();
      });
  EngineLog::AddListener(listener);
  RunLogged("digging", Deep::Fail);
  EngineLog::RemoveListener(listener);
  EXPECT_THAT(TakeLog(), Lines("digging: too deep"));
  EXPECT_THAT(stack, testing::HasSubstr("at platform::Deep::Fail() (engine_log_test.cpp:"));
}

TEST_F(EngineLogs, AListenerMayWriteAndTheLogCanBeSwitchedOff) {
  EngineLog::AddListener(
      EngineLog::Listener::Unowned([](std::string_view text, const StackTrace&, LogKind kind) {
        if (kind == LogKind::Error) EngineLog::Warning(fmt::format("echo of {}", text));
      }));
  EngineLog::Error("one");
  EngineLog::SetEnabled(false);
  EngineLog::Error("two");
  EXPECT_THAT(TakeLog(), testing::ElementsAre("one", "echo of one"));
}

TEST(CallerNames, GiveClassAndMethod) {
  const std::pair<Caller, const char*> cases[] = {
      {Deep::Plain(0), "Deep.Plain"},
      {Deep::Wrapped()[0].second, "Deep.Wrapped"},
      {*Boxed<std::vector<int>>::Open(Deep::Fail), "Boxed.Open"},
  };
  for (const auto& [caller, name] : cases)
    EXPECT_EQ(fmt::format("{}.{}", caller.className, caller.method), name);
}
}  // namespace
}  // namespace platform
