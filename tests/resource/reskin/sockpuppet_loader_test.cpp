#include "resource/reskin/sockpuppet_loader.h"

#include "support/game_test.h"

namespace {
using test::Lines;

class SockpuppetLoaderTest : public test::GameTest {
 protected:
  SockpuppetLoader& loader = SockpuppetLoader::Instance();
};

TEST_F(SockpuppetLoaderTest, FindsStoredNames) {
  loader.Sockpuppet = true;
  loader.Initialize("a1.dat|models$tent.u\r\n\nno name\nb2.dat|gui$shop.u \r\n");
  loader.SetSingleSprites({{"gui$frame.png", "c3.dat"}});

  EXPECT_EQ(loader.GetSockpuppetName("Models$Tent.u"), "a1.dat");
  EXPECT_EQ(loader.GetSockpuppetName("gui$shop.u"), "b2.dat");
  EXPECT_EQ(loader.GetSockpuppetName("Sounds$Click.u"), "Sounds$Click.u");
  EXPECT_EQ(loader.GetSingleSpriteName("gui$frame.png"), "c3.dat");
  EXPECT_EQ(loader.GetSingleSpriteName("GUI$Frame.png"), "GUI$Frame.png");

  loader.Initialize("");
  EXPECT_FALSE(loader.Sockpuppet);
  EXPECT_EQ(loader.GetSockpuppetName("gui$shop.u"), "b2.dat");

  loader.Initialize("d4.dat|gui$bag.u");
  loader.SetSingleSprites({});
  EXPECT_EQ(loader.GetSockpuppetName("gui$shop.u"), "gui$shop.u");
  EXPECT_EQ(loader.GetSingleSpriteName("gui$frame.png"), "gui$frame.png");
}

TEST_F(SockpuppetLoaderTest, RefusesPaths) {
  loader.Initialize("../save|a.u\nb.dat|b.u");
  loader.SetSingleSprites({{"c.png", "/etc/c"}, {"d.png", "d.dat"}});

  EXPECT_THAT(TakeLog(), Lines("No stored name for a.u", "No stored name for c.png"));
  EXPECT_EQ(loader.GetSockpuppetName("a.u"), "a.u");
  EXPECT_EQ(loader.GetSockpuppetName("b.u"), "b.dat");
  EXPECT_EQ(loader.GetSingleSpriteName("d.png"), "d.dat");
}
}  // namespace
