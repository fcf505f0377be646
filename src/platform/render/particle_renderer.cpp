#include "platform/render/particle_renderer.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <numbers>

#include "platform/core/clock.h"
#include "platform/core/random.h"
#include "platform/render/skinned_mesh_renderer.h"
#include "platform/scene/scene_object.h"

namespace platform {
namespace {
constexpr int64_t MostShown = 1'000;  // at a time

// Whole ones. A field may ask for more than can be counted, and NaN gives 0.
int64_t ToCount(double number) {
  constexpr double Endless = 1e15;
  return number > 0 ? static_cast<int64_t>(std::min(number, Endless)) : 0;
}

constexpr float BallRadius = 0.5f;

// A ball of twenty triangles. Its corners are those of three crossed rectangles.
Geometry MakeBall() {
  constexpr float Long = std::numbers::phi_v<float>;
  Geometry ball;
  for (const float y : {Long, -Long}) {
    for (const float x : {-1, 1}) {
      for (const Vector3 corner : {Vector3{x, y, 0}, Vector3{0, x, y}, Vector3{y, 0, x}})
        ball.vertices.push_back({Unit(corner) * BallRadius, Unit(corner), {}});
    }
  }
  ball.triangles = {{0, 11, 4}, {0, 4, 3},  {0, 3, 10}, {0, 10, 8}, {0, 8, 11}, {3, 4, 5}, {4, 11, 1},
                    {11, 8, 6}, {8, 10, 7}, {10, 3, 2}, {9, 5, 1},  {9, 1, 6},  {9, 6, 7}, {9, 7, 2},
                    {9, 2, 5},  {1, 5, 4},  {6, 1, 11}, {7, 6, 8},  {2, 7, 10}, {5, 2, 3}};
  return ball;
}

const Geometry& Ball() {
  static const Geometry ball = MakeBall();
  return ball;
}

Vector3 AnyDirection(Random& chance) {
  const float height = chance.Float(-1, 1), angle = chance.Float(0, 2 * std::numbers::pi_v<float>);
  const float width = std::sqrt(1 - height * height);
  return {width * std::cos(angle), height, width * std::sin(angle)};
}

Vector3 Absolute(Vector3 vector) { return {std::abs(vector.x), std::abs(vector.y), std::abs(vector.z)}; }

void Add(const Geometry& solid, const Matrix& placement, Color color, Geometry& all) {
  const auto first = static_cast<uint32_t>(all.vertices.size());
  for (Vertex vertex : solid.vertices) {
    vertex.position = placement.TransformPoint(vertex.position);
    vertex.normal = placement.TransformDirection(vertex.normal);
    vertex.color = Scale(vertex.color, color);
    all.vertices.push_back(vertex);
  }
  for (const auto& [a, b, c] : solid.triangles) all.triangles.push_back({first + a, first + b, first + c});
}

// However it is turned.
float ReachOf(const Mesh& mesh) { return Length(Absolute(mesh.bounds.center) + mesh.bounds.extents); }
}  // namespace

class ParticleRenderer::Skin {
 public:
  explicit Skin(const SkinnedMeshRenderer& source) : figure(source.GetFigure()) {
    // Unbent, so that no motion moves a particle to another triangle.
    const Geometry& atRest = *source.mesh->geometry;
    const auto place = [&](uint32_t vertex) { return atRest.vertices.at(vertex).position; };
    float sum = 0;
    for (const auto& [a, b, c] : atRest.triangles)
      areas.push_back(sum += Length(Cross(place(b) - place(a), place(c) - place(a))));
  }

  // Anywhere on it, and facing outward.
  Vertex ChoosePlace(Random& chance) const {
    const auto triangle = std::ranges::lower_bound(areas, chance.Float(0, areas.back())) - areas.begin();
    const auto& corners = figure.geometry->triangles.at(static_cast<size_t>(triangle));
    const auto corner = [&](size_t i) { return figure.geometry->vertices.at(corners[i]); };
    const float first = chance.Float(0, 1), second = chance.Float(0, 1 - first), third = 1 - first - second;
    const auto mix = [&](auto a, auto b, auto c) { return a * first + b * second + c * third; };
    Vertex place = Vertex::Parts::Map(mix, corner(0), corner(1), corner(2));
    place.position = figure.toWorld.TransformPoint(place.position);
    place.normal = Unit(figure.toWorld.TransformDirection(place.normal));
    return place;
  }

