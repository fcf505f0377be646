/*
 * Checks where the static calls of ACTLogger end up: in the engine log without a driver, nowhere
 * with a fresh driver outside the editor, and in the log with the caller's name once the driver
 * has an ACTRunTimeLogger. LogAll writes one message of each kind; TakeInfo returns the first and
 * TakeLog the other two.
 */
#include "act/system/act_logger.h"

#include "act/system/act_system_driver.h"
#include "platform/core/device.h"
#include "support/game_test.h"

namespace act {
namespace {
using namespace platform;
using test::Lines;
using testing::Contains, testing::HasSubstr, testing::IsEmpty, testing::Not;

class ActLogs : public test::GameTest {
 protected:
  static void LogAll() {
    // The placeholder has no argument and must come through as it stands.
    ACTLogger::Info("plain {0}");
    ACTLogger::Warning("odd");
    ACTLogger::Error("wrong");
  }
  static ACTSystemDriver& MakeDriver() { return *SceneObject::Create("system")->Add<ACTSystemDriver>(); }
};

TEST_F(ActLogs, GoToTheEngineLogUntilThereIsADriver) {
  LogAll();
  EXPECT_THAT(TakeInfo(), Contains("plain {0}"));
  EXPECT_THAT(TakeLog(), testing::ElementsAre("odd", "wrong"));
}

TEST_F(ActLogs, OfPreviewsAreForTheEditor) {
  MakeDriver();
  LogAll();
  EXPECT_THAT(TakeInfo(), Not(Contains(HasSubstr("plain"))));
  EXPECT_THAT(TakeLog(), IsEmpty());

  // The changed platform is followed by a restart, and the restarted game needs a driver of its
  // own.
  client.options.platform = static_cast<int32_t>(RuntimePlatform::MacEditor);
  Restart();
  MakeDriver();
  LogAll();
  EXPECT_THAT(TakeInfo(), Contains("plain {0}"));
  EXPECT_THAT(TakeLog(), testing::ElementsAre("odd", "wrong"));
}

TEST_F(ActLogs, OfTheGameTellWhoWritesThem) {
  MakeDriver().Logger = std::make_unique<ACTRunTimeLogger>();
  LogAll();
  // The name is that of the function that calls the logger, so it is LogAll and not the test.
  EXPECT_THAT(TakeInfo(), Contains(HasSubstr("LogAll(): plain {0}")));
  EXPECT_THAT(TakeLog(), Lines("LogAll(): odd", "wrong"));
}
}  // namespace
}  // namespace act
