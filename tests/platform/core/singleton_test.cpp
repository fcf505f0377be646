#include "platform/core/singleton.h"

#include <latch>
#include <thread>

#include "platform/core/error.h"
#include "platform/core/pool.h"
#include "platform/core/worker.h"
#include "support/world_test.h"

namespace platform {
namespace {
std::string story;

template <char Name> struct Plain {
  ~Plain() { story += Name; }
  int value = 0;
};

struct Needy {
  Needy() { Singleton<Plain<'a'>>(); }
  ~Needy() {
    story += 'n';
    Singleton<Plain<'b'>>();
  }
};

struct SelfMade {
  SelfMade() { Singleton<SelfMade>(); }
};

struct Singletons : test::WorldTest {
  Singletons() { story.clear(); }
};
using SingletonThreads = Singletons;

TEST_F(Singletons, GoYoungestFirstAlsoThoseMadeAgainDuringTearDown) {
  Singleton<Needy>();
  Singleton<Plain<'b'>>().value = 7;
  Restart();
  EXPECT_EQ(story, "bnba");
  EXPECT_FALSE(SingletonIfMade<Plain<'b'>>());
  EXPECT_EQ(Singleton<Plain<'b'>>().value, 0);
}

TEST_F(Singletons, OneThatNeedsItselfRaises) { EXPECT_THROW(Singleton<SelfMade>(), Error); }

TEST_F(SingletonThreads, RacingThreadsGetTheSameOne) {
  constexpr int Racers = 8;
  std::latch start(Racers);
  std::array<void*, Racers> seen;
  std::vector<std::jthread> racers;
  for (void*& place : seen) {
    racers.emplace_back([&] {
      start.arrive_and_wait();
      place = &Singleton<Plain<'a'>>();
    });
  }
  racers.clear();
  EXPECT_THAT(seen, testing::Each(&Singleton<Plain<'a'>>()));
}

TEST_F(SingletonThreads, AConstructorMayWaitForAThreadThatMakesAnother) {
  struct Patient {
    Patient() {
      std::jthread([] { Singleton<Plain<'a'>>().value = 1; }).join();
    }
  };
  Singleton<Patient>();
  EXPECT_EQ(Singleton<Plain<'a'>>().value, 1);
}

TEST_F(SingletonThreads, NoneGoesBeforeWorkersAndJobsHaveEnded) {
  std::latch woken(1), workerEnded(1);
  const Worker worker(
      [&](std::stop_token) {
        woken.wait();
        story += 'w';
        workerEnded.count_down();
      },
      [&] { woken.count_down(); });
  Pool::Run([&] {
    workerEnded.wait();
    story += 'j';
  });
  Singleton<Plain<'a'>>();
  Restart();
  EXPECT_EQ(story, "wja");
}
}  // namespace
}  // namespace platform
