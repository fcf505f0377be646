/*
 * Runs a client for the length of a test and checks what is left of it. A listener sorts the
 * engine's log lines into plain ones and problems, under a mutex, and the Take functions hand them
 * out and empty the store. The destructor fails the test over problems not taken and over objects
 * still alive.
 */
#include "support/world_test.h"

#include "foundation/log/logger_helper.h"
#include "platform/core/engine_log.h"
#include "platform/core/mailbox.h"
#include "platform/files/folders.h"
#include "platform/scene/frame.h"

namespace test {
using namespace platform;

WorldTest::WorldTest() {
  client.options.dataFolder = dataFolder.Path();
  client.options.firstScene = "";
  client.options.fast = true;
  client.options.seed = 1;
  Start();
}

WorldTest::~WorldTest() {
  Frame::ShutDown();  // the destructors of a derived fixture may have used singletons again
  // Checked after the shutdown, so problems logged while the world ends count as well.
  EXPECT_THAT(TakeLog(), testing::IsEmpty());
  EXPECT_EQ(Object::Count(), 0u);
}

void WorldTest::Restart(const std::function<void()>& whileDown) {
  client.ShutDown();
  // No client runs at this point, so files and options can change before the next start.
  if (whileDown) whileDown();
  Start();
  OnRestarted();
}

std::vector<std::string> WorldTest::TakeLog() {
  // Brings in the lines that the loggers still hold. It comes before the lock, because the
  // listener takes the same mutex.
  LoggerHelper::WriteWaiting();
  const std::lock_guard lock(mutex);
  return std::exchange(problems, {});
}

std::vector<std::string> WorldTest::TakeInfo() {
  LoggerHelper::WriteWaiting();
  const std::lock_guard lock(mutex);
  return std::exchange(infos, {});
}

void WorldTest::Step(double realSeconds, int frames) {
  for (int frame = 0; frame < frames; ++frame) Frame::Step(realSeconds);
}

void WorldTest::Settle() { Mailbox::Instance().Settle(); }

void WorldTest::Start() {
  const auto hear = [this](std::string_view text, const StackTrace&, LogKind kind) {
    const std::lock_guard lock(mutex);
    (kind == LogKind::Info ? infos : problems).emplace_back(text);
  };
  client.Start([&] {
    EngineLog::AddListener(EngineLog::Listener::Unowned(hear));
    Folders::Instance().working = dataFolder.Path();
  });
}
}  // namespace test
