#include "ui/controls/sort_order_base.h"

#include "platform/render/mesh_renderer.h"
#include "platform/scene/description.h"
#include "platform/ui/canvas.h"
#include "support/world_test.h"

namespace {
using namespace platform;

struct SortOrders : test::WorldTest {
  Ref<Renderer> AddRenderer() { return SceneObject::Create("part", object)->Add<MeshRenderer>(); }

  const Ref<SceneObject> object = SceneObject::Create("sorted");
};

TEST_F(SortOrders, GoToTheCanvasAloneWhereThereIsOne) {
  const Ref<SceneObject> screen = SceneObject::Copy(*MakeTemplate(R"({"components": [
      {"type": "SortOrderBase", "fields": {"order": 29}}, {"type": "Canvas"}, {"type": "MeshRenderer"}]})"));
  const Ref<Canvas> canvas = screen->Get<Canvas>();
  Step();
  EXPECT_TRUE(canvas->OverridesSorting());
  EXPECT_EQ(canvas->sortingOrder, 29);
  EXPECT_EQ(screen->Get<Renderer>()->sortingOrder, 0);
}

TEST_F(SortOrders, GoToTheRenderersThatWereThereAtFirst) {
  const Ref<Renderer> gone = AddRenderer(), early = AddRenderer();
  object->Add<SortOrderBase>()->order = 5;
  const Ref<Renderer> late = AddRenderer();
  Destroy(gone);
  Step();
  EXPECT_EQ(early->sortingOrder, 5);
  EXPECT_EQ(late->sortingOrder, 0);
}

TEST_F(SortOrders, AreAppliedAtFirstAndThenOnlyOnChangeOrDemand) {
  const Ref<Renderer> renderer = AddRenderer();
  renderer->sortingOrder = 8;
  const Ref<SortOrderBase> sorter = object->Add<SortOrderBase>();
  Step();
  EXPECT_EQ(renderer->sortingOrder, 0);

  renderer->sortingOrder = 8;
  Step();
  EXPECT_EQ(renderer->sortingOrder, 8);

  sorter->order = 3;
  sorter->SetOrderInEditor();
  EXPECT_EQ(renderer->sortingOrder, 0);
  Step();
  EXPECT_EQ(renderer->sortingOrder, 3);
}
}  // namespace
