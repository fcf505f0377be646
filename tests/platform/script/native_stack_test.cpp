/*
 * Checks that endless recursion through native calls ends in a Lua error on threads with small and
 * large stacks. One Lua state is used by several threads in turn, never by two at once, and the
 * functions being watched must otherwise behave as usual.
 */
#include "platform/script/native_stack.h"

#include <pthread.h>

#include "platform/script/bare_state_test.h"

namespace platform {
namespace {
struct NativeStack : test::BareStateTest {
  NativeStack() { WatchNativeStack(lua); }

  // On a thread with a stack of that size.
  void RunOn(size_t stackSize) {
    pthread_attr_t small;
    pthread_attr_init(&small);
    pthread_attr_setstacksize(&small, stackSize);
    // pthread takes a plain function pointer, so the lambda captures nothing and gets the fixture
    // as its argument.
    const auto run = [](void* self) -> void* {
      static_cast<NativeStack*>(self)->ExpectScriptsToRun();
      return nullptr;
    };
    pthread_t thread;
    ASSERT_EQ(pthread_create(&thread, &small, run, this), 0);
    // Waiting here keeps the state with one thread at a time.
    pthread_join(thread, nullptr);
    pthread_attr_destroy(&small);
  }

  void ExpectScriptsToRun() {
    ExpectValues({
        {"('a'):gsub('a', function() return ('b'):gsub('b', 'c') end)", "c 1"},
        {"coroutine.wrap(function(...) return coroutine.yield(...) end)(1, 2)", "1 2"},
        {"load('return ...')(3)", "3"},
    });
    // Each round of gsub nests another native call, so the native stack is at stake and not just
    // Lua's.
    ExpectErrors(
        {{"(function() function again() ('a'):gsub('a', again) end again() end)()", "stack overflow"}});
  }
};

TEST_F(NativeStack, EveryThreadIsJudgedByItsOwn) {
  ExpectScriptsToRun();
  // 256 KiB, then 64 MiB. A limit remembered from another thread would be wrong here, or on the
  // return to the first thread below.
  for (const size_t size : {256 << 10, 64 << 20}) RunOn(size);
  ExpectScriptsToRun();
}

TEST_F(NativeStack, WatchedFunctionsRefuseAsBefore) {
  ExpectErrors({
      {"coroutine.resume(1)", "bad argument #1 to 'resume' (thread expected, got number)"},
      {"coroutine.wrap(1)", "bad argument #1 to 'wrap' (function expected, got number)"},
      {"string.gsub('a')", "bad argument #2 to 'gsub' (string expected, got no value)"},
      {"coroutine.wrap(function() error('own') end)()", "own"},
  });
}
}  // namespace
}  // namespace platform
