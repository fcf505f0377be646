#include "combat/range/pick_up_skill_control.h"

#include <utility>

#include "combat/range/matrix_tools.h"
#include "combat/range/pick_up_range.h"
#include "combat/skill/skill_subject_server.h"
#include "config/lookups/units.h"
#include "platform/core/singleton.h"
#include "world/entity/entity_player.h"

using namespace platform;

namespace {
struct PickUpCalls : foundation::Names<PickUpCalls> {
  const std::string mark_origin_req = Text(11111);
};

struct Aim {
  Ref<const SkillRun> run;  // null while he doesn't aim
  CirclePickUpRange::Circles circles;
  Ref<CirclePickUpRange> range = {};  // null until it has loaded
};

Aim& Current() { return Singleton<Aim>(); }

void End() {
  const Aim ended = std::exchange(Current(), {});
  if (ended.range) ended.range->Stop();
}

// The cast that asked for the range may have ended meanwhile. Then the range serves the cast that waits now,
// if there is any.
void Serve(CirclePickUpRange& range) {
  Aim& aim = Current();
  if (!aim.run || aim.range) return range.Stop();
  aim.range = range;
  range.Show(aim.circles);
}

void SetPickUpPosData(int32_t skill, Vector3 point) {
  const Ref<EntityPlayer> player = EntityPlayer::Shared().Player;
  player->pickUpSkillPosition = point;
  player->RpcCall(PickUpCalls::Instance().mark_origin_req,
                  SkillSubjectServer::DescribeCast(skill, point, player->face()));
}
}  // namespace

void PickUpSkillControl::DrawPickUpByRangeType(const SkillRun& run, const Matrix& source, AimType type,
                                               const std::vector<int32_t>& sizes) {
  if (type != AimType::Circle) return;
  if (sizes.size() < 4 || sizes[0] <= 0) throw Error("its range for aiming lacks some of its sizes");
  const auto metres = [&](size_t i) { return static_cast<float>(sizes[i]) / config::CmPerMetre; };
  End();
  Current() = {.run = run,
               .circles = {.center = MatrixTools::position(source),
                           .reach = metres(0),
                           .radius = metres(1),
                           .offset = {metres(2), 0, metres(3)}}};
  PooledRange::Take<CirclePickUpRange>(Serve);
}

void PickUpSkillControl::ClosePickUpRange(const SkillRun& run) {
  const Aim& aim = Current();
  if (aim.run != Ref(run) || !aim.range) return DropPickUpRange(run);
  const Vector3 point = aim.range->GetPickedPoint();
  End();
  SetPickUpPosData(run.skillID, point);
}

void PickUpSkillControl::DropPickUpRange(const SkillRun& run) {
  if (Current().run == Ref(run)) End();
}
