#include "engine/core/world/async_mgr.h"

#include "platform/core/main_thread.h"
#include "support/game_test.h"

namespace {
using platform::Action;

struct AsyncWork : test::GameTest {
  AsyncWork() { Step(0); }

  void Begin(const Action<>& work) {
    AsyncMgr::BeginInvoke(work, Action<>::Unowned([this] {
                            EXPECT_TRUE(platform::IsMainThread());
                            story += "then ";
                          }));
  }

  std::string story;
};

TEST_F(AsyncWork, RunsInsideTheCallOrOnAPoolThread) {
  for (const bool isAsync : {false, true}) {
    AsyncMgr::Instance().IsAsync = isAsync;
    story = "";
    Begin(Action<>::Unowned([&] {
      EXPECT_EQ(platform::IsMainThread(), !isAsync);
      story += "work ";
    }));
    if (isAsync) Settle();
    EXPECT_EQ(story, isAsync ? "work " : "work then ");
    Step();
    EXPECT_EQ(story, "work then ");
  }
}

TEST_F(AsyncWork, AFailureIsTheCallersOrIsLoggedBeforeTheFollowUp) {
  const auto fail = Action<>::Unowned([] { throw platform::Error("no definitions"); });
  AsyncMgr::Instance().IsAsync = false;
  EXPECT_THAT([&] { Begin(fail); }, test::Raises("no definitions"));
  EXPECT_EQ(story, "");

  AsyncMgr::Instance().IsAsync = true;
  Begin(fail);
  Settle();
  Step();
  EXPECT_THAT(TakeLog(), test::Lines("no definitions"));
  EXPECT_EQ(story, "then ");
}
}  // namespace
