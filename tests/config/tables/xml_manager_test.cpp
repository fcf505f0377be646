#include "config/tables/xml_manager.h"

#include "support/game_test.h"

namespace {
using namespace test;

class XMLManagerTest : public GameTest {};

TEST_F(XMLManagerTest, NeedsALoader) {
  XMLManager::Instance().dataLoader = nullptr;
  EXPECT_THAT([] { XMLManager::video()[1]; }, Raises("config table video: there is no data loader"));
}
}  // namespace
