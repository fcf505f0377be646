/*
 * Puts a `BareDriver` into the world at construction and again after a restart.
 */
#include "support/game_test.h"

#include "engine/start/bare_driver.h"

namespace test {
GameTest::GameTest() { engine::BareDriver::Create(); }

void GameTest::OnRestarted() { engine::BareDriver::Create(); }
}  // namespace test
