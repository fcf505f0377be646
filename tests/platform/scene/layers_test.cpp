/*
 * Checks the table of layer names, a built-in text whose line numbers are the layer numbers, and
 * the bit masks made from it.
 */
#include "platform/scene/layers.h"

#include "platform/files/folders.h"
#include "support/built_in_text.h"
#include "support/world_test.h"

namespace platform {
namespace {
using LayerNames = test::WorldTest;

void UseTable(std::string_view text) { test::UseBuiltInText("layers", text); }

TEST_F(LayerNames, TheContentHasTheDefaultLayerAndOneThatCastsIgnore) {
  EXPECT_EQ(Layers::NameOf(0), "Default");
  EXPECT_EQ(~Layers::DefaultCastMask(), Layers::Bit(Layers::NumberOf(Layers::IgnoredByCasts)));
}

TEST_F(LayerNames, ALineIsALayer) {
  UseTable(fmt::format("Default\r\n\n\nWall\n{}Last\n", std::string(27, '\n')));
  EXPECT_EQ(Layers::NumberOf("Default"), 0);
  EXPECT_EQ(Layers::NameOf(3), "Wall");
  for (const char* name : {"", "wall"}) EXPECT_EQ(Layers::NumberOf(name), -1) << name;
  for (const int layer : {-1, 1, 32}) EXPECT_EQ(Layers::NameOf(layer), "") << layer;

  EXPECT_EQ(Layers::MaskOfAll({"Default", "Nowhere", "Wall"}), 0b1001);
  EXPECT_EQ(Layers::MaskOf("Last"), INT32_MIN);
  // Unknown shares its bit with layer 31, whereas MaskOfAll leaves unknown names out.
  EXPECT_EQ(Layers::Bit(Layers::Unknown), INT32_MIN);
}

TEST_F(LayerNames, ABadTableRaises) {
  Folders::Instance().application = DataFolder();
  EXPECT_THAT([] { Layers::NameOf(0); }, test::Raises("missing"));
  UseTable("Default\nWall\nWall");
  EXPECT_THAT([] { Layers::NameOf(0); }, test::Raises("\"Wall\" twice"));
  // Nameless lines count too: 33 exceed the limit.
  UseTable(std::string(33, '\n'));
  EXPECT_THAT([] { Layers::NameOf(0); }, test::Raises("more than 32"));
}
}  // namespace
}  // namespace platform
