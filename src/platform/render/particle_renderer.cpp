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
// A metre wide, of twenty triangles. Its corners are those of three crossed rectangles.
Geometry MakeBall() {
  constexpr float Long = std::numbers::phi_v<float>;
  Geometry ball;
  for (const float y : {Long, -Long}) {
    for (const float x : {-1, 1}) {
      for (const Vector3 corner : {Vector3{x, y, 0}, Vector3{0, x, y}, Vector3{y, 0, x}})
        ball.vertices.push_back({Unit(corner) / 2, Unit(corner), {}});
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

// A place on the figure, somewhere in one of its triangles.
Vertex ChoosePlace(const Figure& figure, Random& chance) {
  const auto& triangles = figure.geometry->triangles;
  const auto& corners = triangles[static_cast<size_t>(chance.Below(std::ssize(triangles)))];
  const auto corner = [&](size_t i) { return figure.geometry->vertices.at(corners[i]); };
  const float first = chance.Float(0, 1), second = chance.Float(0, 1 - first), third = 1 - first - second;
  const auto mix = [&](auto a, auto b, auto c) { return a * first + b * second + c * third; };
  Vertex place = Vertex::Parts::Map(mix, corner(0), corner(1), corner(2));
  place.position = figure.toWorld.TransformPoint(place.position);
  place.normal = Unit(figure.toWorld.TransformDirection(place.normal));
  return place;
}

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

float RadiusOf(const Geometry& geometry) {
  float square = 0;
  for (const Vertex& vertex : geometry.vertices) square = std::max(square, SquaredLength(vertex.position));
  return std::sqrt(square);
}
}  // namespace

void ParticleRenderer::Play() {
  if (IsRunning() && CountBorn(GetAge()) >= CountAll()) Start();
}

void ParticleRenderer::Stop() { stoppedAfter = std::min(CountBorn(GetAge()), CountAll()); }

bool ParticleRenderer::IsPlaying() const {
  return IsRunning() && CountBorn(GetAge() - double{lifetime}) < CountAll();
}

void ParticleRenderer::Advance(float seconds, bool withChildren) {
  if (!withChildren) {
    ageByHand = GetAge() + double{seconds};
    return;
  }
  for (const Ref<ParticleRenderer>& renderer : GetOwner().GetAllInChildren<ParticleRenderer>())
    renderer->Advance(seconds, false);
}

void ParticleRenderer::Start() {
  startedAt = Clock::GameTime();
  ageByHand.reset();
  stoppedAfter.reset();
}

double ParticleRenderer::GetAge() const { return ageByHand.value_or(Clock::GameTime() - startedAt); }

int64_t ParticleRenderer::CountBorn(double age) const {
  const double seconds = age - double{startDelay};
  return seconds < 0 || rate <= 0 ? 0 : static_cast<int64_t>(seconds * double{rate}) + 1;
}

int64_t ParticleRenderer::CountAll() const {
  if (stoppedAfter) return *stoppedAfter;
  return loops ? std::numeric_limits<int64_t>::max() : std::llround(double{duration} * double{rate});
}

Figure ParticleRenderer::GetFigure() const {
  const double now = GetAge();
  const int64_t gone = CountBorn(now - double{lifetime}), born = std::min(CountBorn(now), CountAll());
  if (gone >= born) return {};
  const Figure skin = ClingsToSource() ? source->GetFigure() : Figure();
  const auto all = std::make_shared<Geometry>();
  for (int64_t number = gone; number < born; ++number) {
    Random chance((static_cast<uint64_t>(GetInstanceId()) << 32) + static_cast<uint64_t>(number));
    const double bornAt = double{startDelay} + static_cast<double>(number) / double{rate};
    const auto age = static_cast<float>(now - bornAt);
    const Ref<Mesh> mesh = meshes.empty() ? nullptr : meshes[static_cast<size_t>(number) % meshes.size()];
    Add(mesh ? *mesh->geometry : Ball(), PlacementAt(age, skin, chance),
        Lerp(startColor, endColor, age / lifetime), *all);
  }
  return {all, Matrix()};
}

Matrix ParticleRenderer::PlacementAt(float age, const Figure& skin, Random& chance) const {
  const Matrix toWorld = GetTransform().GetLocalToWorld();
  Vector3 outward = AnyDirection(chance);
  const float depth = shape == EmissionShape::Ball ? radius * std::cbrt(chance.Float(0, 1)) : 0;
  Vector3 place = toWorld.TransformPoint(outward * depth);
  if (skin.geometry && !skin.geometry->triangles.empty()) {
    const Vertex origin = ChoosePlace(skin, chance);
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

  // Each part adds the middle of its way to the one and its reach to the other.
  const Vector3 drift = velocity * (lifetime / 2), fall{0, -gravity * lifetime * lifetime / 4, 0};
  Box box{start.center + toWorld.TransformDirection(drift) + fall, start.extents + Absolute(fall)};
  const float reach = std::abs(speed) * lifetime + (shape == EmissionShape::Ball ? radius : 0);
  const Vector3 ownReach = Absolute(drift) + Vector3::One * reach;
  box.extents += Absolute(WithoutW(toWorld.columns[0])) * ownReach.x +
                 Absolute(WithoutW(toWorld.columns[1])) * ownReach.y +
                 Absolute(WithoutW(toWorld.columns[2])) * ownReach.z;

  float solid = meshes.empty() ? RadiusOf(Ball()) : 0;
  for (const Ref<Mesh>& mesh : meshes) solid = std::max(solid, RadiusOf(mesh ? *mesh->geometry : Ball()));
  box.extents += Vector3::One * (startSize * std::max(1.0f, growth) * solid);
  return box;
}
}  // namespace platform