 private:
  const Figure figure;
  std::vector<float> areas;  // of all triangles up to each
};

void ParticleRenderer::Play() {
  if (CountBorn(GetAge()) >= CountAll()) Start();
}

void ParticleRenderer::Stop() { stoppedAfter = std::min(CountBorn(GetAge()), CountAll()); }

bool ParticleRenderer::IsPlaying() const {
  return IsRunning() && CountBorn(GetAge() - double{lifetime}) < CountAll();
}

void ParticleRenderer::Start() {
  startedAt = Clock::GameTime();
  stoppedAfter.reset();
}

double ParticleRenderer::GetAge() const { return Clock::GameTime() - startedAt; }

int64_t ParticleRenderer::CountBorn(double age) const {
  const double seconds = age - double{startDelay};
  return seconds >= 0 && rate > 0 ? ToCount(seconds * double{rate}) + 1 : 0;
}

int64_t ParticleRenderer::CountAll() const {
  if (stoppedAfter) return *stoppedAfter;
  return loops ? std::numeric_limits<int64_t>::max() : ToCount(std::round(double{duration} * double{rate}));
}

Figure ParticleRenderer::GetFigure() const {
  const double now = GetAge();
  const int64_t gone = CountBorn(now - double{lifetime}), born = std::min(CountBorn(now), CountAll());
  if (gone >= born) return {};
  std::optional<Skin> skin;
  if (ClingsToSource()) skin.emplace(*source);
  const auto all = std::make_shared<Geometry>();
  const int64_t step = (born - gone - 1) / MostShown + 1;
  for (int64_t number = gone; number < born; number += step) {
    Random chance((static_cast<uint64_t>(GetInstanceId()) << 32) + static_cast<uint64_t>(number));
    const double bornAt = double{startDelay} + static_cast<double>(number) / double{rate};
    const auto age = static_cast<float>(now - bornAt);
    if (const Geometry* solid = GetSolid(number))
      Add(*solid, PlacementAt(age, skin ? &*skin : nullptr, chance),
          Lerp(startColor, endColor, age / lifetime), *all);
  }
  return {all, Matrix()};
}

const Geometry* ParticleRenderer::GetSolid(int64_t number) const {
  if (meshes.empty()) return &Ball();
  const Ref<Mesh> mesh = meshes[static_cast<size_t>(number) % meshes.size()];
  return mesh ? mesh->geometry.get() : nullptr;
}

bool ParticleRenderer::ClingsToSource() const {
  return shape == EmissionShape::SkinnedMesh && source && source->mesh &&
         !source->mesh->geometry->triangles.empty();
}

// The bounds of particles that cling to a skin hold those of the skin, of which one bone in the view will do.
bool ParticleRenderer::IsIn(const Frustum& view) const {
  const Renderer* skin = IsPlaying() && ClingsToSource() ? source.Get() : nullptr;
  return (skin && skin->IsIn(view)) || Renderer::IsIn(view);
}

Matrix ParticleRenderer::PlacementAt(float age, const Skin* skin, Random& chance) const {
  const Matrix toWorld = GetTransform().GetLocalToWorld();
  Vector3 outward = AnyDirection(chance);
  const float depth = shape == EmissionShape::Ball ? radius * std::cbrt(chance.Float(0, 1)) : 0;
  Vector3 place = toWorld.TransformPoint(outward * depth);
  if (skin) {
    const Vertex origin = skin->ChoosePlace(chance);
    place = origin.position;
    outward = GetTransform().DirectionToLocal(origin.normal);
  }
  const Vector3 ownSpeed = outward * (speed * chance.Float(0.3f, 1)) + velocity;
  place += toWorld.TransformDirection(ownSpeed * age);
  place.y -= gravity * age * age / 2;

  const float size = startSize * chance.Float(0.5f, 1) * std::lerp(1.0f, growth, age / lifetime);
  const Vector3 axis = AnyDirection(chance);
  return Matrix::Compose(place, Quaternion::AngleAxis(chance.Float(0, 360), axis), Vector3::One * size);
}

Box ParticleRenderer::GetBounds() const {
  if (!IsPlaying()) return Renderer::GetBounds();
  const Box start = ClingsToSource() ? source->GetBounds() : Renderer::GetBounds();
  const Matrix toWorld = GetTransform().GetLocalToWorld();

  // Drift and fall each add the middle of their way to the centre, and their reach to the size.
  const Vector3 drift = velocity * (lifetime / 2), fall{0, -gravity * lifetime * lifetime / 4, 0};
  Box box{start.center + toWorld.TransformDirection(drift) + fall, start.extents + Absolute(fall)};
  const float reach = std::abs(speed) * lifetime + (shape == EmissionShape::Ball ? std::abs(radius) : 0);
  box.extents += (toWorld * Box{{}, Absolute(drift) + Vector3::One * reach}).extents;

  float solid = meshes.empty() ? BallRadius : 0;
  for (const Ref<Mesh>& mesh : meshes) solid = mesh ? std::max(solid, ReachOf(*mesh)) : solid;
  box.extents += Vector3::One * (std::abs(startSize) * std::max(1.0f, std::abs(growth)) * solid);
  return box;
}
}  // namespace platform
