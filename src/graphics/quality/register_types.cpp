#include "graphics/quality/register_types.h"

#include "graphics/quality/benchmark.h"
#include "graphics/quality/projector_shadow.h"
#include "graphics/quality/simple_mesh_shadow.h"
#include "graphics/quality/water_quality.h"
#include "platform/script/binding.h"

using platform::Component, platform::Looks;

void graphics::RegisterQualityTypes(platform::TypeRegistry& types) {
  types.Add<Benchmark, Component>("Benchmark")
      .Saved("camera", &Benchmark::camera)
      .Saved("renderer", &Benchmark::renderer)
      .Saved("shader", &Benchmark::shader);
  types.Add<SimpleMeshShadow, Component>("SimpleMeshShadow").Saved("renderer", &SimpleMeshShadow::renderer);
  types.Add<Water, Component>("Water");
}

void graphics::AddQualityLooks() {
  Looks::Add("Silhouette", SilhouetteLook);
  Looks::Add("ProjectedShadow", ProjectedShadowLook);
}
